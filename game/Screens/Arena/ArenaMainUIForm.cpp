/*
 * Runs the hub of the arena with its pages for leaders, opponents, fights and the ranking, and its
 * windows for rewards, tickets and rules. Load fetches the overview into mS2CApplyAreaInfo, which
 * the other arena forms read and change as well; UniversalData and the pages draw from it. Claims
 * and refreshes write the server's reply into that state first, then redraw their part from it.
 * Code that goes on after a wait checks IsAlive before it touches the form, as the player may have
 * closed it by then.
 */
#include "game/Screens/Arena/ArenaMainUIForm.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/State/SocialState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Arena/ArenaReds.h"
#include "game/Screens/Arena/ArenaTools.h"
#include "game/Screens/Ranks/RankRewards.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/ArenaIds.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/AreaHistoryPlayerItem.h"
#include "game/Tables/Messages/AreaPlayerInfo.h"
#include "game/Tables/Messages/AreaRankPlayerInfo.h"
#include "game/Tables/Messages/ArenaLineupInfo.h"
#include "game/Tables/Messages/ArenaLoginInfo.h"
#include "game/Tables/Messages/C2SApplyAreaInfo.h"
#include "game/Tables/Messages/C2SApplyAreaRankInfo.h"
#include "game/Tables/Messages/C2SApplyAreaRecordInfo.h"
#include "game/Tables/Messages/C2SApplyCouponInfo.h"
#include "game/Tables/Messages/C2SAreaRefresh.h"
#include "game/Tables/Messages/C2SAreaSetLineup.h"
#include "game/Tables/Messages/C2SAreaTakeOnHookReward.h"
#include "game/Tables/Messages/C2STakeAreaReward.h"
#include "game/Tables/Messages/S2CAreaBattleEnd.h"

namespace VK_UI {

using VK_Base::RookieGuideData;

ENGINE_REGISTER(ArenaMainUIForm, UIFormBase)
    .Method("ShowQiYuanRed", &ArenaMainUIForm::ShowQiYuanRed)
    .Method("ShowJiaoZhanRed", &ArenaMainUIForm::ShowJiaoZhanRed)
    .Method("ShowZhanDouJiLuRed", &ArenaMainUIForm::ShowZhanDouJiLuRed)
    .Method("ShowDuanWeiRed", &ArenaMainUIForm::ShowDuanWeiRed)
    .Method("ShowJingJiJuanRed", &ArenaMainUIForm::ShowJingJiJuanRed)
    .Method("ShowCaiJiRed", &ArenaMainUIForm::ShowCaiJiRed);

void ArenaMainUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    m_Coin->Show(ItemId::Copper);
    m_Diamond->Show(ItemId::Diamonds);
    m_rongyao->Show(ItemId::Honour);
    m_Juan->Show(ItemId::ArenaTicket);
    AddClick(m_return, [this] { Close(); });
    AddClick(m_qianwangtiaozhan, [this] { m_pages.Choose(EJZ); });
    AddClick(m_Shop, [] { VKUIManager::Open("ShopUIForm", UIScene::OutSide, EOpenShopAction::eOpenJingJi); });
    AddClick(m_TakeGuaJiReward, [this] { return TakeGuaJi(); });
    AddClick(m_UpdateJiaoZhan, [this] { return UpdateDuishou(); });
    AddClick(m_rankReward, [this] {
        m_rewards.Choose(0);
        LoadZiXun();
    });
    AddClick(m_takejuan, [this] { return TicketReward(); });
    AddClick(m_rule, [this] { SetShow(m_RulePanel, true); });
    const std::pair<const Bound<Button>*, const Bound<SceneObject>*> closers[] = {
        {&m_CloseRulePanel, &m_RulePanel},
        {&m_CloseTicketsPanel, &m_CompetitiveTickets},
        {&m_closeRankReward, &m_AllRankReward},
        {&m_LButton, &m_updateOtherInfo}};
    // Captures the window itself, not the pair, because the array is gone when OnInit returns.
    for (const auto& [button, window] : closers)
        AddClick(*button, [window = window->Get()] { SetShow(window, false); });
    // The order is that of the enum in ChooseJiLu, which gets the index of the option: 0 for all,
    // 1 for attacks, 2 for defences.
    const std::string kinds[] = {Language("Arena_AllFights"), Language("Arena_Attacks"), Language("Arena_Defences")};
    m_DropdownJiLu->ClearOptions();
    m_DropdownJiLu->AddOptions(kinds);
    m_DropdownJiLu->Changed.Add([this](int type) { ChooseJiLu(type); });
    for (const auto* lesson : {&m_GuideT3, &m_GuideT4})
        AddClick(*lesson, [this] {
            // Pressing either hint ends both, on whatever page he goes to next.
            s_hasOtherPlans = true;
            Guide(m_pages.Chosen());
        });
    RookieGuideData::JJCGuide.GoOnWith(RookieGuideData::mArenaFightGuide);
    m_rewards.Begin({});
    // The idle time grows while the hub is open, so clock, slider and button are drawn again every
    // second.
    Every(1, Clock::Real, [this] { GuaJiReward(); });
    // What is known shows at once.
    UniversalData();
    m_pages.Begin([this](size_t page) { ChoosePag(page); });
    Take([this](const Msg::S2CAreaBattleEnd&) { Load(); });  // somebody has attacked him: he may have lost points
    Hear(NewDayBegins, [this] {
        Load();
        // TicketReward opens the window, so it may be called here only if that is open already;
        // otherwise a new day would make it pop up.
        if (m_CompetitiveTickets->IsActiveSelf()) TicketReward();
    });
    Load();
}

