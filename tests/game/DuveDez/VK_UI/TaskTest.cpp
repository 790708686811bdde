/*
 * Plays through daily tasks, sign-in presents and goals over several days, follows the links of
 * the tasks to their screens, and checks the rule for rewards on a points bar. Days pass by moving
 * the server's clock between sessions of the same account, so the sessions must keep their order.
 * Small helpers open and close forms and wait for the result, because loading and replies take
 * frames.
 */
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Tasks/ActivityConfig.h"
#include "game/DuveDez/Msg/C2SGMRequest.h"
#include "game/DuveDez/Msg/S2CGetFourteenInfo.h"
#include "game/DuveDez/Msg/S2CGetMonthTaskInfo.h"
#include "game/DuveDez/Msg/S2CGMRequest.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_UI/Activities/ActivityUIForm.h"
#include "game/DuveDez/VK_UI/Tasks/FourteenGoalUIForm.h"
#include "game/DuveDez/VK_UI/Tasks/MonthGoalUIForm.h"
#include "game/DuveDez/VK_UI/Tasks/TaskUIForm.h"
#include "server/Clock.h"
#include "tests/game/DuveDez/VK_UI/BattleSteps.h"
#include "tests/game/DuveDez/VK_UI/FormFixture.h"

using namespace VK_UI;
using VK_Base::Data::AccountInfo;

namespace {

// Throws instead of noting a failure, so that the steps after it don't go on from a wrong state.
void Check(bool holds, const char* otherwise) {
    if (!holds) throw std::runtime_error(otherwise);
}

void Command(Playthrough& game, const char* words) {
    Msg::C2SGMRequest command;
    command.SetContent(words);
    // The task is kept in a variable and polled while frames go by; the command lives on beside it
    // until the reply is there.
    const auto asking = Ask(command);
    game.Until(words, [&] { return asking.IsDone(); });
}

void CloseReward(Playthrough& game) {
    game.Press("RewardUIForm(Clone)/Title");
    // Waits until the reward is really gone. Otherwise the next CloseReward could find the old
    // one.
    game.Until("the end of the reward", [&] { return !game.Has("RewardUIForm(Clone)"); });
}

// Waits first for the form to exist and then for it to settle, so that a picture doesn't catch it
// half faded in. Without a name no picture is taken.
template <class Form>
void OpenForm(Playthrough& game, const std::string& picture = {}) {
    VKUIManager::Open<Form>(UIScene::OutSide);
    game.Until("a screen", [] { return VKUIManager::Has<Form>(); });
    game.Pass(1.5);
    if (!picture.empty()) game.Picture(picture);
}
template <class Form>
void CloseForm(Playthrough& game) {
    VKUIManager::CloseUI<Form>();
    game.Until("the end of a screen", [] { return !VKUIManager::Has<Form>(); });
}

// On another day the player starts the game again.
void ComeBack(Playthrough& game, int64_t days) {
    // Sets the distance from the real date and doesn't add to the last one: 1 and then 14 lead to
    // day 15, not 16. It comes before the start button, so that the player enters on the new day.
    Server::ClockAhead = days * static_cast<int64_t>(Server::ADay);
    game.Press("m_StartButton");
    game.See("m_Zx");
}

}  // namespace

