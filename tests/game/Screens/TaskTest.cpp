/*
 * Plays through tasks, presents, the sprint and the ways that tables name, and checks item counts
 * and visible nodes along the way. The Playthrough tests press buttons and wait with Until for
 * what follows; days pass by moving Server::ClockAhead, and a later Play goes on with the player
 * whom the first one registered. SignTest hands numbered answers to the forms instead, so it
 * decides itself what they get to know. PointsBarTest needs neither and calls a plain function.
 */
#include "game/Account/Data/AccountInfo.h"
#include "game/Screens/Activities/ActivityUIForm.h"
#include "game/Screens/Activities/NewSoldierForms.h"
#include "game/Screens/Common/ItemDesUIItem.h"
#include "game/Screens/Tasks/FourteenGoalUIForm.h"
#include "game/Screens/Tasks/MonthGoalUIForm.h"
#include "game/Screens/Tasks/TaskUIForm.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Tasks/ActivityConfig.h"
#include "game/Tables/Messages/C2SDrawCards.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CApplyWaterTreasure.h"
#include "game/Tables/Messages/S2CEightSignTake.h"
#include "game/Tables/Messages/S2CGetActivityWind.h"
#include "game/Tables/Messages/S2CGetEightSignInfo.h"
#include "game/Tables/Messages/S2CGetEverydayCouponsInfo.h"
#include "game/Tables/Messages/S2CGetFourteenInfo.h"
#include "game/Tables/Messages/S2CGetMonthTaskInfo.h"
#include "game/Tables/Messages/S2CGMRequest.h"
#include "game/Tables/Messages/WaterTreasureItemInfo.h"
#include "server/Clock.h"
#include "server/Tasks.h"
#include "tests/game/Screens/BattleSteps.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using VK_Base::Data::AccountInfo;

namespace {

// Being there isn't enough: after the form is found some more time passes, so that buttons and
// pictures come from a screen that has settled.
template <class Form>
void OpenForm(Playthrough& game, const std::string& picture = {}) {
    VKUIManager::Open<Form>(UIScene::OutSide);
    game.Until("a screen", [] { return VKUIManager::Has<Form>(); });
    game.Pass(1.5);
    if (!picture.empty()) game.Picture(picture);
}
// Waits until the form is really gone; otherwise the next press could still find a node of the one
// that is leaving.
template <class Form>
void CloseForm(Playthrough& game) {
    VKUIManager::CloseUI<Form>();
    game.Until("the end of a screen", [] { return !VKUIManager::Has<Form>(); });
}

// On another day the player starts the game again.
void ComeBack(Playthrough& game, int64_t days) {
    // Assigned and not added, so the days count from the real today: ComeBack with 1 and later
    // with 13 leads to the fourteenth day, not the fifteenth. It has to come before the press, so
    // that the player enters on the new day already.
    Server::ClockAhead = days * static_cast<int64_t>(Server::ADay);
    game.Press("m_StartButton");
    game.See("m_Zx");
}

}  // namespace

