/*
 * Runs the sprint screen: its points, packs, tasks and ranks, for summoning or for refreshing. The
 * server's answer is shared through SprintState, and Now() picks the matching tables and texts
 * from it. Begin asks for that answer and only then lets the tabs draw; Take changes the shared
 * answer after a claim and posts EventsChanged, which makes the open screen draw its chosen page
 * again. The red dots are worked out from the same state, so they need no open screen.
 */
#include "game/Screens/Activities/ActSummonUIForm.h"

#include "game/Account/State/ShopState.h"
#include "game/Account/State/TaskState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Framework/LOG.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SApplySprintInfo.h"
#include "game/Tables/Messages/C2STakeSprintPointAward.h"
#include "game/Tables/Messages/S2CApplySprintInfo.h"
#include "game/Tables/Messages/S2CTakeSprintPointAward.h"

namespace VK_UI {
namespace {

// The two kinds of sprint.
struct Kind {
    ETaskType Steps;
    ActivityLimitTimeConfig::EActivityType Tasks;
    PackageConfig::PackType Packs;
    int32_t Sources;  // parameter
    const char* Title;
    const char* Rules;
};
// Asked anew at each use, because the kind may change with the next answer of the server.
const Kind& Now() {
    using Type = ActivityLimitTimeConfig::EActivityType;
    static constexpr Kind summons{ETaskType::eCardSummon, Type::eCardSummon, PackageConfig::PackType::EcardSummon,
                                  ParamId::SummonPoints,  "召唤冲刺",        "抽卡冲刺规则"};
    static constexpr Kind refreshes{ETaskType::eRefresh,    Type::eRefresh, PackageConfig::PackType::Erefresh,
                                    ParamId::RefreshPoints, "刷新冲刺",     "刷新冲刺规则"};
    return SprintState::IsSummonType() ? summons : refreshes;
}

// The last one ends the round.
PointsBar::Rows StepsOf(int32_t round) {
    return TaskAwardConfig::FindMonth(Now().Steps, round);
}
// The server names only the last step taken, and lower ids count as taken with it: at 12, steps 10
// to 12 are taken and 13 is not. So ids must rise in the order of the steps, across rounds as
// well.
bool IsTaken(const TaskAwardConfig& step) {
    const auto& sprint = SprintState::msS2CApplySprintInfo;
    return sprint && step.id <= static_cast<int32_t>(sprint->CurTakeAwardConfigId());
}
EventTasks::Rows Tasks() {
    return DataConfig::Get<ActivityLimitTimeDataConfig>().All(
        [](const auto& row) { return row.activitytype == Now().Tasks; });
}

// Before the first answer nothing waits. The ranks have nothing to claim and fall to the default.
bool Waits(EActPage page) {
    if (!SprintState::msS2CApplySprintInfo) return false;
    switch (page) {
        case EActPage::eSummon: return m_summon_panel::IsNeedRed();
        case EActPage::eGift: return PackList::Waits(PacksOf(Now().Packs));
        case EActPage::eTask: return EventTasks::Waits(Tasks());
        default: return false;
    }
}

const HubDot s_sprint("m_ActSummon",
                      [] { return Waits(EActPage::eSummon) || Waits(EActPage::eGift) || Waits(EActPage::eTask); });

}  // namespace

EActType SprintState::msActType() {
    return msS2CApplySprintInfo ? static_cast<EActType>(msS2CApplySprintInfo->SprintType()) : EActType::eSummon;
}
// Before the first answer the first round is assumed.
int32_t SprintState::GetNowRound() {
    return msS2CApplySprintInfo ? static_cast<int32_t>(msS2CApplySprintInfo->CurRound()) : 1;
}
Engine::Task<bool> SprintState::Ask() {
    const auto reply = co_await Msg::Ask<Msg::C2SApplySprintInfo>();
    // When the request fails, the earlier answer stays and the caller learns of it by the result.
    if (reply) msS2CApplySprintInfo = reply;
    co_return reply != nullptr;
}

// --- The points

ENGINE_REGISTER(ji_fen_show_info_item, UIFormBase);
ENGINE_REGISTER(m_summon_panel, UIFormBase);

void ji_fen_show_info_item::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto numbers = userdata.AsOr<std::vector<int32_t>>({});
    // With fewer than four numbers or an unknown item the texts stay untouched. From 7, 10, 0, 20
    // come the name of item 7 with x10, and 20 points.
    const auto* item = numbers.size() < 4 ? nullptr : DataConfig::GetConfig<ItemConfig>(numbers[0], false);
    if (!item) return;
    SetText(m_info, Engine::Format("{0}{1} x{2}", Language("消耗"), item->Names(), numbers[1]));
    SetText(m_value, Engine::Format("{0}{1}", Language("积分"), numbers[3]));
}

bool m_summon_panel::IsNeedRed() {
    return PointsBar::Waits(StepsOf(GetNowRound()), IsTaken);
}

void m_summon_panel::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_rule, [] { VKUIManager::Open<ActSummonRuleUIForm>(UIScene::OutSide); });
}

