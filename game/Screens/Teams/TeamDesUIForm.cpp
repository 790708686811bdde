/*
 * Shows the player's team: its members on one tab, its shared tasks and seasonal point rewards on
 * the other. The members come from mTeamInfo, which is replaced whole by each answer of the server
 * and then drawn again by ShowTeamInfo. Task counts and the last taken step come from the player's
 * own data, and UpdateTeamTask redraws them after a claim or news. Handlers wait for the server,
 * store what it says, and touch the form only after asking IsAlive. A dot for the hub runs on the
 * same helpers, even while the form is closed.
 */
#include "game/Screens/Teams/TeamDesUIForm.h"

#include "game/Account/State/LoginState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Chat/ChatReds.h"
#include "game/Screens/Chat/ChatRow.h"
#include "game/Screens/Chat/ChatUIForm.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tasks/TaskUIItem.h"
#include "game/Screens/Teams/TeamRoleUIItem.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2STeamLogic.h"
#include "game/Tables/Messages/C2STeamTakeCountReward.h"
#include "game/Tables/Messages/C2STeamTakePointReward.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/RoleTeamInfo.h"
#include "game/Tables/Messages/S2CApplyJoinTeam.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CTeamLogic.h"
#include "game/Tables/Messages/S2CTeamUpdateCount.h"
#include "game/Tables/Messages/S2CUpdateRoleTeamInfo.h"
#include "game/Tables/Messages/TaskInfo.h"
#include "game/Tables/Messages/TeamInfo.h"