TEST_F(PlaythroughTest, DaysBringTasksAndPresents) {
    // The first of three sittings of the same player: this one is his first day, the next his
    // second, and the last begins on the fourteenth and runs into the fifteenth.
    Play([](Playthrough& game) {
        game.Register();
        game.Press("m_Zx");
        Fight(game, 1);
        Win(game, 1);
        game.LeaveResult();
        game.Pass(3);
        VKUIManager::CloseAllUI();
        VKUIManager::Open("MainUIForm", UIScene::OutSide);
        game.Command("story 6");
        game.Pass(1);

        // A victory has done two of the day's tasks; their points reach the bar's first step.
        OpenForm<TaskUIForm>(game, "tasks");
        // Kept because only the difference counts: the two tasks together have to bring 40,
        // whatever was there before.
        const int32_t before = AccountInfo::GetItemCount(40);
        game.Press("m_GetAll");
        game.CloseReward();
        Check(AccountInfo::GetItemCount(40) == before + 40, "the tasks of the day bring no points");
        game.Pass(1);
        game.Picture("tasks-taken");
        game.Press("m_AchieveTask");
        game.Pass(1);
        game.Picture("tasks-achievements");
        game.Press("m_Content/m_Get");
        game.CloseReward();
        CloseForm<TaskUIForm>(game);

        OpenForm<ActivityUIForm>(game, "activities-sign");
        game.Press("m_sign/Day1/m_Get");
        game.CloseReward();
        // The data is asked for first, so that an answer which never came can't pass for a day
        // that is taken.
        Check(ActivityUIFormState::mEightSignData && !SignPage::Waits(), "the first day can be taken twice");
        game.Press("OverView");
        game.Press("m_gotoCk");  // what brings summoning slips: the presents of the day among others
        game.Picture("activities-slips");
        game.Press("m_brCkGoto");
        game.Press("daily/m_Get");
        game.CloseReward();
        CloseForm<ActivityUIForm>(game);

        OpenForm<FourteenGoalUIForm>(game, "fourteen-days");
        CloseForm<FourteenGoalUIForm>(game);
        // So many summonings are a task of the pact, and two goals of the month, one behind the other.
        Check(!WindPage::Waits(), "the pact waits for what hasn't been done");
        // Enough for the five rounds of ten below. That nothing waited just before shows that it
        // is the summonings which make the pact wait afterwards.
        game.Command("item 504 50");
        for (int i = 0; i < 5; ++i) {
            Msg::C2SDrawCards ten;
            ten.SetPoolId(3);
            ten.SetDrawNum(10);
            const auto drawing = Ask(ten);
            // One after another: the next ten are asked for only when these are done, and the
            // check after the loop finds all 50 counted.
            game.Until("ten of them", [&] { return drawing.IsDone(); });
        }
        Check(WindPage::Waits(), "the pact doesn't know of the summonings");
        OpenForm<MonthGoalUIForm>(game, "month");
        // The path begins with the form because the screen of the daily tasks has an m_GetAll too.
        game.Press("MonthGoalUIForm(Clone)/m_GetAll");
        game.CloseReward();
        // The second goal shows up only behind the first, yet one press has to take both; if it
        // took just the first, the button would still be there.
        Check(!game.IsActive("MonthGoalUIForm(Clone)/m_GetAll"), "one goal of the month is left");
        CloseForm<MonthGoalUIForm>(game);
    });
    Play([](Playthrough& game) {
        ComeBack(game, 1);
        game.Until("the second day", [] {
            // Null until the answer has come, so it is tested before the day is read. Both the
            // goals and the sign page must have noticed the new day.
            const auto& days = FourteenGoalUIFormState::msFourteenTaskData;
            return days && days->Day() == 2 && SignPage::Waits();
        });
        Check(AccountInfo::GetItemCount(40) == 0, "the points of the first day are still there");
        OpenForm<TaskUIForm>(game);
        // Waits for a task in the list first. A button that can't be pressed would prove nothing
        // while the list is still empty.
        game.See("TaskUIForm(Clone)/m_Content/TaskUIItem(Clone)");
        Check(!game.Node("m_GetAll")->GetComponent<Engine::Button>()->IsInteractable(), "the tasks are still done");
        CloseForm<TaskUIForm>(game);
    });
    Play([](Playthrough& game) {
        ComeBack(game, 13);
        OpenForm<FourteenGoalUIForm>(game);
        // Added this time, on top of the 13 days, while the form is open: day 14 turns into day
        // 15, and the form has to close by itself.
        Server::ClockAhead += Server::ADay;
        game.Until("the end of the first days", [] {
            return FourteenGoalUIFormState::msFourteenTaskData->Day() == 15 && !VKUIManager::Has<FourteenGoalUIForm>();
        });
        OpenForm<ActivityUIForm>(game);
        game.Press("m_sign/Day2/m_Get");  // the second of eight, however long he was away
        game.CloseReward();
        game.Picture("activities-later");
    });
}

// Also those that he has missed: each present brings the ones before it along.
TEST_F(PlaythroughTest, ThePresentThatIsTappedIsTheOneThatComes) {
    Play([](Playthrough& game) {
        // The next round begins where this one ends. Three days after that its fourth day begins,
        // and 3600 seconds more lead an hour into it.
        const uint64_t fourthDay =
            Server::RoundAt(Server::TimeStamp(), Server::EventDays).End + 3 * Server::ADay + 3600;
        // TimeStamp already contains ClockAhead, so the distance is added to it. Both sides become
        // signed before they are subtracted. The player registers only afterwards, so that he
        // knows no other round.
        Server::ClockAhead += static_cast<int64_t>(fourthDay) - static_cast<int64_t>(Server::TimeStamp());
        game.Register();
        OpenForm<NewSoldier_qdUIForm>(game);
        game.Press("Day3/m_Get");
        game.SeeText("RewardUIForm(Clone)/m_Rare/m_Num", "30");  // 5, 10 and 15
        game.Picture("new-soldier-presents");
        game.CloseReward();
        game.See("Day3/m_mask");
        // The press took the days up to the third and no more: the fourth is today and still
        // waits, the fifth is yet to come.
        EXPECT_TRUE(game.IsActive("Day1/m_mask") && game.IsActive("Day4/m_Get"));
        EXPECT_FALSE(game.IsActive("Day5/m_Get"));
    });
}

