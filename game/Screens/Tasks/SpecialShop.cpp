/*
 * Runs the shop of the fourteen days: which wares a day has, how each is drawn, and how it is
 * bought. A ware goes one of three ways from its buy button: a free one is claimed at once, a
 * priced one opens a dialog that claims it, and one with ifAd plays an advert. Purchases are
 * recorded in the shared fourteen-day data, which IsBought reads back, and SpecialWareBought then
 * tells listeners. Both row and dialog work on a pointer to the table row, handed over as
 * userdata.
 */
#include "game/Screens/Tasks/SpecialShop.h"

#include "game/Account/State/ShopState.h"
#include "game/Account/State/TaskState.h"
#include "game/Screens/Recharge/Example.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Messages/C2SFourteenShopBuy.h"
#include "game/Tables/Messages/S2CFourteenShopBuy.h"
#include "game/Tables/Messages/S2CGetFourteenInfo.h"

namespace VK_UI {
namespace {

constexpr auto Advert = ShopUIFormState::EADType::eSpecialShopAD;

const AdvertisementConfig* AdvertOf(const SpecialShopConfig& ware) {
    // Null for a ware without an advert as well as for one whose advert isn't configured; callers
    // have to handle both.
    return ware.ifAd ? AdvertisementConfig::Find(ADShopType::SpecialShop, ware.id) : nullptr;
}

std::string NameOf(const SpecialShopConfig& ware) {
    const VKTools::RewardFacts facts = VKTools::FactsOf(ware.GetShopItem().first);
    return facts.Row ? facts.Row->Names() : std::string();
}

Engine::Task<bool> BuyWare(const SpecialShopConfig& ware) {
    Msg::C2SFourteenShopBuy request;
    request.SetConfigId(static_cast<uint32_t>(ware.id));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    // True only when a reply came; the caller decides what a purchase changes on this side.
    co_return reply != nullptr;
}

void NoteBought(const SpecialShopConfig& ware) {
    const auto id = static_cast<uint32_t>(ware.id);
    auto& bought = FourteenGoalUIFormState::msFourteenTaskData->ShopBuyIds();
    // The id is added once, so a repeated call leaves the list as it is, but the event below goes
    // out each time.
    if (std::ranges::count(bought, id) == 0) bought.push_back(id);
    AI::TriggerBus::PostTrigger(SpecialWareBought);
}

}  // namespace

std::vector<const SpecialShopConfig*> WaresOf(int32_t day) {
    return DataConfig::Get<SpecialShopDataConfig>().All([day](const auto& row) { return row.day == day; });
}

bool IsBought(const SpecialShopConfig& ware) {
    const auto& data = FourteenGoalUIFormState::msFourteenTaskData;
    const auto* advert = AdvertOf(ware);
    // An advert ware also counts as bought when the player owns at least one of the item its
    // advert row names, even if its id isn't in the list.
    return (data && std::ranges::count(data->ShopBuyIds(), static_cast<uint32_t>(ware.id)) > 0)
           || (advert && VKTools::GetItemNum(advert->advertisementID) > 0);
}

bool IsWorthALook(const SpecialShopConfig& ware) {
    if (IsBought(ware)) return false;
    // An advert ware stops being worth a look once it has been noted as seen; a free one stays so
    // until it is bought.
    return ware.ifAd ? !ShopUIFormState::LookADItem(Advert, ware.id) : ware.GetCostItem().second < 1;
}

ENGINE_REGISTER(SpecialShopItemUIItem, UIFormBase);
ENGINE_REGISTER(SpecialItemShopUIForm, UIFormBase);
ENGINE_REGISTER(ItemBuyUIForm, UIFormBase);

void SpecialShopItemUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* ware = RowIn<SpecialShopConfig>(userdata);
    if (!ware) return;
    const auto& data = FourteenGoalUIFormState::msFourteenTaskData;
    // Without the fourteen-day data no ware counts as later, so none is locked by its day.
    const bool isLater = data && ware->day > static_cast<int32_t>(data->Day());
    const int32_t cost = ware->GetCostItem().second;
    ShowGoods(m_Content, ware->num);
    SetText(m_Name, NameOf(*ware));
    SetText(m_Money, cost < 1 ? Language("35") : std::to_string(cost));
    SetShow(m_Money, !ware->ifAd);
    SetShow(m_Coin, !ware->ifAd && cost >= 1);
    SetShow(m_AdIcon, ware->ifAd);
    SetText(m_OriginMoney, std::to_string(ware->origin));
    // The old price shows only beside a real, lower one: origin 100 with cost 60 shows it, cost 0
    // or cost 100 doesn't.
    SetShow(m_OriginMoney, !ware->ifAd && cost >= 1 && ware->origin > cost);
    SetLanguage(m_DiscountNum, ware->discount);
    SetShow(m_DiscountImg, !ware->discount.empty());
    SetShow(m_shadow, IsBought(*ware));
    SetShow(m_Dayshadow, isLater && !IsBought(*ware));
    const bool isNew = IsWorthALook(*ware) && !isLater;
    // Remembers the advert only if its dot really shows; 0 leaves OnDestroy with nothing to
    // report.
    m_newAdvert = isNew && ware->ifAd ? ware->id : 0;
    SetShow(m_Red, isNew);
    SetShow(m_buy, !IsBought(*ware) && !isLater);
    AddClick(m_buy, [this, ware] { return Buy(*ware); });
}