Engine::FreeTask<> ArenaMainUIForm::Load() {
    const auto overview = co_await Msg::Ask<Msg::C2SApplyAreaInfo>();
    if (!overview || !IsAlive()) co_return;
    mS2CApplyAreaInfo = overview;
    // The login data holds the tier too and would otherwise keep the old one after a rise or fall.
    if (mArenaLoginInfo) mArenaLoginInfo->SetDan(mS2CApplyAreaInfo->Dan());
    UniversalData();
    // Happens after the first overview that arrives. Later loads, such as after an attack or at a
    // new day, must not send the plans again, as he may be saving others by then.
    if (!std::exchange(m_isKnown, true)) SaveKuangInfo();
    // EnterBattle sets mJJCToJZ, so after a fight the hub opens with the opponents. The exchange
    // clears it, which makes this happen once; a later load stays on the page he has chosen.
    m_pages.Choose(std::exchange(RookieGuideData::mJJCToJZ, false) ? size_t(EJZ) : m_pages.Chosen());
    UpdateRed();
}

void ArenaMainUIForm::UpdateRed() {
    RedDots::RedTree(RedDots::ArenaRed).Init(this);
}

void ArenaMainUIForm::UniversalData() {
    if (!mS2CApplyAreaInfo) return;
    // Takes the front plan, which for the defence is the one in use. No plan counts as power 0.
    const auto powerOf = [](const auto& plans) {
        return plans.empty() ? 0 : ArenaTools::PowerOf(ArenaLineup::From(plans.front()->HeroAndSoldierIds()));
    };
    const uint32_t defence = powerOf(mS2CApplyAreaInfo->DefendLineups());
    SetText(m_ranknum, std::to_string(defence));
    // He attacks with a much better army, and may have forgotten this one.
    SetShow(m_SetTeamRed, powerOf(mS2CApplyAreaInfo->AttackLineups()) > defence * 1.25);
    SetText(m_fenshu, std::to_string(mS2CApplyAreaInfo->Point()));
    const uint32_t rank = mS2CApplyAreaInfo->Rank();
    // Rank 0 means that he has no place, so a text stands for the number.
    SetText(m_paimingtext, rank ? std::to_string(rank) : Language("未上榜"));
    ArenaTools::ShowMap(*this, m_mapicon, m_mapname, m_mapdes);
    if (const auto* tier = RankArenaConfig::Get(static_cast<int32_t>(mS2CApplyAreaInfo->Dan()))) {
        for (const auto& image : {m_myrankImage.Get(), m_ownTier.Get()})
            image->SetSprite(VKTools::GetItemIconByStr(tier->icon));
        SetText(m_myRankName, tier->Names());
    }
}