// Ten summonings a press, looked at for no longer than it takes to pass over them.
static void SummonTen(Playthrough& game) {
    game.Press("PoolUIForm(Clone)/m_tenSummon");
    // Tapping makes sense only once the result is up. The loop then goes on until m_skip shows,
    // however many taps that takes.
    game.See("PoolResultUIForm(Clone)");
    while (!game.IsActive("m_skip")) game.Click("m_skipAnimation"), game.Pass(0.6);
    game.Press("m_skip");
    game.Press("PoolResultUIForm(Clone)/m_shut");
}

// Then his place brings something, and the sprint of those who forge begins.
TEST_F(PlaythroughTest, ASprintIsRunToItsEnd) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        // The sprints of those who summon have the even numbers. Number / 2 * 2 + 2 makes 8 of 6
        // as well as of 7, so the round is always one that hasn't begun yet. It ends at the
        // midnight when the next number begins, for round 8 that of day 9 * EventDays.
        constexpr int32_t Points = 32, RefreshPoints = 31;
        // The next one of those who summon.
        const uint64_t number = Server::RoundAt(Server::TimeStamp(), Server::EventDays).Number / 2 * 2 + 2,
                       end = Server::MidnightBefore((number + 1) * Server::EventDays);
        // Sets the clock to a given time, also when it has been moved before: only what is missing
        // from the present TimeStamp is added.
        const auto goTo = [](uint64_t time) {
            Server::ClockAhead += static_cast<int64_t>(time) - static_cast<int64_t>(Server::TimeStamp());
        };
        goTo(end - 3600);  // so late nobody overtakes him any more
        game.Register();
        game.Command("story 6");
        game.Command("item 504 30");
        VKUIManager::CloseAllUI();
        VKUIManager::Open("MainUIForm", UIScene::OutSide);
        game.Press("MainUIForm(Clone)/m_CardPool");
        for (int i = 0; i < 3; ++i) SummonTen(game);
        // Three times ten slips at 10 points each.
        Check(AccountInfo::GetItemCount(Points) == 300, "30 slips bring 300 points");
        game.Press("PoolUIForm(Clone)/m_return");
        // What was drawn decides whether there is such a screen and how many follow each other, so
        // they are closed until none is left.
        while (game.Has("DeployNewSoldierUIForm(Clone)"))
            game.Click("DeployNewSoldierUIForm(Clone)/m_close"), game.Pass(1);

        game.See("MainUIForm(Clone)/m_actsummon_red");
        game.Press("MainUIForm(Clone)/m_ActSummon");
        game.Press("ActSummonUIForm(Clone)/m_TaskPage");
        game.Pass(1);
        game.Picture("sprint-tasks");
        game.Press("m_RushTaskPanel/m_GetAll");
        game.CloseReward();
        // The 300 from the slips are still there, and the two tasks have added 100.
        Check(AccountInfo::GetItemCount(Points) == 400, "two of the tasks are to summon");
        game.Press("ActSummonUIForm(Clone)/m_GiftPage");
        game.Pass(1);
        game.Picture("sprint-packs");

        // All rewards of the first round lead to the second.
        game.Press("ActSummonUIForm(Clone)/m_SummonPage");
        game.Pass(1);
        game.Picture("sprint-points");
        for (int i = 0; i < 6; ++i) {  // the last one gives the first that waits
            // Looked up anew each time, as taking a reward changes the bar. The last one is
            // invoked six times, and each time another reward is paid out.
            game.Node("m_summon_panel/m_Bar/m_Reward")
                ->GetComponentsInChildren<RewardItem>()
                .back()
                ->RareButton->Invoke();
            game.CloseReward();
            game.Pass(1);
        }
        game.SeeText("m_summon_panel/m_text2", "2/4");
        game.Pass(1);
        game.Picture("sprint-second-round");
        game.Press("ActSummonUIForm(Clone)/m_RankPage");
        // The page opens before the place is known; until then the text is empty.
        game.Until("his place", [&] { return !game.Text("m_RankUIForm/DownDb/m_rank").empty(); });
        game.Pass(1);
        game.Picture("sprint-ranks");
        // Kept as text, because the sprint will be over when the mail is searched for it.
        const std::string place = game.Text("m_RankUIForm/DownDb/m_rank");
        game.Press("ActSummonUIForm(Clone)/m_SummonPage");

        // Five seconds before the end, with the sprint's screen open: the page has to turn to the
        // next sprint by itself. That one begins at 1/4 again, although this one had reached 2/4.
        goTo(end - 5);
        game.SeeText("ActSummonUIForm(Clone)/m_Title", Language("刷新冲刺"));
        game.SeeText("m_summon_panel/m_text2", "1/4");
        game.Pass(1);
        game.Picture("sprint-next");
        // One check for both kinds: neither may old points outlive the sprint, nor may the new one
        // begin with any.
        Check(AccountInfo::GetItemCount(Points) + AccountInfo::GetItemCount(RefreshPoints) == 0, "the points stay");
        game.Press("ActSummonUIForm(Clone)/m_return");
        game.Press("MainUIForm(Clone)/m_Mail");
        // Until repeats this, so a mail that arrives late is found as well. It returns with the
        // right mail still open, and that is the one whose reward is taken below.
        game.Until("a mail about place " + place, [&] {  // among those of the same second
            for (const auto& mail :
                 game.Node("EmailUIForm(Clone)/m_Content")->GetComponentsInChildren<Engine::Button>()) {
                mail->Invoke();
                if (game.Text("EmailUIForm(Clone)/m_mailContent").find(place) != std::string::npos) return true;
            }
            return false;
        });
        game.Pass(1);
        game.Picture("sprint-reward");
        const int32_t diamonds = AccountInfo::GetItemCount(ItemId::Diamonds);
        game.Press("EmailUIForm(Clone)/m_recieve");
        game.CloseReward();
        Check(AccountInfo::GetItemCount(ItemId::Diamonds) > diamonds, "the place brings nothing");
    });
}