void m_summon_panel::UpdateData() {
    const int32_t round = GetNowRound();
    SetText(m_text2, Engine::Format("{0}/4", round));
    // The last target of the round before is handed to the bar as well, or 0 when there is no such
    // round.
    const PointsBar::Rows steps = StepsOf(round), before = StepsOf(round - 1);
    if (!steps.empty()) {
        m_Bar->Show(
            PointsBar::PointsOf(steps), PointsBar::StepsOf(steps, IsTaken), [this](int32_t step) { return Take(step); },
            steps.back()->GetNeedItemID(), before.empty() ? 0 : before.back()->GetTargetCount());
        // The reward for finishing stands in the row of the last step.
        ShowGoods(m_finish_reward, steps.back()->awardfinish);
    }
    std::vector<std::vector<int32_t>> sources;
    for (const std::string& text : DataConfig::ParseStringList(ParamConfig::Get(Now().Sources))) {
        sources.push_back(DataConfig::ParseInt(text));
        // A source with too few numbers is logged and dropped, so the others still show and each
        // item gets the four it reads.
        if (sources.back().size() >= 4) continue;
        LOG::logError("配置错误  " + std::to_string(Now().Sources));
        sources.pop_back();
    }
    FillItems<ji_fen_show_info_item>(m_ji_fen_list, std::move(sources));
}

Engine::Task<> m_summon_panel::Take(int32_t step) {
    Msg::C2STakeSprintPointAward request;
    request.SetTaskAwardConfigId(static_cast<uint32_t>(step));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // The server's answer is not asked for again; the shared copy is brought up to date by hand,
    // and the dots and the bar read it from there.
    msS2CApplySprintInfo->SetCurTakeAwardConfigId(request.TaskAwardConfigId());
    const auto* row = TaskAwardConfig::Get(step);
    // Only a step with a finishing reward closes its round. The number stops at the limit: after
    // the last round it stays there.
    if (row && !row->awardfinish.empty())
        msS2CApplySprintInfo->SetCurRound(std::min(msS2CApplySprintInfo->CurRound() + 1, Limits::SprintRounds));
    // The panel does not draw itself here. The screen hears this and draws the chosen page, dots
    // included.
    AI::TriggerBus::PostTrigger(EventsChanged);
}

// --- The screen

ENGINE_REGISTER(ActSummonUIForm, UIFormBase);
ENGINE_REGISTER(ActSummonRuleUIForm, UIFormBase);

void ActSummonUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    m_Coins->Show(ItemId::Copper);
    m_Diamonds->Show(ItemId::Diamonds);
    for (const auto& news : {EventsChanged, TasksChanged, Bought})
        Hear(news, [this] {
            // News may come before the server has answered, and then there is nothing to draw yet.
            if (msS2CApplySprintInfo) ChangePage(m_Pages.Chosen());
        });
    // The first page is chosen with a handler that does nothing, since the pages can't be filled
    // before the answer. Begin puts the real one in its place.
    m_Pages.Begin([](EActPage) {}, EActPage::eSummon);
    // A new day may bring another round or kind, so everything is asked again.
    Hear(NewDayBegins, [this] { Begin(); });
    Begin();
}

Engine::FreeTask<> ActSummonUIForm::Begin() {
    const auto asking = Ask();
    const bool isKnown = co_await asking;
    // The player may have closed the screen during the wait, and then its widgets must not be
    // touched.
    if (!IsAlive()) co_return;
    if (!isKnown) {
        LOG::logError("出错");
        Close();
        co_return;
    }
    SetLanguage(m_Title, Now().Title);
    CountDown(m_last_time, msS2CApplySprintInfo->EndTime());
    // The chosen page is passed on, so a new day does not throw the player back to the first one.
    m_Pages.Begin([this](EActPage page) { ChangePage(page); }, m_Pages.Chosen());
}

void ActSummonUIForm::ChangePage(EActPage page) {
    switch (page) {
        case EActPage::eSummon: m_Summon->UpdateData(); break;
        case EActPage::eGift: m_Gifts->Show(PacksOf(Now().Packs)); break;
        case EActPage::eTask: m_Tasks->Show(Tasks()); break;
        case EActPage::eRank:
            m_Rank->UpdateData(IsSummonType() ? m_RankUIForm::Kind::eCardSummon : m_RankUIForm::Kind::eRefresh);
            break;
    }
    // What was just claimed or bought can change the dots of other pages, so they are all set
    // again.
    UpdateRed();
}

void ActSummonUIForm::UpdateRed() {
    m_Pages.ShowDots(&Waits);
}

void ActSummonUIForm::OnClose(const Value& userdata) {
    // The rules open as a screen of their own and would otherwise stay behind.
    VKUIManager::CloseUI<ActSummonRuleUIForm>();
    UIFormBase::OnClose(userdata);
}

void ActSummonRuleUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    SetLanguage(m_rule_text, Now().Rules);
    for (const auto& button : {m_close.Get(), m_ShutRulePanel.Get()}) AddClick(button, [this] { Close(); });
}

}  // namespace VK_UI
