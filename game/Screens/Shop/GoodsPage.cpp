/*
 * Lists the shop's goods of one kind and sells them. GoodsOf picks and sorts the rows, GoodsList
 * turns them into items, and a press runs Buy, which refills the page once something has been
 * bought. GoodsPage adds the tabs: choosing one refills the same list with another kind. GoodsList
 * works on the page it is given and holds no state.
 */
#include "game/Screens/Shop/GoodsPage.h"

#include "game/Account/State/PoolState.h"
#include "game/Account/State/ShopState.h"
#include "game/Screens/Shop/BuyItemShopUIForm.h"
#include "game/Screens/Shop/ShopItemUIItem.h"
#include "game/Screens/Shop/ShopReds.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {

using namespace RedDots;

ENGINE_REGISTER(GoodsPage, UIFormBase);

namespace {

const SoldierConfig* SoldierOf(const ShopConfig& good) {
    return ItemConfig::GetSoldierConfigByItem(good.GetShopItem().first).first;
}

std::vector<const ShopConfig*> GoodsOf(EShopItemType type) {
    auto goods = DataConfig::Get<ShopDataConfig>().All([type](const auto& row) { return row.type == type; });
    const bool isForSoldiers = type == EShopItemType::eSoldierExchange;
    // Pieces are for soldiers whom the player has.
    if (isForSoldiers)
        std::erase_if(goods, [](const ShopConfig* good) {
            // A good that leads to no soldier stays in the list.
            const SoldierConfig* soldier = SoldierOf(*good);
            return soldier && !VKTools::GetSoldierExist(soldier->id);
        });
    std::ranges::stable_sort(goods, {}, [isForSoldiers](const ShopConfig* good) {
        const SoldierConfig* soldier = isForSoldiers ? SoldierOf(*good) : nullptr;
        // Tuples compare from left to right and false comes before true, so what can still be
        // bought leads, then what is free. The rank is negated to put high ones first: rank 4
        // gives -4, ahead of -2 for rank 2. The sort is stable, so equals keep the order of the
        // table.
        return std::tuple(ShopItemUIItem::CheckBuyFinish(*good), !good->price.empty(),  // what is free comes first
                          soldier ? -static_cast<int32_t>(soldier->rank) : 0);
    });
    return goods;
}

Engine::Task<> Buy(Engine::Ref<UIFormBase> page, const ShopConfig* good) {
    const auto buying = BuyItemShopUIForm::Buy(Boxed(good).As<BuyItemShopUIForm::Good>());
    const int32_t count = co_await buying;
    // A count of 0 means that nothing was bought; the page may also have gone during the wait,
    // which the Ref reveals.
    if (!count || !page) co_return;
    // The cast isn't checked, so whoever calls GoodsList::Show must pass a ShopPage.
    static_cast<ShopPage&>(*page).Fill();
    AI::TriggerBus::PostTrigger(ShopDuesChanged);
}

}  // namespace

void GoodsList::Show(UIFormBase& page, const Engine::Ref<Engine::SceneObject>& list, EShopItemType type) {
    page.FillItems<ShopItemUIItem>(list, GoodsOf(type),
                                   [form = Engine::Ref(&page)](ShopItemUIItem& item, const ShopConfig* good) {
                                       item.ShowRed(RedTree(ShopItemRed, good).NeedRed());
                                       UIFormBase::AddClick(item.BuyButton, [form, good] { return Buy(form, good); });
                                   });
}

// Updates the dots of the items that are there, without sorting or building them anew.
void GoodsList::ShowDots(const Engine::Ref<Engine::SceneObject>& list) {
    for (const auto& item : list->GetComponentsInChildren<ShopItemUIItem>())
        item->ShowRed(RedTree(ShopItemRed, &item->Row()).NeedRed());
}

void GoodsPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_kinds.Listen([this](EShopItemType) {
        Fill();
        AI::TriggerBus::PostTrigger(ShopDuesChanged);
    });
}

void GoodsPage::Fill() {
    const bool isLocked = PoolUIFormState::LimitPoolLock();
    const EShopItemType kind = m_kinds.Chosen();
    m_kinds.Mark(kind);
    m_kinds.Show(EShopItemType::eActivity, !isLocked);
    // While the pool is locked the tab is hidden, but it may still be the chosen one; then the
    // list is emptied instead of filled.
    if (isLocked && kind == EShopItemType::eActivity)
        ClearChilden(m_ActivityContent);
    else
        GoodsList::Show(*this, m_ActivityContent, kind);
}

void GoodsPage::ShowDots() {
    m_kinds.ShowDots([](EShopItemType kind) {
        // Kinds outside ResourcePagesWithDots show no dot, and the tree isn't asked about them.
        return std::ranges::count(ResourcePagesWithDots, kind) && RedTree(ResourceShopPage, kind).NeedRed();
    });
    GoodsList::ShowDots(m_ActivityContent);
}

// That which most of them cost.
int32_t GoodsPage::Currency() const {
    if (m_kinds.Chosen() == EShopItemType::eSoldierExchange) return ItemId::SoldierCoin;
    std::map<int32_t, int32_t> costs;
    for (const ShopConfig* good : GoodsOf(m_kinds.Chosen())) ++costs[good->GetCostItemID()];
    if (costs.empty()) return ItemId::Copper;
    // The map is ordered by id and max_element keeps the first of equals, so a tie goes to the
    // lower id: with four goods each for items 3 and 7, the answer is 3.
    const int32_t cost = std::ranges::max_element(costs, {}, [](const auto& one) { return one.second; })->first;
    // An id below 1 names no item, so diamonds stand in for it.
    return cost < 1 ? ItemId::Diamonds : cost;
}

}  // namespace VK_UI