TEST_F(PlaythroughTest, DaysBringTasksAndPresents) {
    Play([](Playthrough& game) {
        game.Register();
        game.Press("m_Zx");
        Fight(game, 1);
        Win(game, 1);
        game.Press("m_SoldierUI");
        game.Pass(3);
        // Leaves only the main form, whatever screens the victory and the soldiers have opened.
        VKUIManager::CloseAllUI();
        VKUIManager::Open("MainUIForm", UIScene::OutSide);
        Command(game, "story 6");
        game.Pass(1);

        // A victory has done two of the day's tasks; their points reach the bar's first step.
        OpenForm<TaskUIForm>(game, "tasks");
        // Item 40 holds the points of the day. The amount is taken before the press, because the
        // check is on the difference of 40.
        const int32_t before = AccountInfo::GetItemCount(40);
        game.Press("m_GetAll");
        CloseReward(game);
        Check(AccountInfo::GetItemCount(40) == before + 40, "the tasks of the day bring no points");
        game.Pass(1);
        game.Picture("tasks-taken");
        game.Press("m_AchieveTask");
        game.Pass(1);
        game.Picture("tasks-achievements");
        game.Press("m_Content/m_Get");
        CloseReward(game);
        CloseForm<TaskUIForm>(game);

        OpenForm<ActivityUIForm>(game, "activities-sign");
        game.Press("m_sign/Day1/m_Get");
        CloseReward(game);
        // Asks for the data first: without it, an answer that nothing waits would prove nothing.
        Check(ActivityUIFormState::mEightSignData && !SignPage::Waits(), "the first day can be taken twice");
        game.Press("DailyTicket");
        game.Press("daily/m_Get");
        CloseReward(game);
        CloseForm<ActivityUIForm>(game);

        OpenForm<FourteenGoalUIForm>(game, "fourteen-days");
        CloseForm<FourteenGoalUIForm>(game);
        OpenForm<MonthGoalUIForm>(game, "month");
        CloseForm<MonthGoalUIForm>(game);
    });
    Play([](Playthrough& game) {
        ComeBack(game, 1);
        game.Until("the second day", [] {
            // The data is empty until the server has sent it, so the pointer is tested before the
            // day.
            const auto& days = FourteenGoalUIFormState::msFourteenTaskData;
            return days && days->Day() == 2 && SignPage::Waits();
        });
        Check(AccountInfo::GetItemCount(40) == 0, "the points of the first day are still there");
        OpenForm<TaskUIForm>(game);
        // The button stays on the screen without finished tasks; only its being interactable tells
        // the difference.
        Check(!game.Node("m_GetAll")->GetComponent<Engine::Button>()->IsInteractable(), "the tasks are still done");
        CloseForm<TaskUIForm>(game);
    });
    Play([](Playthrough& game) {
        ComeBack(game, 14);
        game.Until("the end of the first days", [] {
            const auto& days = FourteenGoalUIFormState::msFourteenTaskData;
            // The first day counts as 1, so 14 days later it is day 15, one past the fourteen.
            return days && days->Day() == 15;
        });
        OpenForm<ActivityUIForm>(game);
        game.Press("m_sign/Day2/m_Get");  // the second of eight, however long he was away
        CloseReward(game);
        game.Picture("activities-later");
    });
}

// Every way that a table of tasks names leads somewhere.
TEST_F(PlaythroughTest, TasksLeadToWhereTheyAreDone) {
    Play([](Playthrough& game) {
        game.Register();
        Command(game, "story 6");
        Command(game, "city 5");
        // A set, so that a way named by several rows or tables is followed once.
        std::set<std::string> ways;
        const auto collect = [&](const auto& table) {
            for (const auto& row : table.values)
                if (!row->gotoui.empty()) ways.insert(row->gotoui);
        };
        collect(DataConfig::Get<DailyTaskDataConfig>());
        collect(DataConfig::Get<FourteenTaskDataConfig>());
        collect(DataConfig::Get<MonthTaskDataConfig>());
        collect(DataConfig::Get<ActivityLimitTimeDataConfig>());
        collect(DataConfig::Get<ActivityWindDataConfig>());
        collect(DataConfig::Get<TaskTeamDataConfig>());
        for (const std::string& way : ways) {
            // The form's name ends at the first colon: "TaskUIForm:2" gives "TaskUIForm". Without
            // a colon find returns npos, and substr takes the whole text.
            const std::string form = way.substr(0, way.find(':'));
            if (!Engine::Classes::Find("VK_UI::" + form)) continue;  // still to come
            FollowTask(way);
            game.Until(way, [&] { return VKUIManager::GetByName(form) != nullptr; });
            game.Pass(1);
            // Closes the form and waits for its end. Two ways may lead to the same form, and one
            // left open would pass the next check without being opened.
            VKUIManager::GetByName(form)->Close();
            game.Until("the end of " + way, [&] { return !VKUIManager::GetByName(form); });
        }
    });
}

TEST(PointsBarTest, ARewardWaitsFromItsPointsOnUntilItIsTaken) {
    // The first step is taken, so 10 and 19 points leave nothing waiting. The second counts from
    // exactly 20 and goes on waiting at 50.
    const std::vector<PointsStep> steps{{.Id = 1, .Needs = 10, .IsTaken = true}, {.Id = 2, .Needs = 20}};
    const std::pair<int32_t, bool> cases[] = {{0, false}, {10, false}, {19, false}, {20, true}, {50, true}};
    for (const auto& [points, waits] : cases) EXPECT_EQ(PointsBar::Waits(points, steps), waits) << points;
}