void SpecialShopItemUIItem::OnDestroy() {
    // The advert is noted as seen when the row goes, not when it appears, so the dot stays while
    // the row is on screen.
    if (m_newAdvert) ShopUIFormState::NotifyLookedADItem(Advert, {m_newAdvert});
    UIFormBase::OnDestroy();
}

Engine::Task<> SpecialShopItemUIItem::Buy(const SpecialShopConfig& ware) {
    // Nothing to pay means nothing to confirm, so the claim goes out without a dialog.
    if (!ware.ifAd && ware.GetCostItem().second < 1) {
        const auto taking = BuyWare(ware);
        if (co_await taking) NoteBought(ware);
        co_return;
    }
    if (!ware.ifAd) {
        VKUIManager::Open<SpecialItemShopUIForm>(UIScene::OutSide, Boxed(&ware));
        co_return;
    }
    const auto* advert = AdvertOf(ware);
    if (!advert) {
        ShowTips("没配置特殊商店广告: " + std::to_string(ware.id), 2, true);
        co_return;
    }
    const auto watching = VKTools::SeeAdvertising(*advert);
    co_await watching;
}

void WareDialog::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Wired before the row is checked, so the dialog can be closed even when it was opened without
    // a ware.
    for (const auto& button : {m_shadow.Get(), m_close.Get()}) AddClick(button, [this] { Close(); });
    const auto* ware = RowIn<SpecialShopConfig>(userdata);
    if (!ware) return;
    const auto [item, count] = ware->GetShopItem();
    const auto* row = DataConfig::GetConfig<ItemConfig>(item, false);
    SetText(m_ItemName, NameOf(*ware));
    SetText(m_Destext, row ? Language(row->des) : std::string());
    ShowOwned(m_Num, item);
    ShowItemIcon(m_Icon, item, count);
    ShowPrice(m_price, ware->price);
    SetShow(m_free, ware->GetCostItem().second < 1);
    AddClick(m_buy, [this, ware] { return Buy(*ware); });
}

Engine::Task<> WareDialog::Buy(const SpecialShopConfig& ware) {
    const auto buying = BuyWare(ware);
    // What follows a purchase is left to the subclass: SpecialItemShopUIForm records it and
    // closes, while the base does nothing.
    if (co_await buying) OnBought(ware);
}

void SpecialItemShopUIForm::OnBought(const SpecialShopConfig& ware) {
    // Recorded before IsAlive is asked, because the purchase counts even if the dialog was closed
    // during the wait.
    NoteBought(ware);
    if (IsAlive()) Close();
}

}  // namespace VK_UI