// Tables name screens and the buttons to be pressed there. Each of them exists.
TEST_F(PlaythroughTest, TasksAndItemsLeadToWhereTheyCanBeHad) {
    Play([](Playthrough& game) {
        game.Register();
        game.Command("story 6");
        game.Command("city 5");
        // A set, because many rows name the same way and each needs to be walked only once.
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
        for (const auto& item : DataConfig::Get<ItemDataConfig>().values)
            for (const auto& source : ItemDesFromUIItem::SourcesOf(*item))
                if (!source.mSource.empty()) ways.insert(source.mSource);
        for (const std::string& way : ways) {
            // The first part is the name of the form, the others are nodes in it. A way with only
            // one part asks just for the form.
            const std::vector<std::string> parts = DataConfig::StringArray(way);
            // Asked for anew at each use instead of being kept, as the form can go away while the
            // test waits; then this is null.
            const auto form = [&] { return VKUIManager::GetByName(parts[0]); };
            FollowTask(way);
            game.Until(way, [&] { return form() != nullptr; });
            for (size_t i = 1; i < parts.size(); ++i)
                game.Until(way + " with " + parts[i], [&] {
                    // The node alone won't do, there has to be a button to press in it.
                    const auto node = form() ? UIFormBase::FindObject(&form()->Object(), parts[i]) : nullptr;
                    return node && node->GetComponentInChildren<Engine::Button>();
                });
            game.Pass(1);
            // The form may already be gone. If it isn't, its end is awaited, since the next way
            // may name the same form and would otherwise be content with the old one.
            if (form()) form()->Close();
            game.Until("the end of " + way, [&] { return !form(); });
        }
    });
}

// Adds nothing to FormTest but a name of its own for the tests.
class SignTest : public FormTest {};

