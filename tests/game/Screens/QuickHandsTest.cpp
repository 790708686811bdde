/*
 * Taps faster than the screens can fade, and checks that no tap is lost, counted twice or given to
 * the wrong screen. The tests prepare an account by commands, then open screens either by tapping
 * in the hub or directly through the UI manager. They move time on in small frames between taps,
 * and wait only where a player would wait too. The later tests cover the same haste with pages
 * that are opened for the player and with rankings whose answers are still on their way.
 */
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/RowValue.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SGetRank.h"
#include "tests/game/Screens/Playthrough.h"

using namespace VK_UI;

namespace {

// The next one comes 0.3 seconds later.
void Tap(Playthrough& game, const std::string& path) {
    game.Click(path);
    for (int frame = 0; frame < 3; ++frame) game.Frame(0.1);
}

// The button in the hub, the screen it opens and the button that closes this screen, the last one
// without the screen's name in front.
struct Visit {
    const char *Way, *Screen, *Back;
};

// How to get to a counter, the button to tap, the text to read and what it has to say. Way is a
// plain function pointer, so the lambdas given for it can't capture anything.
struct Steps {
    void (*Way)(Playthrough& game);
    const char *Button, *Shown, *After;  // four taps
};

}  // namespace

// What he opens again may still fade.
TEST_F(PlaythroughTest, WhoeverOpensAndClosesScreensQuicklyLosesNoTap) {
    Play([](Playthrough& game) {
        game.Register();
        for (const char* given : {"story 11", "city 6"}) game.Command(given);
        game.ReadNews();
        const Visit visits[] = {
            {"m_CardPool", "PoolUIForm", "m_return"}, {"m_Team", "TeamLobbyUIForm", "m_closeLobby"},
            {"m_Bag", "StorageUIForm", "m_return"},   {"m_Temple", "TempleUIForm", "m_return"},
            {"m_Task", "TaskUIForm", "m_return"},     {"m_Lineup", "LineUpNewUIForm", "m_return"},
        };
        // Each screen is visited three times: twice with one tap and an immediate return, then
        // with two taps. The repeated visits open a screen that has only just been closed.
        for (const auto& [way, screen, back] : visits)
            for (const int taps : {1, 1, 2}) {
                const std::string button = screen + std::string("(Clone)/") + back;
                for (int tap = 0; tap < taps; ++tap) Tap(game, std::string("MainUIForm(Clone)/") + way);
                // The button may exist before it can be pressed, so both are awaited.
                game.Until(button, [&] { return game.Has(button) && game.IsFree(button); });
                // After a double tap a second passes, in which the second tap would show its
                // effect if it had reached the new screen and closed it.
                game.Pass(taps > 1 ? 1 : 0);
                Check(game.IsFree(button), button + " has gone by itself");
                Tap(game, button);
                // Tap lets 0.3 seconds go by, and by then the button must no longer take a press,
                // even if the screen is still fading.
                Check(!game.IsFree(button), button + " is still there");
            }

        // The next screen doesn't take itself for a part of the one that fades.
        const auto locks = [&] {
            game.See("HeroUIform(Clone)");
            game.Pass(1);
            int count = 0;
            for (const auto& hero : game.Node("HeroUIform(Clone)")->GetComponentsInChildren<HeroIconUIitem>())
                count += hero->Object().FindAnywhere("m_Lock")->IsActive();
            game.Press("HeroUIform(Clone)/m_return");
            return count;
        };
        game.Press("MainUIForm(Clone)/m_Yx");
        // The number to compare with, taken while no other screen is fading.
        const int all = locks();
        game.Press("MainUIForm(Clone)/m_CardPool");
        game.See("PoolUIForm(Clone)/m_return");
        game.Pass(1);
        Tap(game, "PoolUIForm(Clone)/m_return");
        game.Click("MainUIForm(Clone)/m_Yx");
        EXPECT_EQ(locks(), all);

        // Nor does the button rest any more that has opened the window.
        VKUIManager::Open("ShopUIForm", UIScene::OutSide);
        game.Press("button2");
        // The second round presses the same button 0.3 seconds after its window was closed, when a
        // button still at rest would ignore it.
        for (int purchase = 0; purchase < 2; ++purchase) {
            Tap(game, "m_DiamondContent/m_Db");
            game.See("GiftDiscountUIForm(Clone)/m_guan_bi");
            game.Pass(1);
            Tap(game, "GiftDiscountUIForm(Clone)/m_guan_bi");
        }
    });
}