// Servers that don't count it themselves show others how strong his army is: it has grown since he was here. He can
// change his plans only then, when all are known and this doesn't undo what he saves.
Engine::FreeTask<> ArenaMainUIForm::SaveKuangInfo() {
    Msg::C2SAreaSetLineup request;
    for (const auto& plan : mS2CApplyAreaInfo->DefendLineups()) {
        // Copies the plan and changes the power in the copy, so name, units and skills go back as
        // they came. The order is kept as well, since the first plan is the one that defends.
        const auto& saved = request.Lineups().emplace_back(std::make_shared<Msg::ArenaLineupInfo>(*plan));
        saved->SetFight(ArenaTools::PowerOf(ArenaLineup::From(plan->HeroAndSoldierIds())));
    }
    request.SetIsAttack(false);
    if (!request.Lineups().empty()) co_await Ask(request);
    // The click is added after the wait, whatever the answer was: a failed update must not lock
    // him out of his plans.
    if (IsAlive()) AddClick(m_SetTeam, [] { VKUIManager::Open("ArenaFangShouUIForm", UIScene::OutSide); });
}

// The lesson goes on where he prepares his fight, and ends there.
void ArenaMainUIForm::Guide(size_t page) {
    // Both hints hang on the same condition and differ by page: the second belongs to the
    // opponents, the first to all other pages, so they never show together.
    const bool leadsOn = RookieGuideData::mArenaFightGuide && !s_hasOtherPlans;
    SetShow(m_GuideT3, leadsOn && page != EJZ);
    SetShow(m_GuideT4, leadsOn && page == EJZ);
}

void ArenaMainUIForm::ChoosePag(size_t page) {
    Guide(page);
    if (page != EZD) m_DropdownJiLu->SetIndexSilently(0);  // next time he sees all fights
    switch (page) {
        case EQY: return QiYuan();
        case EJZ: return JiaoZhan();
        // ZhanDou gives a task, which a void method can't return. It goes on by itself when the
        // answer arrives.
        case EZD: ZhanDou(); return;
        default: PaiMing();
    }
}

// --- The leaders, and what the player's place brings

std::string ArenaMainUIForm::PerHour(const AwardArenaConfig* award) {
    // Without an award row the text shows +0 and not an empty field. Of several rewards the first
    // one counts.
    const int32_t count = award ? SerializationConfigBase::FirstValue(award->afkrewards) : 0;
    return Engine::Format("+{0}{1}", count, Language("/小时"));
}

void ArenaMainUIForm::QiYuan() {
    GuaJiReward();
    for (size_t i = 0; i < std::size(m_Leaders); ++i) {
        // The number of panels is fixed while the list may be shorter: with two leaders, the
        // panels from the third on are hidden.
        const bool exists = mS2CApplyAreaInfo && i < mS2CApplyAreaInfo->RankPlayerInfos().size();
        SetShow(Ref<SceneObject>(&m_Leaders[i]->Object()), exists);
        if (exists) m_Leaders[i]->Show(*mS2CApplyAreaInfo->RankPlayerInfos()[i]);
    }
}

