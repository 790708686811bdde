/*
 * Plays across midnight by moving the server's clock ahead, and checks what becomes of screens
 * that stay open meanwhile. In the first test, direct requests use up a day, several screens are
 * opened without closing any, and one table says what each has to show before and after the jump.
 * The second changes the day, his experience and the season between what he has seen and what he
 * presses. Server::ClockAhead is only ever added to, so later steps build on the time that earlier
 * ones have passed.
 */
#include <ranges>

#include "game/Account/State/PoolState.h"
#include "game/Screens/Pass/PassProgress.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Tables/Config/Economy/PassConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Messages/C2SBossBattleStart.h"
#include "game/Tables/Messages/C2SBuildFastTake.h"
#include "game/Tables/Messages/C2SLookAdBefore.h"
#include "game/Tables/Messages/C2SRecharge.h"
#include "game/Tables/Messages/C2STakeOrBuyCoupon.h"
#include "server/Clock.h"
#include "tests/game/Screens/Playthrough.h"

using namespace VK_UI;

namespace {

// Goes past the screens and plays on until the answer is there, so the next request meets a server
// that has dealt with this one. What the answer says isn't looked at; a refusal would show only in
// the screens' texts.
template <class Request>
void Do(Playthrough& game, Request request = {}) {
    const auto reply = Msg::Ask(request);
    game.Until("an answer", [&] { return reply.IsDone(); });
}

// What a day allows is used up.
void UseTheDay(Playthrough& game) {
    // The counts fit the table in the test below: three starts leave m_LastNum at 0 where the new
    // day shows 3, and two fast takes leave m_RemainTime at 0 where it shows 2.
    for (int i = 0; i < 3; ++i) Do<Msg::C2SBossBattleStart>(game);
    for (int i = 0; i < 2; ++i) Do<Msg::C2SBuildFastTake>(game);
    Msg::C2STakeOrBuyCoupon ticket;
    ticket.SetLogicType(1);
    Do(game, ticket);
    Msg::C2SRecharge pack;
    pack.SetConfigId(22);
    Do(game, pack);
    Msg::C2SLookAdBefore advert;
    advert.SetAdvertisementConfigId(19);  // the city's
    Do(game, advert);
}

// The text shows on a node of a screen, or anywhere below it.
using Says = std::pair<std::string, std::string>;
// A part of a text is enough, so the piece has to tell the two days apart: "10/350" isn't found in
// "40/350", but "0/350" would fit both.
void SeeBelow(Playthrough& game, const std::string& form, const Says& says) {
    const std::string path = form + "(Clone)/" + says.first;
    game.See(path);
    game.Until(path + ": " + says.second, [&] {
        // The node is looked up again at each try, so a screen may rebuild its nodes while this
        // waits.
        return std::ranges::any_of(game.Node(path)->GetComponentsInChildren<Engine::Text>(), [&](const auto& text) {
            return text->GetText().find(says.second) != std::string::npos;
        });
    });
}

}  // namespace