namespace VK_UI {

ENGINE_REGISTER(TeamDesUIForm, UIFormBase);

namespace {

// The numbers go to the server as the logic type, Agree as 0 up to Quit as 4, so their order is
// fixed.
enum TeamLogicType : uint32_t { Agree, Refuse, KickMember, KickCaptain, Quit };

using TaskRows = std::vector<const TaskTeamConfig*>;

TaskRows NearestToTheirEnd() {
    auto rows = DataConfig::Get<TaskTeamDataConfig>().All([](const auto&) { return true; });
    // Highest percentage first; the stable sort leaves tasks with equal progress in the order of
    // the table.
    std::ranges::stable_sort(rows, std::greater(), &TaskTeamConfig::GetAchievePercent);
    return rows;
}

std::vector<ShownTask> ShowTasks(const TaskRows& rows) {
    std::vector<ShownTask> tasks;
    for (const auto* row : rows) {
        const int32_t count = ThePlayer->TeamTaskCount(row->id);
        // A stand-alone progress with only the count set, because team counts come from ThePlayer
        // and not from a TaskInfos list.
        Msg::TaskInfo progress;
        progress.SetCount(static_cast<uint32_t>(count));
        tasks.push_back(ShowTask(*row, &progress));
        tasks.back().Count = row->GetShowCount(count);  // what is above the target counts for the next time
    }
    return tasks;
}

// That of the next step.
int32_t Season() {
    const auto steps = TaskAwardConfig::Find(ETaskType::eTeamTask);
    const auto taken = static_cast<int32_t>(TeamDesUIFormState::Standing()->TakeMaxPointId());
    // Finds the first step beyond the last one taken, which relies on rows in rising id order. If
    // ids 1 to 5 belong to season 1 and 6 to 10 to season 2, taken 3 gives season 1 and taken 5
    // gives season 2.
    const auto next = std::ranges::find_if(steps, [taken](const auto* step) { return step->id > taken; });
    if (steps.empty()) return 0;
    // With every step taken, the last season stays on show.
    return next == steps.end() ? steps.back()->season : (*next)->season;
}
PointsBar::Rows StepsOf(int32_t season) {
    auto steps = TaskAwardConfig::Find(ETaskType::eTeamTask);
    // A season without rows leaves an empty list, which callers meet when they ask for the one
    // before the first.
    std::erase_if(steps, [season](const auto* step) { return step->season != season; });
    return steps;
}
bool IsTaken(const TaskAwardConfig& step) {
    // Steps are taken in rising order, so one stored id covers all those before it.
    return step.id <= static_cast<int32_t>(TeamDesUIFormState::Standing()->TakeMaxPointId());
}

bool HasApplicants() {
    const auto& team = TeamDesUIFormState::mTeamInfo;
    // Applicants concern the captain alone; for other members this is false even when the list
    // isn't empty.
    return team && team->CaptainRoleId() == OwnRole() && !team->ApplyRoles().empty();
}
bool HasRewards() {
    return !ReadyTasks(ShowTasks(NearestToTheirEnd())).empty() || PointsBar::Waits(StepsOf(Season()), &IsTaken);
}

Engine::FreeTask<> LookForApplicants() {
    // Takes the id from Standing(), since mTeamInfo may still be empty when the form hasn't been
    // opened yet.
    const auto asking = TeamLobbyUIForm::GetTeamInfo(TeamDesUIFormState::Standing()->OnlyId());
    const auto team = co_await asking;
    // Without an answer the team known so far stays.
    if (team) TeamDesUIFormState::mTeamInfo = team;
}
const HubDot s_team("m_Team", [] {
    // Outside a team the dot stands for an invitation, and nothing below is asked.
    if (!ChatUIFormState::IsInTeam()) return TeamInvitation() != nullptr;
    // Clears the flag as it reads it, so one piece of news sends one request however often the dot
    // is asked. The answer comes later, so this call may still judge by the old team.
    if (std::exchange(TeamDesUIFormState::mIsTeamNews, false)) LookForApplicants();
    return HasApplicants() || HasRewards();
});

}  // namespace

void TeamDesUIForm::OpenOnce(const std::shared_ptr<Msg::TeamInfo>& team) {
    // Counts a form that is still opening too, so two calls in quick succession don't open it
    // twice.
    if (!VKUIManager::IsOpenOrOpening<TeamDesUIForm>()) VKUIManager::Open<TeamDesUIForm>(UIScene::OutSide, team);
}

void TeamDesUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    mTeamInfo = userdata.AsOr<std::shared_ptr<Msg::TeamInfo>>({});
    // Everything below reads the team; without one, only the return button works.
    if (!mTeamInfo) return;
    m_Coins->Show(ItemId::Copper);
    m_Diamonds->Show(ItemId::Diamonds);
    AddClick(m_chatBubble,
             [] { VKUIManager::Open<ChatUIForm>(UIScene::OutSide, ChatUIFormState::ChatType::ESmallTeam); });
    AddClick(m_rule, [this] { SetShow(m_RulePanel, true); });
    AddClick(m_CloseRulePanel, [this] { SetShow(m_RulePanel, false); });
    AddClick(m_teamSetting, [this] { ShowChangeTeamPanel(); });
    AddClick(m_saveChangeTeamBtn, [this] { return ChangeTeamInfo(); });
    AddClick(m_closeTeamSettingArea, [this] { SetShow(m_ChangeSettingPanel, false); });
    AddClick(m_inviteSetting, [this] { ShowInvitePanel(); });
    AddClick(m_closeApplication, [this] {
        SetShow(m_ApplicationListPanel, false);
        RefreshDesInfo();
    });
    AddClick(m_quitTeam, [this] {
        const auto prices = ParamConfig::NewGetInt(ParamId::PriceOfLeaving, ',').value_or(std::vector<int32_t>());
        const size_t times = Standing()->QuitNum();
        // The price depends on how often he has left before, and the last entry holds for all
        // later times. With the prices 0, 50 and 100, the fifth index is cut to 2 and gives 100.
        const std::string price = prices.empty() ? "" : std::to_string(prices[std::min(times, prices.size() - 1)]);
        std::string question = price == "0" ? Language("Team_LeaveNow") : Language(TextId::LeaveTeamQuestion);
        // Puts the price in place of the first X; a text without one is asked as it stands.
        if (const size_t place = question.find('X'); place != question.npos) question.replace(place, 1, price);
        AskFirst(question, [this] { return QuitTeam(); });
    });
    // Passes 0 where a single task would pass its own id.
    AddClick(m_GetAll, [this] { return GetReward(0); });
    std::string rules;
    for (int32_t text = TextId::FirstTeamRule; text <= TextId::LastTeamRule; ++text)
        rules += (rules.empty() ? "" : "\n") + Language(text);
    SetText(m_ruleText, rules);
    Hear(ChatUIFormState::NewMessage, [this](const ChatUIFormState::Said&) { ShowChatText(); });
    Hear(ChatUIFormState::Seen, [this] { ShowChatText(); });
    Take([this](const Msg::S2CTeamUpdateCount&) { UpdateTeamTask(); });
    Take([this](const Msg::S2CLoginInfo&) { UpdateTeamTask(); });  // after an outage
    Take([this](const Msg::S2CTeamLogic&) { RefreshDesInfo(); });
    Take([this](const Msg::S2CApplyJoinTeam& message) {
        // An application of his own changes nothing in the list of this team.
        if (message.ApplyRoleId() != OwnRole()) RefreshDesInfo();
    });
    Take([this](const Msg::S2CUpdateRoleTeamInfo& message) {
        // An id of 0 means no team, the same value that QuitTeam stores.
        if (!message.Info()->OnlyId()) Close();  // he has no team any more
    });
    ShowChatText();
    SortTeamTasks();
    ShowTeamInfo();
    // Each turn of the tabs brings its page up to date: the members are asked for anew, the tasks
    // are sorted anew.
    m_Pages.Begin([this](size_t page) {
        if (page == 0)
            RefreshDesInfo();  // others may have come or gone
        else
            SortTeamTasks();
    });
}

