/*
 * Runs the panel that gives a share of the city's production, either as a fast take or for an
 * advert. Open sets the panel up for one of the two, and its two action buttons start TakeFast or
 * WatchAdvert. A fast take goes to the server and its reply into AccountInfo; the number of takes
 * left is drawn from there, on opening and whenever CityChanged is heard.
 */
#include "game/Screens/City/CollectUIGroup.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Screens/City/CityIncome.h"
#include "game/Screens/Recharge/Example.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SBuildFastTake.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo;

ENGINE_REGISTER(CollectUIGroup, UIFormBase);

void CollectUIGroup::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // The panel lives as long as the city around it, so it starts hidden and its closing buttons
    // hide it instead of closing a form.
    Hide();
    AddClick(m_CollectCloseButton, [this] { Hide(); });
    AddClick(m_CollectReturnButton, [this] { Hide(); });
    AddClick(m_Detail, [this] { SetShow(m_RewardDetailPage, true); });
    AddClick(m_CloseDetail, [this] { SetShow(m_RewardDetailPage, false); });
    AddClick(m_CollectFastButton, [this] { return TakeFast(); });
    AddClick(m_CollectADButton, [this] { return WatchAdvert(); });
    Hear(CityChanged, [this] { ShowFastTakes(); });
}

// With a maximum of 3 and 1 used, 2 are left. Without city data it is 0, which also turns the
// button off.
void CollectUIGroup::ShowFastTakes() {
    const auto& city = AccountInfo::GetInstance().accountBuildInfo;
    const int32_t left = city ? city->fastMaxNum - city->fastNum : 0;
    SetText(m_RemainTime, std::to_string(left));
    m_CollectFastButton->SetInteractable(left > 0);
}

void CollectUIGroup::Open(Take type) {
    const bool isFast = type == Take::Fast;
    Show();
    SetText(m_Name, Language(isFast ? TextId::FastTake : TextId::AdvertTake));
    SetShow(m_CollectFastButton, isFast);
    SetShow(m_CollectADButton, !isFast);
    SetShow(m_FastDetail, isFast);
    SetShow(m_Detail, isFast);
    // The panel is used again and again, so a detail page left open the last time has to be put
    // away.
    SetShow(m_RewardDetailPage, false);
    ShowFastTakes();
    // Both kinds use the same calculation and differ only in the minutes they ask for. Items that
    // come to 0 in that time are left out of the list.
    std::vector<RewardItemDetail> share;
    for (const auto& [item, count] :
         CityIncomeOf(ParamConfig::GetInt(isFast ? ParamId::FastTakeMinutes : ParamId::AdvertTakeMinutes)))
        if (count > 0) share.push_back({.id = item, .num = count});
    FillItems<RewardItem>(m_RewardScrollView, share);
}

// Without a reply, or without city data in it, the account stays as it was. Nothing of the panel
// is touched after the wait.
Engine::Task<> CollectUIGroup::TakeFast() {
    const auto reply = co_await Claim<Msg::C2SBuildFastTake>();
    if (reply && reply->BuildInfo()) AccountInfo::GetInstance().InitBuildInfo(*reply->BuildInfo());
}

Engine::Task<> CollectUIGroup::WatchAdvert() {
    const auto* advert = AdvertisementConfig::Find(ADShopType::MainCityGuaJi, 0);
    if (!advert) co_return ShowTips("没配置主城广告", 2, true);
    // The task is kept and awaited last, so that the trigger can be posted after the advert has
    // been asked for but before its end. What the wait returns isn't used here.
    const auto watching = VKTools::SeeAdvertising(*advert);
    if (VKTools::GetItemNum(ItemId::SignOfQuiet) > 0) AI::TriggerBus::PostTrigger(CityAdvertSpared);
    co_await watching;
}

}  // namespace VK_UI