TEST_F(PlaythroughTest, ScreensThatAreOpenAtMidnightShowTheNewDay) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        for (const char* command : {"story 9", "city 5"}) game.Command(command);
        game.ReadNews();

        // The machine has slept for half an hour.
        Server::ClockAhead += 1800;
        // 1800 seconds are 00:30, and this piece fits up to 00:39, so the time that the test
        // itself takes does no harm.
        game.SeeText("m_Citytime", "00:3");

        // Before any screen opens, so that each first shows the day as used up.
        UseTheDay(game);
        // A screen, what is pressed there, and what a node says on the first day and on the next.
        const struct {
            std::string Form;
            std::vector<std::string> Presses;
            Says Before, After;
        } screens[] = {
            {"BossChallengeUIForm", {}, {"m_LastNum", "0"}, {"m_LastNum", "3"}},
            {"PassUIForm", {"m_open"}, {"m_LimitText", "40/350"}, {"m_LimitText", "10/350"}},
            {"CityUIform", {"m_LjgfPanel", "m_CollectQk"}, {"m_RemainTime", "0"}, {"m_RemainTime", "2"}},
            {"ShopUIForm",
             {"button3"},
             {"m_GiftPanel", Language("122") + "(1/1)"},
             {"m_GiftPanel", Language("122") + "(0/1)"}},
            {"ArenaMainUIForm",
             {"m_takejuan"},
             {"ArenaTicketUIItem(Clone)/m_ReceivedItem", ""},
             {"ArenaTicketUIItem(Clone)/m_takeItem", ""}},
        };
        // None is closed here. The later look has to meet the same open screens, or it would only
        // prove that a newly opened one is right.
        for (const auto& screen : screens) {
            VKUIManager::Open(screen.Form, UIScene::OutSide);
            for (const std::string& button : screen.Presses) game.Press(screen.Form + "(Clone)/" + button);
            SeeBelow(game, screen.Form, screen.Before);
            game.Picture("midnight-" + screen.Form);
        }
        EXPECT_FALSE(game.IsActive("CityUIform(Clone)/m_CollectAd"));
        // This one button is kept over midnight: the very object that can't be pressed now has to
        // become pressable.
        const auto fast = game.Node("m_CollectFastButton")->GetComponent<Engine::Button>();
        EXPECT_FALSE(fast->IsInteractable());
        Server::ClockAhead += Server::ADay;
        game.See("CityUIform(Clone)/m_CollectAd");
        for (const auto& screen : screens) SeeBelow(game, screen.Form, screen.After);
        // Needs no waiting, as the loop has already seen the city's new m_RemainTime.
        EXPECT_TRUE(fast->IsInteractable());
        // The last one opened goes first, so each is pictured before the one opened ahead of it.
        for (const auto& screen : screens | std::views::reverse) {
            game.Pass(1);
            game.Picture("midnight-after-" + screen.Form);
            VKUIManager::GetByName(screen.Form)->Close();
        }
        game.Pass(1);
        game.Picture("midnight-after-hub");
    });
}

TEST_F(PlaythroughTest, WhatHeHasChosenIsWhatHePaysForAfterMidnight) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        for (const char* command : {"story 9", "city 5", "item 2 5000"}) game.Command(command);
        game.ReadNews();
        game.Press("MainUIForm(Clone)/m_CardPool");
        game.Press("Pool2/m_Button");
        Server::ClockAhead += Server::ADay;
        // Time for the screen to notice the new day, then for answers, then for showing them. Only
        // after that does the id prove that the choice has outlived the change.
        game.Pass(2);
        game.AwaitAnswers();
        game.Pass(1);
        EXPECT_EQ(PoolUIFormState::mNowChoosedPoolID, 2);
        VKUIManager::GetByName("PoolUIForm")->Close();

        // He sees what one level costs, and loses the others meanwhile.
        const int32_t levels = 5 * Pass::Now().PerLevel;
        // Experience for five levels is given, and taken back once the price is on the screen. If
        // a level took 100, that would be 500 each way.
        game.Command(Engine::Format("item {0} {1}", ItemId::PassExperience, levels));
        game.Press("m_Pass");
        game.Press("m_open");
        game.Press("m_buylv");
        // Both are read while he still has the experience, so the check compares with the price he
        // was shown and not with a later one.
        const int32_t diamonds = VKTools::GetDiamondNum(), price = std::stoi(game.Text("m_coinSpeed"));
        game.Command(Engine::Format("item {0} -{1}", ItemId::PassExperience, levels));
        game.Press("m_ConfirmButton");
        game.Until("the end of the window", [&] { return !game.IsActive("m_BuyPanel"); });
        EXPECT_EQ(VKTools::GetDiamondNum(), diamonds - price);

        // The next season has other prices.
        game.Press("m_buylv");
        // One reading serves both the lookup and the subtraction. If the season ended at 1000 and
        // it were 900 now, the clock would go 105 ahead, five seconds past the end.
        const uint64_t now = Server::TimeStamp();
        Server::ClockAhead += static_cast<int64_t>(PassSeasonConfig::At(now)->TimesAt(now).second - now) + 5;
        // Waiting for this panel first shows that the screen has taken in the new season, so the
        // next check doesn't come too early.
        game.See("m_StartPanel");
        EXPECT_FALSE(game.IsActive("m_BuyPanel"));
    });
}