void TeamDesUIForm::ShowChatText() {
    const auto& all = ChatUIFormState::mSmallTeamChat;
    // The newest message stands at the back of the list.
    SetText(m_chatBubbleInfo, all.empty() ? Language(TextId::NothingSaid) : WordsOf(*all.back()));
    SetShow(m_chatBubbleRed, !all.empty() && ChatUIFormState::IsNewestChatInfo(*all.back()));
}

// What can't be undone is asked twice.
void TeamDesUIForm::AskFirst(const std::string& question, std::function<Task<>()> action) {
    SetText(m_tipInfo, question);
    SetShow(m_tip, true);
    AddClick(m_noButton, [this] { SetShow(m_tip, false); });
    // The question stays open after yes; the action itself hides it or closes the form when it has
    // succeeded.
    AddClick(m_yesButton, std::move(action));
}

// --- The members

// Without an answer he sees what he knew. When it isn't his team any more, the server says so by itself.
Engine::FreeTask<> TeamDesUIForm::RefreshDesInfo() {
    if (!mTeamInfo) co_return;
    const auto asking = TeamLobbyUIForm::GetTeamInfo(mTeamInfo->ShowInfo()->OnlyId());
    const auto team = co_await asking;
    // IsAlive is part of this test because the form may have been closed while the answer was on
    // its way.
    if (!team || !IsAlive()) co_return;
    // The whole object is replaced, so nothing may hold on to parts of the old one across a
    // refresh.
    mTeamInfo = team;
    ShowTeamInfo();
}

void TeamDesUIForm::ShowTeamInfo() {
    const auto& info = mTeamInfo->ShowInfo();
    SetText(m_teamName, PlainText(info->Name()));
    SetText(m_teamPr, PlainText(mTeamInfo->Text()));
    SetText(m_teamVatality, std::to_string(info->ActivePoint()));
    SetText(m_teamScore, std::to_string(VKTools::GetItemNum(ItemId::TeamPoints)));
    SetShow(m_inviteSettingRed, HasApplicants());
    SetShow(m_TeamRed, HasApplicants());
    // A copy, so that filling it up leaves the team itself unchanged. The added places are null
    // and become rows with an invite button: three members and a limit of five give two of them.
    auto places = mTeamInfo->Roles();
    places.resize(Limits::TeamPlaces);
    FillItems<TeamRoleUIItem>(m_rolesContent, places, [this](TeamRoleUIItem& item, const auto& member) {
        if (!member) return AddClick(item.m_InviteBtn, [] { VKUIManager::Open<FriendListPanel>(UIScene::OutSide); });
        const bool isCaptain = member->RoleId() == mTeamInfo->CaptainRoleId();
        item.ShowMember(*member, isCaptain);
        // Keeps the id and the role by value, since a refresh can replace the member before the
        // player answers the question.
        AddClick(item.m_kickBtn, [this, isCaptain, id = member->RoleId()] {
            AskFirst(Language(isCaptain ? TextId::RemoveCaptainQuestion : TextId::RemoveMemberQuestion),
                     [this, isCaptain, id] { return Decide(isCaptain ? KickCaptain : KickMember, id); });
        });
    });
}

// Not a plain query: it also tells the player when he isn't captain, so it belongs behind a click
// and not in drawing code.
bool TeamDesUIForm::IsCaptain() const {
    const bool isCaptain = mTeamInfo->CaptainRoleId() == OwnRole();
    if (!isCaptain) ShowTips(Language("Error_256"));
    return isCaptain;
}

void TeamDesUIForm::ShowChangeTeamPanel() {
    if (!IsCaptain()) return;
    m_settings->Show(mTeamInfo.get());
    ShowPart(m_ChangeSettingPanel);
}

Engine::Task<> TeamDesUIForm::ChangeTeamInfo() {
    const auto saving = m_settings->Save();
    const auto team = co_await saving;
    // A failed save leaves the panel open, so the player can try again.
    if (!team || !IsAlive()) co_return;
    mTeamInfo = team;
    ShowTeamInfo();
    SetShow(m_ChangeSettingPanel, false);
}

