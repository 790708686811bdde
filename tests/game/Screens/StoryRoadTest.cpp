#include "engine/UI/Curtain.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Messages/AdoptBarrierNum.h"
#include "game/Tables/Messages/ID.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "tests/game/Screens/BattleSteps.h"
#include "tests/game/Screens/FormFixture.h"

using VK_Base::Data::AccountInfo;

// As the boss falls, before the level tells its last story.
static void WinAndClose(Playthrough& game, int32_t level, bool hasLine) {
    game.Press("m_Zx");
    Fight(game, level);
    if (!hasLine) game.BreakLine();
    FellTheLastBoss(game, level);
    game.Until("the victory", [] { return VK_Base::InGamingData::IsDecided(); });
    game.AwaitAnswers();
    game.Pass(0.2);
    Check(!game.Has("BattleResultUIForm(Clone)"), "he sees the result before");
    std::this_thread::sleep_for(std::chrono::seconds(1));  // the server writes a few times a second what has changed
    std::_Exit(0);
}

// Whoever taps on through the last words of a story has still seen what he has won, and then one piece of news at a
// time.
TEST_F(PlaythroughTest, HastyPlayersSeeTheirSpoils) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        Playthrough::WithStories = true;
        const std::string result = "BattleResultUIForm(Clone)", choice = "m_option/option1";
        const auto tap = [&] {
            game.IsActive(choice) ? void(game.Click(choice)) : game.Driver::Click(game.PointOf("UIRoot"));
        };
        game.Command("city 3");
        game.ReadNews();
        game.Press("m_Zx");
        for (const int32_t level : {1, 2, 3, 4}) {
            const std::string name = std::to_string(level);
            game.Press("Level" + name + "/m_levelicon");
            game.Press("m_ready");
            game.Until("the battle", [&] {
                if (game.Has("StoryUIForm(Clone)")) game.Pass(0.1), tap();
                return VK_Base::InGamingData::msBattleState == EBattleState::eStarted;
            });
            if (level > 1) game.Press(PlainLuck(game));
            FellTheLastBoss(game, level);
            std::map<std::string, double> seen;  // how long each stood there
            double last = Engine::Time::Real();
            game.Until("the way home", [&] {
                game.Pass(0.1);
                const double now = Engine::Time::Real(), passed = now - last;
                std::vector<std::string> open;
                for (const char* one : {"EquipRewardUIForm(Clone)", "CollectRewardUpUIItem(Clone)"})
                    if (game.Has(one) && !Engine::Curtain::IsDown(*game.Node(one))) open.push_back(one);
                EXPECT_LE(open.size(), 1u);
                if (open.empty() && game.IsActive(result + "/m_Reward/m_Rare")) open.push_back(result);
                if (!open.empty()) {
                    double& time = seen[open.front()];
                    if (time < 0.5 && time + passed >= 0.5 && open.front() == result) game.Picture("spoils-" + name);
                    time += passed;
                }
                tap();
                game.Frame(0.01);
                last = Engine::Time::Real();
                if (!open.empty()) seen[open.front()] += last - now;  // until the tap that may have closed it
                return open.empty() && game.Has("MainLevelUIForm(Clone)");
            });
            EXPECT_GE(seen[result], 0.8) << "level " << level;
            for (const auto& [window, time] : seen) EXPECT_GE(time, 0.5) << window << " after level " << level;
            EXPECT_TRUE(level < 4 || seen.size() == 3) << "after the fourth level";
            game.ReadNews();
        }
    });
}

TEST_F(PlaythroughTest, WhoeverClosesTheGameAfterTheLastBlowHasWon) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        WinAndClose(game, 1, true);
    });
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.ReadNews();
        constexpr int32_t Prize = 20003;  // a soldier, for the first victory
        Check(AccountInfo::GetInstance().accountCurrentMapId == 2, "the victory doesn't count");
        Check(FindId(AccountInfo::GetInstance().accountSoldierInfos, Prize), "it has brought nothing");
        Check(VK_Base::RookieGuideData::TurnToCityUIFormGuide, "nobody explains what it has opened");
        WinAndClose(game, 2, false);
    });
    // The line breaks before the log-in has told all of it.
    Play([](Playthrough& game) {
        Playthrough::LoseReplyTo = static_cast<int>(Msg::ID::Msg_C2SBarrierBattleEnd);
        game.Press("m_StartButton");
        game.Until("the loss", [] { return Playthrough::LoseReplyTo == -1; });
        game.BreakLine();
        game.SeeTip("网络重连中 ...");
        game.MendLine();
        game.ReadNews();
        Check(AccountInfo::GetInstance().accountCurrentMapId == 3, "the victory without a line doesn't count");
        Check(!AccountInfo::GetInstance().mFates.empty(), "the card that he has taken there is forgotten");
    });
}

// The server hears of it once it is there again, before the hub asks what is open.
TEST_F(PlaythroughTest, AVictoryWithoutALineOpensWhatItShould) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        game.Press("m_Zx");
        Fight(game);
        game.BreakLine();
        FellTheLastBoss(game, 1);
        game.Press("BattleResultUIForm(Clone)/m_InfoMask");
        game.Press("MainLevelUIForm(Clone)/m_return");
        game.See("MainUIForm(Clone)/m_CardPool/m_CardPoolLock");
        game.Pass(10);
        Check(!game.IsActive("UIRoot/m_NetConnectError"), "the hub is there without a line, too");
        game.MendLine();
        game.Press("LockUIForm(Clone)/m_close");
        game.Press("MainUIForm(Clone)/m_CardPool");
        game.See("PoolUIForm(Clone)");
    });
}