void ArenaMainUIForm::GuaJiReward() {
    const Idle idle = GuaJi();
    SetText(m_cangethour, PerHour(idle.Award));
    m_TakeGuaJiReward->SetInteractable(idle.Award);
    // The share of the most that can pile up: 2 of 8 hours set the slider to 0.25. Without an
    // award it stays at 0 and nothing is divided.
    m_guajiSlider->SetValueSilently(idle.Award ? static_cast<float>(idle.Seconds) / static_cast<float>(idle.Most) : 0);
    // 3725 seconds give 01:02:05: 3725 / 3600 is 1, 62 whole minutes % 60 is 2, and 3725 % 60 is
    // 5.
    SetText(m_guajiTime,
            Engine::Format("{0:D2}:{1:D2}:{2:D2}", idle.Seconds / 3600, idle.Seconds / 60 % 60, idle.Seconds % 60));
}

Engine::Task<> ArenaMainUIForm::TakeGuaJi() {
    constexpr int64_t Hour = 3600;
    // The button is active as soon as there is an award, so the minimum is checked here: 3599
    // seconds are refused, 3600 pass.
    if (GuaJi().Seconds < Hour) {
        ShowTips(Language("挂机奖励未满1小时，无法领取"));
        co_return;
    }
    const Msg::C2SAreaTakeOnHookReward request;
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply || !IsAlive() || !mS2CApplyAreaInfo) co_return;
    // The count begins anew from the server's time, not from the local clock. It has to be stored
    // before the redraw.
    mS2CApplyAreaInfo->SetOnHookStartTime(reply->OnHookStartTime());
    GuaJiReward();
    UpdateRed();
}

// --- Opponents

void ArenaMainUIForm::JiaoZhan() {
    WeekWinReward();
    ShowRefreshTime();
    if (!mS2CApplyAreaInfo) return;
    FillItems<TiaoZhanPlayeUIItem>(
        m_MidPanel, mS2CApplyAreaInfo->PlayerInfos(), [](TiaoZhanPlayeUIItem& row, const auto& player) {
            // The handler keeps its own copy of the entry, so it doesn't depend on the list, which
            // Refresh replaces.
            AddClick(row.mTiaoZhan, [player] { VKUIManager::Open("ArenaKaiZhanUIForm", UIScene::OutSide, player); });
        });
}

void ArenaMainUIForm::ShowRefreshTime() {
    const bool waits = mS2CApplyAreaInfo && ServerTime::SecondsUntil(mS2CApplyAreaInfo->RefreshTime()) > 0;
    SetShow(m_daojishi, waits);
    // Hides the countdown when it runs out; from then on UpdateDuishou refreshes without asking.
    if (waits) CountDown(m_daojishi, mS2CApplyAreaInfo->RefreshTime(), [this] { SetShow(m_daojishi, false); });
}

// Before its time it costs something.
Engine::Task<> ArenaMainUIForm::UpdateDuishou() {
    if (mS2CApplyAreaInfo && ServerTime::SecondsUntil(mS2CApplyAreaInfo->RefreshTime()) > 0) {
        // A missing setting becomes an empty map, so that there is something to read the price
        // from.
        const auto price = ParamConfig::NewGetMap(ParamId::ArenaRefresh).value_or(SerializationConfigBase::IntMap());
        SetText(m_textcontent2, Engine::Format("x{0}", SerializationConfigBase::FirstValue(price)));
        SetShow(m_updateOtherInfo, true);
        AddClick(m_RButton, [this] {
            SetShow(m_updateOtherInfo, false);
            return Refresh();
        });
        // Nothing has been asked of the server yet: the refresh runs if he confirms with
        // m_RButton.
        co_return;
    }
    const Task<> refreshing = Refresh();
    co_await refreshing;
}
Engine::Task<> ArenaMainUIForm::Refresh() {
    const Msg::C2SAreaRefresh request;
    const auto reply = co_await Spend(request);
    if (!reply || !IsAlive() || !mS2CApplyAreaInfo) co_return;
    // Opponents and time belong together and are both stored before JiaoZhan, which draws the list
    // and the countdown from them.
    mS2CApplyAreaInfo->PlayerInfos() = reply->PlayerInfos();
    mS2CApplyAreaInfo->SetRefreshTime(reply->RefreshTime());
    JiaoZhan();
}