void TeamDesUIForm::ShowInvitePanel() {
    if (!IsCaptain()) return;
    ShowPart(m_ApplicationListPanel);
    SetShow(m_noApplication, mTeamInfo->ApplyRoles().empty());
    // Applicants use the same row type as members, so the two buttons they need are switched on
    // here.
    FillItems<TeamRoleUIItem>(m_applicationContent, mTeamInfo->ApplyRoles(),
                              [this](TeamRoleUIItem& item, const auto& applicant) {
                                  SetShow(item.m_agreeBtn, true);
                                  SetShow(item.m_refuseBtn, true);
                                  const uint64_t id = applicant->RoleId();
                                  ClickOnceSeen(item, {item.m_agreeBtn}, [this, id] { return Decide(Agree, id); });
                                  ClickOnceSeen(item, {item.m_refuseBtn}, [this, id] { return Decide(Refuse, id); });
                              });
}

// Shared by the kick question and the applicants' buttons. The sent target is the role id of the
// member or applicant meant.
Engine::Task<> TeamDesUIForm::Decide(uint32_t logic, uint64_t target) {
    Msg::C2STeamLogic request;
    request.SetLogicType(logic);
    request.SetTargetRoleId(target);
    const auto reply = co_await Ask(request);
    if (!IsAlive()) co_return;
    // The question disappears only after an answer; without one it stays, and yes can be pressed
    // again.
    if (reply) SetShow(m_tip, false);
    // Also after a refusal: the applicant may have joined somebody else.
    const auto refreshing = RefreshDesInfo();
    // Waited for, so that the panel below is filled from the new list of applicants and not from
    // the old one.
    co_await refreshing;
    // IsAlive is asked a second time because the refresh was another wait. An applicants' panel
    // that has been closed meanwhile isn't opened again.
    if (IsAlive() && m_ApplicationListPanel->IsActiveSelf()) ShowInvitePanel();
}

Engine::Task<> TeamDesUIForm::QuitTeam() {
    Msg::C2STeamLogic request;
    request.SetLogicType(Quit);
    request.SetTargetRoleId(OwnRole());
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    // Stored before the form is looked at: the player has left, whether or not the screen is still
    // open.
    Standing()->SetOnlyId(0);
    if (IsAlive()) Close();
    // Outside the IsAlive test, so the lobby opens even if he closed this form during the wait.
    VKUIManager::Open<TeamLobbyUIForm>(UIScene::OutSide);
}

// --- What they do together

// Only when he comes to them: while he looks, none moves away from below his finger.
void TeamDesUIForm::SortTeamTasks() {
    // Fixes the order until the next visit. UpdateTeamTask reads the counts anew but goes through
    // the rows in this order.
    m_tasks = NearestToTheirEnd();
    UpdateTeamTask();
}

void TeamDesUIForm::UpdateTeamTask() {
    const auto tasks = ShowTasks(m_tasks);
    SetShow(m_TaskRed, HasRewards());
    SetShow(m_GetAll, !ReadyTasks(tasks).empty());
    // The season before is needed for its end: if its last step lies at 500, the bar is given 500
    // as its last argument, and 0 if there is no such season.
    const auto steps = StepsOf(Season()), before = StepsOf(Season() - 1);
    m_rewardSlider->Show(
        PointsBar::PointsOf(steps), PointsBar::StepsOf(steps, &IsTaken),
        [this](int32_t step) { return GetPointReward(step); }, steps.empty() ? 0 : steps.back()->GetNeedItemID(),
        before.empty() ? 0 : before.back()->GetTargetCount());
    FillTasks(*this, m_TeamTaskContent, tasks, [this](int32_t id) { return GetReward(static_cast<uint32_t>(id)); });
}

Engine::Task<> TeamDesUIForm::GetReward(uint32_t task) {
    Msg::C2STeamTakeCountReward request;
    request.SetConfigId(task);
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // The reply carries the new counts of the tasks taken. They are matched by config id and
    // written into the shared list, and an id that isn't known there is passed over.
    for (const auto& changed : reply->TakeConfigInfos())
        for (const auto& known : TeamTaskInfos)
            if (known->ConfigId() == changed->ConfigId()) known->SetCount(changed->Count());
    if (IsAlive()) UpdateTeamTask();
}

Engine::Task<> TeamDesUIForm::GetPointReward(int32_t step) {
    Msg::C2STeamTakePointReward request;
    request.SetConfigId(static_cast<uint32_t>(step));
    const auto claiming = Claim(request);
    const auto reply = co_await claiming;
    if (!reply) co_return;
    // This moves Season() as well as IsTaken: once the last step of a season is taken, the redraw
    // below shows the steps of the next.
    Standing()->SetTakeMaxPointId(reply->ConfigId());
    if (IsAlive()) UpdateTeamTask();
}

}  // namespace VK_UI
