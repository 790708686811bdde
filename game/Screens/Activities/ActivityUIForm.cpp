/*
 * Runs the activity hub: decides which tabs the player has, fetches what they show from the
 * server, and keeps the red dots in step. IsThere and Waits answer for one tab from the stored
 * state, and the dot in the hub, the greeting and the tabs share those answers. OnInit prepares
 * the frame and hides the pages, then Begin waits for the replies of AskForAll before it chooses
 * the first tab. After that, news of activities, tasks or purchases redraws the tabs or the chosen
 * page.
 */
#include "game/Screens/Activities/ActivityUIForm.h"

#include "game/Account/State/ShopState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Common/Greeting.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SApplyWaterTreasure.h"
#include "game/Tables/Messages/C2SGetActivityWind.h"
#include "game/Tables/Messages/C2SGetEightSignInfo.h"
#include "game/Tables/Messages/C2SGetEverydayCouponsInfo.h"
#include "game/Tables/Messages/S2CApplyWaterTreasure.h"
#include "game/Tables/Messages/S2CGetActivityWind.h"
#include "game/Tables/Messages/S2CGetEightSignInfo.h"
#include "game/Tables/Messages/S2CGetEverydayCouponsInfo.h"

namespace VK_UI {
namespace {

// The tabs that a player has.
bool IsThere(EActivityType type) {
    // Whatever its name suggests, IsLockPanel has to be true for a tab to exist, and AskForAll
    // uses it in the same sense. The sign-in and the wind also leave once they are finished. The
    // overview and the daily presents fall to the default, so they are there from the start.
    switch (type) {
        case EActivityType::eEightSignIn:
            return VKTools::IsLockPanel(FunctionId::PactOfWind) && !SignPage::IsSignFinish();
        case EActivityType::eWaterTreasure: return VKTools::IsLockPanel(FunctionId::WaterTreasure);
        case EActivityType::ePactWindDragon:
            return VKTools::IsLockPanel(FunctionId::PactOfWind) && !WindPage::IsTakeAll();
        case EActivityType::eGift: return VKTools::IsLockPanel(FunctionId::Gifts) && GiftPage::IsOffered();
        default: return true;
    }
}

// A tab that is hidden must not light a dot, so IsThere is asked before the page itself.
bool Waits(EActivityType type) {
    if (!IsThere(type)) return false;
    switch (type) {
        case EActivityType::eEightSignIn: return SignPage::Waits();
        case EActivityType::eDailyTicket: return CouponPage::Waits();
        case EActivityType::eWaterTreasure: return WaterPage::Waits();
        case EActivityType::ePactWindDragon: return WindPage::Waits();
        case EActivityType::eGift: return GiftPage::Waits();
        default: return false;
    }
}

const HubDot s_activities("m_Brqd", [] {
    using Type = EActivityType;
    // A page added to the hub needs an entry here as well as a case in Waits, or the hub's dot
    // ignores it. The overview is left out, since Waits is false for it.
    constexpr Type pages[] = {Type::eEightSignIn, Type::eDailyTicket, Type::eWaterTreasure, Type::ePactWindDragon,
                              Type::eGift};
    return std::ranges::any_of(pages, &Waits);
});

const Greeting s_sign([] {
    // The exchange runs only when a sign-in waits, so a check that finds nothing doesn't use up
    // the one greeting.
    if (!Waits(EActivityType::eEightSignIn) || !std::exchange(ActivityUIForm::mbNeedAutoOpen, false)) return false;
    VKUIManager::Open<ActivityUIForm>(UIScene::OutSide, true);
    return true;
});

}  // namespace

ENGINE_REGISTER(ActivityUIForm, UIFormBase);

void ActivityUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // A player who opens the screen himself needs no greeting afterwards.
    mbNeedAutoOpen = false;
    for (const auto& button : {m_returnClose.Get(), m_return.Get()}) AddClick(button, [this] { Close(); });
    m_Diamonds->Show(ItemId::Diamonds);
    m_Tickets->Show(ItemId::BattleTicket);
    SetText(m_TicketLimit, "/" + std::to_string(ParamConfig::GetInt(ParamId::MostTickets)));
    m_ADCard->Show(ItemId::AdvertCard);
    for (const Page& page : Pages()) SetShow(&page.Shows->Object(), false);
    // Opened without a bool, the screen is the full hub. Begin may still be waiting for the server
    // when OnInit returns.
    Begin(userdata.AsOr<bool>(false));
}