void ArenaMainUIForm::WeekWinReward() {
    // The wins that a step needs are also its id. A click on the step for 5 wins thus hands 5 to
    // TakeWeekReward, which sends it as it is.
    std::vector<PointsStep> steps;
    for (const Step& step : WeekWins())
        steps.push_back(
            {.Id = step.Needs, .Needs = step.Needs, .Reward = {{step.Item, step.Count}}, .IsTaken = step.IsTaken});
    const int32_t wins = mS2CApplyAreaInfo ? static_cast<int32_t>(mS2CApplyAreaInfo->VictoryNum()) : 0;
    m_weekreward->Show(wins, steps, [this](int32_t step) { return TakeWeekReward(step); });
}
Engine::Task<> ArenaMainUIForm::TakeWeekReward(int32_t wins) {
    Msg::C2STakeAreaReward request;
    request.SetId(static_cast<uint32_t>(wins));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply || !IsAlive() || !mS2CApplyAreaInfo) co_return;
    // Notes the step just claimed before the steps are built again, so that they are drawn from
    // the new state.
    mS2CApplyAreaInfo->SetTakeId(request.Id());
    WeekWinReward();
    UpdateRed();
}

// --- Fights

Engine::FreeTask<> ArenaMainUIForm::ZhanDou() {
    mS2CApplyAreaRecordInfo = co_await Msg::Ask<Msg::C2SApplyAreaRecordInfo>();
    if (!mS2CApplyAreaRecordInfo || !IsAlive()) co_return;
    // He has the record before him now, so the mark for new fights goes, and it must go before
    // UpdateRed.
    if (mArenaLoginInfo) mArenaLoginInfo->SetIsNewBattle(false);
    ChooseJiLu(m_DropdownJiLu->Index());
    UpdateRed();
}

void ArenaMainUIForm::ChooseJiLu(int type) {
    enum { All, Attacks, Defences };
    if (!mS2CApplyAreaRecordInfo) return;
    // A copy: filtering and reversing must leave the record whole, as the next choice in the
    // dropdown starts from it again.
    auto fights = mS2CApplyAreaRecordInfo->AreaHistoryPlayerItems();
    // Judged before the filter, so the note appears if there are no fights at all, not if merely
    // the chosen kind is missing.
    SetShow(m_NoZhanDou, fights.empty());
    // One test serves both kinds. For Attacks it drops fights whose IsAttack() is false; for
    // Defences type == Attacks is false, so it drops those where it is true.
    if (type != All)
        std::erase_if(fights, [type](const auto& fight) { return fight->IsAttack() != (type == Attacks); });
    std::ranges::reverse(fights);  // the last one first
    FillItems<ZhanDouJiLuUIIem>(m_AllZhanDouData, fights);
}

// --- The ranking

Engine::FreeTask<> ArenaMainUIForm::PaiMing() {
    const auto reply = co_await Msg::Ask<Msg::C2SApplyAreaRankInfo>();
    if (!reply || !IsAlive()) co_return;
    // Must be set before the rows are filled, because ArenaPaiMingUIItem::Show compares with it to
    // mark the player's own place.
    myRank = reply->MyPlayer();
    if (myRank) PaiMingDataDown->Show(*myRank);
    FillItems<ArenaPaiMingUIItem>(m_AllPaiMingData, reply->PlayerInfos());
}

// --- Rewards and tickets