// Four taps have to make four steps. The texts expected are those after exactly four, so a
// swallowed tap shows as well as one that counts double.
TEST_F(PlaythroughTest, EachOfSomeQuickTapsGoesOnByOne) {
    Play([](Playthrough& game) {
        game.Register();
        for (const char* given : {"story 11", "city 6"}) game.Command(given);
        game.ReadNews();
        const Steps steps[] = {
            {[](Playthrough& to) {
                 VKUIManager::Open("PassUIForm", UIScene::OutSide);
                 for (const char* press : {"m_open", "m_buylv"}) to.Press(press);
             },
             "m_BuyPanel/m_Plus", "m_BuyPanel/m_countmoney", "5"},
            {[](Playthrough& to) {
                 VKUIManager::Open("SoldierUIform", UIScene::OutSide);
                 to.Press("m_openStarUp");
             },
             "SoldierUIform(Clone)/m_NextPage", "SoldierUIform(Clone)/m_CurrentPage", "5/5"},
            {[](Playthrough&) {
                 VKUIManager::Open("ItemDesUIItem", UIScene::UIItem, Boxed(ItemConfig::Get(ItemId::Diamonds)));
             },
             "ItemDesUIItem(Clone)/m_jian", "ItemDesUIItem(Clone)/m_zuanNum", "9960"},
        };
        for (const auto& [way, button, shown, after] : steps) {
            way(game);
            game.See(button);
            game.Pass(1);
            // A frame of 0.05 seconds after each click puts all four taps within 0.2 seconds, much
            // closer together than Tap does.
            for (int tap = 0; tap < 4; ++tap) game.Click(button), game.Frame(0.05);
            Check(game.Text(shown) == after, std::string(button) + " leads to " + game.Text(shown));
            // The next entry has to start without this screen in its way.
            VKUIManager::CloseAllUI();
            game.Pass(1);
        }
    });
}

TEST_F(PlaythroughTest, WhoeverIsLedToAPageGetsItUnlessHeChoosesAnother) {
    Play([](Playthrough& game) {
        game.Register();
        for (const char* given : {"story 11", "city 6"}) game.Command(given);
        game.ReadNews();
        VKUIManager::Open("ActivityUIForm", UIScene::OutSide, true);  // the greeting, which has no other pages
        game.See("ActivityUIForm(Clone)/m_return");
        // The form is already open as the greeting, and still has to end up on the page asked for.
        VKTools::OpenUIAndClickButton("ActivityUIForm", "Water", 300);
        game.See("ActivityUIForm(Clone)/m_AdReward");
        VKUIManager::CloseAllUI();

        // The shop tells where its own goods are also sold, and fills its list anew on the way.
        VKUIManager::Open("ShopUIForm", UIScene::OutSide);
        for (const char* tab : {"button5", "m_Normal"}) game.Press(std::string("ShopUIForm(Clone)/") + tab);
        for (const auto& good : VKUIManager::GetByName("ShopUIForm")->Object().GetComponentsInChildren<RewardItem>())
            if (good->currentId == ItemId::RedCrystal) good->RareButton->Object().SetName("Crystal");
        game.Press("Crystal");
        game.See("ItemDesUIItem(Clone)");
        // The page is named first and then something on it, which has to be found although the
        // list is filled anew.
        VKTools::OpenUIAndClickButton("ShopUIForm", "button5", 500, "m_BaoZhu");
        game.See("ShopUIForm(Clone)/m_ChooseBaoZhu");
        VKUIManager::CloseAllUI();

        // Here the player is quicker: he presses another page as soon as it is free. Two seconds
        // later his own choice has to be showing, not the page he was being led to.
        VKTools::OpenUIAndClickButton("ShopUIForm", "button5", 500, "m_BattlePass");
        const std::string other = "ShopUIForm(Clone)/button2";
        game.Until("the shop's pages", [&] { return game.Has(other) && game.IsFree(other); });
        game.Click(other);
        game.Pass(2);
        EXPECT_TRUE(game.IsActive("m_DiamondContent/m_Db"));
    });
}

TEST_F(PlaythroughTest, WhoeverLooksThroughTheRankingsWaitsForTheLastOneOnly) {
    Play([](Playthrough& game) {
        game.Register();
        for (const char* given : {"story 11", "city 6"}) game.Command(given);
        game.ReadNews();
        VKTools::OpenUIAndClickButton("RankUIForm", "m_MainLine", 200);
        game.Until("the story's ranking", [&] { return game.Has("m_Heading") && !game.Text("m_Heading").empty(); });
        // Nothing may be outstanding before the taps, or an older answer could change the heading.
        game.AwaitAnswers();
        const std::string heading = game.Text("m_Heading");
        // These taps happen while the answers are held back. The heading stays as it was, and
        // ranking 4, which he only passed over, must not be asked for. Once the answers are in,
        // the heading has to be a different one.
        game.BeforeTheAnswer([&] {
            for (const char* tab : {"m_Get", "m_Ranked", "m_Trial"}) Tap(game, std::string("LeftPanel/") + tab);
            Msg::C2SGetRank passed;
            passed.SetRankType(4);
            EXPECT_EQ(game.Text("m_Heading"), heading) << "over what still shows";
            EXPECT_FALSE(Varnok::NetworkBytesMessageManager::IsAsked(passed));
        });
        EXPECT_NE(game.Text("m_Heading"), heading);
    });
}