// From the map into a level, home with what it brings, and on to the next; the city has to grow for the third.
TEST_F(PlaythroughTest, VictoriesAndTheCityOpenTheRoad) {
    Play([](Playthrough& game) {
        game.Register();
        game.Press("m_Zx");
        game.See("Level1/m_Next");
        game.Pass(1);
        game.Picture("story-map");
        game.Press("Level1/m_levelicon");
        game.See("m_ready");
        game.Pass(1);
        game.Picture("story-level");
        game.Press("m_Leave");

        for (const int32_t level : {1, 2}) {
            Fight(game, level);
            FellTheLastBoss(game, level);
            // The news waits while he looks at a prize.
            game.Press("BattleResultUIForm(Clone)/m_Reward/m_Rare");
            game.See("ItemDesUIItem(Clone)/m_db");
            game.Pass(2.5);
            Check(!game.Has("CollectRewardUpUIItem(Clone)"), "news lies over the description of a prize");
            game.Driver::Click(Engine::Vector2(20, 20));  // beside it
            game.See("CollectRewardUpUIItem(Clone)");
            game.LeaveResult();
            game.ReadNews();
            game.See("Level" + std::to_string(level) + "/CustomsClearance");
            game.See("Level" + std::to_string(level + 1) + "/m_Next");
        }
        Check(AccountInfo::GetItemCount(ItemId::Timber) >= 30, "victories bring no timber");
        game.See("Level3/m_LockPanel/m_Button");
        game.Pass(1);
        game.Picture("story-city-needed");

        game.Press("Level3/m_LockPanel/m_Button");
        game.Press("m_MainCity");
        game.See("m_Lvup");
        game.Pass(1);
        game.Picture("city-level");
        game.Press("m_Lvup");
        game.See("LvupNormalUIItem(Clone)/m_textPanel");
        game.Picture("city-risen");
        game.Press("LvupNormalUIItem(Clone)/m_db");
        game.Press("LockUIForm(Clone)/m_close");
        Check(AccountInfo::GetInstance().accountRoleInfo->mainCityLevel == 2, "the city hasn't grown");
        game.Press("m_CloseLvUp");
        game.Pass(1);
        game.Picture("city");
        game.Press("m_CollectAd");  // his first cards stand in for adverts
        game.Press("m_CollectADButton");
        game.Press("RewardUIForm(Clone)/Title");
        // The map below the city knows that already: a way there brings it forward as it is.
        game.Until("an open third level",
                   [&] { return game.Has("Level3/m_Closed") && !game.IsActive("Level3/m_Closed"); });
        game.Press("CityUIform(Clone)/m_return");
        game.Pass(3);
        if (game.IsActive("m_Skip")) game.Press("m_Skip");  // the hub shows the way to the shop
        if (!game.Has("MainLevelUIForm(Clone)")) game.Press("m_Zx");

        // A chest waits along the way, and a level that was won can be swept.
        game.Press("m_Box/m_Rare");
        game.Press("RewardUIForm(Clone)/Title");
        game.Press("Level1/m_levelicon");
        game.Press("m_Sweep");
        game.Press("m_Button_1");
        game.See("m_sweeplist/m_reward/m_Rare");
        game.Pass(1);
        game.Picture("story-sweep");
        game.Press("LevelSweepUIForm(Clone)/m_close");
        game.Press("m_Leave");
        game.Press("MainLevelUIForm(Clone)/m_return");
        game.Until("the hub", [&] { return !game.Has("MainLevelUIForm(Clone)"); });

        // The day's first task is done.
        game.Pass(1);
        if (game.IsActive("m_Skip")) game.Press("m_Skip");  // the way is known
        game.Pass(1);
        game.Picture("hub-task");
        game.Press("TaskLine/m_lq");
        game.Press("RewardUIForm(Clone)/Title");
    });
}

// Until then it is the next one, as it is afterwards.
TEST_F(FormTest, TheStoryIsOverWhenItsLastLevelIsWon) {
    VKUIManager::Open("MainLevelUIForm", UIScene::OutSide);
    Pass(1);
    uint32_t last = 1;
    while (DataConfig::Get<MapDataConfig>().Find(static_cast<int32_t>(last) + 1, false)) ++last;
    for (const uint32_t victories : {0, 1}) {
        Msg::S2CGetBarrierInfo road;
        road.SetMaxAdoptBarrierId(victories ? last : last - 1);
        const auto& record = road.AdoptNums().emplace_back(std::make_shared<Msg::AdoptBarrierNum>());
        record->SetConfigId(last);
        record->SetAdoptNum(victories);
        AccountInfo::GetInstance().InitMapInfo(road);
        AI::TriggerBus::PostTrigger(VK_UI::LevelsChanged);
        Pass(1);
        EXPECT_EQ(Player.IsActive("m_AllCompleteText"), victories > 0);
        EXPECT_EQ(Player.IsActive("Level" + std::to_string(last) + "/CustomsClearance"), victories > 0);
    }
}