void ArenaMainUIForm::LoadZiXun() {
    SetShow(m_AllRankReward, true);
    // His own place is put together from the overview, so the window needn't wait for the ranking.
    if (mS2CApplyAreaInfo) {
        Msg::AreaRankPlayerInfo own;
        own.SetPlayerInfo(ChatUIFormState::OwnCard());
        own.SetPoint(mS2CApplyAreaInfo->Point());
        own.SetRank(mS2CApplyAreaInfo->Rank());
        m_OwnPlace->Show(own);
    }
    std::vector<ArenaRankInfoUIItem::Rows> tiers;
    for (const auto& [kind, rows] : RankArenaConfig::GetRank()) tiers.push_back(rows);
    FillItems<ArenaRankInfoUIItem>(m_rewardFirstScroll, tiers);
    std::vector<RankRewardData> places;
    for (const AwardArenaConfig* row : AwardArenaConfig::GetAwardArenaConfigs()) {
        // Key and value of sameaward are the first and last place of a row. One of 11 to 50 shows
        // both ends, while one that ends at 1000 or later is shown as open.
        constexpr int32_t Everybody = 1000;
        const int32_t last = SerializationConfigBase::FirstValue(row->sameaward);
        places.push_back({SerializationConfigBase::FirstKey(row->sameaward),
                          last < Everybody ? last : RankRewardData::Open, row->weekaward,
                          mS2CApplyAreaInfo ? static_cast<int32_t>(mS2CApplyAreaInfo->Rank()) : 0});
    }
    FillItems<RankRewardUIItem>(m_rewardweek, places);
    UpdateRed();
}

Engine::FreeTask<> ArenaMainUIForm::TicketReward() {
    mS2CApplyCouponInfo = co_await Msg::Ask<Msg::C2SApplyCouponInfo>();
    if (!mS2CApplyCouponInfo || !IsAlive()) co_return;
    // The numbers go to the server as LogicType and have to match its own.
    enum Way : int32_t { Daily = 1, ForSpent = 2, Bought = 3 };
    SetShow(m_CompetitiveTickets, true);
    std::vector<ArenaTicketData> ways = {{.LogicType = Daily,
                                          .Tickname = Language("每日领取"),
                                          .rewardId = ItemId::ArenaTicket,
                                          .rewardNum = 1,
                                          .canTake = true,
                                          .isTake = mS2CApplyCouponInfo->IsTakeEveryday()}};
    // Each step becomes a row, and its TakeCostNumId tells the server which of them is claimed.
    for (const Step& step : SpentTickets())
        ways.push_back({.LogicType = ForSpent,
                        .Tickname = Language("消耗挑战卷X") + std::to_string(step.Needs),
                        .rewardId = step.Item,
                        .rewardNum = step.Count,
                        .canTake = step.CanTake,
                        .isTake = step.IsTaken,
                        .TakeCostNumId = static_cast<uint32_t>(step.Needs)});
    // Starts as sold out and without a price, which hides the button for buying. The row is listed
    // even if no offer is found below.
    ArenaTicketData buying{.LogicType = Bought,
                           .Tickname = Language("钻石购买"),
                           .rewardId = ItemId::ArenaTicket,
                           .rewardNum = 1,
                           .isSoldOut = true};  // unless there is one to be had
    for (const std::string& text :
         ParamConfig::NewGetList(ParamId::TicketPrices).value_or(std::vector<std::string>())) {
        const auto offer = DataConfig::ParseIntList(text, ':');  // time:currency:price:item:count
        // Looks for the offer for the next purchase. After two purchases the entry that begins
        // with 3 fits: 3:1:20:7:5 would give price 20, item 7 and count 5. Entries with fewer than
        // five numbers are passed over, as the fields up to offer[4] are read.
        if (offer.size() < 5 || offer[0] != static_cast<int32_t>(mS2CApplyCouponInfo->BuyNum()) + 1) continue;
        buying.price = offer[2];
        buying.rewardId = offer[3];
        buying.rewardNum = offer[4];
        buying.isSoldOut = false;
    }
    ways.push_back(buying);
    FillItems<ArenaTicketUIItem>(m_ticketsParent, ways);
    UpdateRed();
}

}  // namespace VK_UI
