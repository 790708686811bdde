/*
 * Picks packs from the table, tells whether one of them deserves a red dot, and runs the row that
 * shows and sells a pack. PackList::Show creates one gift_buy_item for each pack; the row keeps a
 * pointer to its table entry and redraws itself when purchases, items or gifts change. Buying goes
 * through PayTool, and success is announced on the trigger bus so that other screens can follow.
 */
#include "game/Screens/Activities/PackList.h"

#include "game/Account/State/AccountNews.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/State/TaskState.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Recharge/PayTool.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"

namespace VK_UI {
namespace {

// An empty price text means free, so a pack is for money only when it has a text and isn't priced
// in diamonds.
bool IsForMoney(const PackageConfig::Price& price) {
    return !price.InDiamonds && !price.Text.empty();
}

bool IsSoldOut(const PackageConfig& pack) {
    return pack.GetLimitText(0).IsReached;
}

// Real money never raises the dot. A free pack or one for diamonds does, provided that it can be
// bought now and its limit isn't reached.
bool IsWaiting(const PackageConfig* pack) {
    const PackageConfig::Price price = pack->PriceText(true);
    return !IsSoldOut(*pack) && price.CanBuy && !IsForMoney(price);
}

}  // namespace

Packs PacksOf(PackageConfig::PackType type, int32_t soldier) {
    // A soldier of 0 switches the second test off, which leaves the type alone to decide.
    return DataConfig::Get<PackageDataConfig>().All(
        [=](const auto& row) { return row.type == type && (!soldier || row.soldier == soldier); });
}

bool PackList::Waits(const Packs& packs) {
    return std::ranges::any_of(packs, &IsWaiting);
}

ENGINE_REGISTER(gift_buy_item, UIFormBase);
ENGINE_REGISTER(PackList, UIFormBase);

void gift_buy_item::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_pack = RowIn<PackageConfig>(userdata);
    // Without a row nothing is wired up, so Show and Buy can rely on m_pack.
    if (!m_pack) return;
    using Kind = PackageConfig::EPackageBGType;
    if (m_pack->dbnumber == Kind::eFree) Object().GetComponent<Image>()->SetStyle("CardRare");
    if (m_pack->dbnumber == Kind::eExpensive) Object().GetComponent<Image>()->SetStyle("CardLegend");
    SetText(m_giftName, m_pack->Names());
    // The value is a percentage: 300 shows the badge with 300 in its text, while 100 or less hides
    // it.
    SetShow(m_discount, m_pack->show > 100);
    SetText(m_discountText, Engine::Format(Language("Pack_Worth"), m_pack->show));
    ShowGoods(m_goods, m_pack->itemId);
    AddClick(m_buy1, [this] { return Buy(); });
    for (const auto& news : {Bought, ItemsChanged, GiftsChanged}) Hear(news, [this] { Show(); });
    Show();
}

void gift_buy_item::Show() {
    const PackageConfig::Price price = m_pack->PriceText(true);
    SetText(m_price, price.Text.empty() ? Language("免费") : price.Text);
    SetShow(m_diamond, price.InDiamonds);
    SetText(m_limit, m_pack->GetLimitText(0).Text);
    SetShow(m_red, IsWaiting(m_pack));
    SetShow(m_black, IsSoldOut(*m_pack));
    // A pack for money keeps its button active although it has no dot.
    m_buy1->SetInteractable(!IsSoldOut(*m_pack) && price.CanBuy);
}

Engine::Task<> gift_buy_item::Buy() {
    const auto* good = RechargeAllConfig::Find(RechargeAllConfig::coinType::ePackage, m_pack->id);
    if (!good) {
        LOG::logError("没找到价格配置: " + std::to_string(m_pack->id));
        co_return;
    }
    bool isBought = false;
    if (good->money > 0) {
        // The offer is capped by LeftOf, so the player can't choose more than his limit still
        // allows.
        const auto buying =
            PayTool::Offer({.mPackageConfig = m_pack, .mMaxBuyCount = GiftCityUIFormState::LeftOf(*m_pack)});
        isBought = co_await buying;
    } else {
        const auto buying = PayTool::Pay(good->id);
        isBought = co_await buying;
    }
    // A cancelled or failed payment ends here, and listeners aren't woken for nothing.
    if (!isBought) co_return;
    AI::TriggerBus::PostTrigger(EventsChanged);
    AI::TriggerBus::PostTrigger(ActivitiesChanged);
}

}  // namespace VK_UI