// A soldier enters first, and then the goods show.
TEST_F(SignTest, WhoeverJoinsOnTheEighthDayIsRevealed) {
    AccountInfo::GetInstance().accountUnlockFunc = {FunctionId::PactOfWind};
    VKUIManager::Open<ActivityUIForm>(UIScene::OutSide);
    Pass(1);
    Msg::S2CGetEightSignInfo days;
    // Seven days are taken and today's isn't, which makes the eighth the one to tap.
    days.SetSignMaxDay(7);
    days.SetIsSign(false);
    Answer(69, days);
    Answer(203, Msg::S2CGetEverydayCouponsInfo());
    Answer(263, Msg::S2CGetActivityWind());
    Pass(1);
    ASSERT_TRUE(Player.Click("m_sign/Day8/m_Get"));
    Msg::S2CEightSignTake taken;
    taken.SetSignMaxDay(8);
    // One soldier and one ordinary item in the same answer, so that both screens have something to
    // show.
    for (const uint32_t id : {20007u, 2u}) {
        const auto& item = taken.Items().emplace_back(std::make_shared<Msg::Item>());
        item->SetId(id);
        item->SetNum(1);
    }
    Answer(71, taken);
    Pass(1);
    // The reward must not show yet: it waits behind the soldier's screen and comes up only after
    // that has been closed.
    EXPECT_FALSE(VKUIManager::GetByName("RewardUIForm"));
    ASSERT_TRUE(VKUIManager::GetByName("PoolResultUIForm"));
    VKUIManager::GetByName("PoolResultUIForm")->Close();
    Pass(1);
    ASSERT_TRUE(VKUIManager::GetByName("RewardUIForm"));
    // There is no ninth day, and no way there.
    VKUIManager::GetByName("RewardUIForm")->Close();
    Pass(1);
    ASSERT_TRUE(Player.Click("OverView"));
    EXPECT_TRUE(Player.IsActive("m_AllPanel/ck"));
    EXPECT_FALSE(Player.IsActive("m_AllPanel/qd"));
}

// Also when he has said "later", and comes back.
TEST_F(SignTest, TheSpringCanBeFilledAgainOnceTheBestOfItIsGone) {
    AccountInfo::GetInstance().accountUnlockFunc = {FunctionId::WaterTreasure};
    // Row 910 is the best. Filling depends on it alone, wishing on whether anything is left: with
    // only 910 drawn both are possible, with all three drawn only filling is.
    struct {
        std::set<uint32_t> Drawn;
        bool CanFill, CanWish;
    } const cases[] = {
        {{}, false, true}, {{900, 909}, false, true}, {{910}, true, true}, {{900, 909, 910}, true, false}};
    for (const auto& [drawn, canFill, canWish] : cases) {
        // Opened anew for each case and closed at the end, so that the buttons follow from this
        // answer and not from the case before.
        VKUIManager::Open<ActivityUIForm>(UIScene::OutSide);
        Pass(1);
        Answer(69, Msg::S2CGetEightSignInfo());
        Answer(203, Msg::S2CGetEverydayCouponsInfo());
        Msg::S2CApplyWaterTreasure spring;
        for (const uint32_t row : {900u, 909u, 910u}) {
            const auto& prize = spring.Items().emplace_back(std::make_shared<Msg::WaterTreasureItemInfo>());
            prize->SetId(row);
            prize->SetConfigId(row);
            prize->SetIsDraw(drawn.contains(row));
            prize->SetItem(std::make_shared<Msg::Item>());
        }
        Answer(197, spring);
        Pass(1);
        ASSERT_TRUE(Player.Click("Water"));
        // The sizes 0, 2, 1 and 3 are all different, so the number tells which case has failed.
        EXPECT_EQ(Player.IsActive("m_AdReward/m_Refresh"), canFill) << drawn.size();
        EXPECT_EQ(Player.IsActive("m_AdReward/m_WishBtn"), canWish) << drawn.size();
        VKUIManager::CloseAllUI();
    }
}

TEST(PointsBarTest, ARewardWaitsFromItsPointsOnUntilItIsTaken) {
    const std::vector<PointsStep> steps{{.Id = 1, .Needs = 10, .IsTaken = true}, {.Id = 2, .Needs = 20}};
    // At 10 the first step is reached but already taken, 19 is one short of the second, 20 is just
    // enough, and with 50 it still waits.
    const std::pair<int32_t, bool> cases[] = {{0, false}, {10, false}, {19, false}, {20, true}, {50, true}};
    for (const auto& [points, waits] : cases) EXPECT_EQ(PointsBar::Waits(points, steps), waits) << points;
}