Engine::FreeTask<> ActivityUIForm::Begin(bool isGreeting) {
    SetShow(m_background, !isGreeting);
    // IsGreeting reads whether this button is active, so it is set before any page is shown.
    SetShow(m_return, isGreeting);
    if (isGreeting) {
        // Without the tabs the page stands in the middle, and its × goes along.
        const auto page = m_SignPanel->Object().GetComponent<Engine::Rectangle>();
        // The button has to move before the page does, because the shift is read from the page's
        // old place. With the page at 120 and the button at 400, the button goes to 280 and the
        // page to 0, so their distance stays the same.
        m_return->Node().SetAnchoredX(m_return->Node().AnchoredPosition().x - page->AnchoredPosition().x);
        page->SetAnchoredX(0);
    }
    // What a greeting shows, the log-in has told.
    if (!isGreeting) {
        const auto asking = AskForAll();
        const bool isKnown = co_await asking;
        // The screen may have been closed during the wait; none of its members may be used before
        // this check.
        if (!IsAlive()) co_return;
        if (!isKnown) {
            Close();
            co_return;
        }
    }
    // Listening starts only after the replies, so no news draws a page while its data is still
    // being asked for.
    Hear(ActivitiesChanged, [this] { ShowTabs(); });
    // Who comes back from a task finds its progress. A purchase or a new day may change any page.
    for (const auto& news : {TasksChanged, Bought}) Hear(news, [this] { ShowPage(m_Tabs.Chosen()); });
    ShowTabs();
    // Without a sign-in, the presents of the day are what the player comes for.
    const bool isDaily = Waits(EActivityType::eDailyTicket) || !IsThere(EActivityType::eEightSignIn);
    // A waiting sign-in wins, then the daily presents, then the overview. If today's sign-in is
    // taken but more days follow, and no daily present waits, the overview opens.
    const EActivityType first = Waits(EActivityType::eEightSignIn) || isGreeting ? EActivityType::eEightSignIn
                                : isDaily                                        ? EActivityType::eDailyTicket
                                                                                 : EActivityType::eAll;
    m_Tabs.Begin([this](EActivityType type) { ShowPage(type); }, first);
}

// What was known stays when there is no answer. Without the first two, the screen has nothing to show.
Engine::Task<bool> ActivityUIForm::AskForAll() {
    // The requests go out one after another. Those for wind and water are sent only when the
    // function is open, and their failure doesn't count: the page then works with what was stored
    // before.
    const auto sign = co_await Msg::Ask<Msg::C2SGetEightSignInfo>();
    if (sign) mEightSignData = sign;
    const auto coupons = co_await Msg::Ask<Msg::C2SGetEverydayCouponsInfo>();
    if (coupons) mEverydayCouponsResultData = coupons;
    if (VKTools::IsLockPanel(FunctionId::PactOfWind)) {
        const auto wind = co_await Msg::Ask<Msg::C2SGetActivityWind>();
        if (wind) mGetActivityWind = wind;
    }
    if (VKTools::IsLockPanel(FunctionId::WaterTreasure)) {
        const auto water = co_await Msg::Ask<Msg::C2SApplyWaterTreasure>();
        if (water) mWaterTreasureData = water;
    }
    // This looks at the replies of this call, not at the stored data. Old sign-in data without a
    // fresh reply still gives false, and Begin closes the screen.
    co_return (sign && coupons);
}

std::vector<ActivityUIForm::Page> ActivityUIForm::Pages() const {
    // OnInit, ShowTabs and ShowPage all walk this list. A page missing here would not be hidden at
    // the start, nor drawn when its tab is chosen.
    return {{EActivityType::eAll, m_AllPanel.Get()},
            {EActivityType::eEightSignIn, m_SignPanel.Get()},
            {EActivityType::eDailyTicket, m_TicketPanel.Get()},
            {EActivityType::eWaterTreasure, m_AdReward.Get()},
            {EActivityType::ePactWindDragon, m_Wind.Get()},
            {EActivityType::eGift, m_NewGift.Get()}};
}

void ActivityUIForm::ShowTabs() {
    for (const Page& page : Pages()) m_Tabs.Show(page.Type, IsThere(page.Type));
    m_Tabs.ShowDots(&Waits);
}

void ActivityUIForm::ShowPage(EActivityType type) {
    for (const Page& page : Pages())
        if (page.Type == type) page.Shows->ShowPage();
    // Taking something on one page can change what waits on another, so all dots are asked again
    // and not just that of the page shown.
    m_Tabs.ShowDots(&Waits);
}

void ActivityUIForm::OnClose(const Value& userdata) {
    AI::TriggerBus::PostTrigger(ActivitiesChanged);
    UIFormBase::OnClose(userdata);
}

}  // namespace VK_UI
