#include "game/Screens/Tools/MessageTools.h"
#include "game/Tables/Messages/C2SBossBattleStart.h"
#include "game/Tables/Messages/C2SBuildFastTake.h"
#include "game/Tables/Messages/C2SRecharge.h"
#include "game/Tables/Messages/C2STakeOrBuyCoupon.h"
#include "server/Clock.h"
#include "tests/game/Screens/Playthrough.h"

using namespace VK_UI;

namespace {

template <class Request>
void Do(Playthrough& game, Request request = {}) {
    const auto reply = Msg::Ask(request);
    game.Until("an answer", [&] { return reply.IsDone(); });
}

// What a day allows is used up.
void UseTheDay(Playthrough& game) {
    for (int i = 0; i < 3; ++i) Do<Msg::C2SBossBattleStart>(game);
    for (int i = 0; i < 2; ++i) Do<Msg::C2SBuildFastTake>(game);
    Msg::C2STakeOrBuyCoupon ticket;
    ticket.SetLogicType(1);
    Do(game, ticket);
    Msg::C2SRecharge pack;
    pack.SetConfigId(22);
    Do(game, pack);
}

}  // namespace

TEST_F(PlaythroughTest, ScreensThatAreOpenAtMidnightShowTheNewDay) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        // A screen, what is pressed there, and what a node says on the first day and on the next.
        const struct {
            std::string Form;
            std::vector<std::string> Presses;
            std::string Node, Before, After;
        } screens[] = {
            {"BossChallengeUIForm", {}, "m_LastNum", "0", "3"},
            {"PassUIForm", {"m_open"}, "m_LimitText", "10/", "10/"},
            {"CityUIform", {"m_CollectQk"}, "m_RemainTime", "0", "2"},
            {"ShopUIForm", {"button3"}, "ShopGiftUIItem(Clone)/m_limittext", "1/1", "0/1"},
            {"ArenaMainUIForm", {"m_takejuan"}, "ArenaTicketUIItem(Clone)/m_ReceivedItem", "", ""},
        };
        game.Register();
        for (const char* command : {"story 9", "city 5"}) game.Command(command);
        game.ReadNews();
        UseTheDay(game);
        for (const auto& screen : screens) {
            VKUIManager::Open(screen.Form, UIScene::OutSide);
            for (const std::string& button : screen.Presses) game.Press(screen.Form + "(Clone)/" + button);
            game.SeeText(screen.Form + "(Clone)/" + screen.Node, screen.Before);
            game.Picture("midnight-before-" + screen.Form);
        }
        Server::ClockAhead += Server::ADay;
        for (const auto& screen : screens) game.SeeText(screen.Form + "(Clone)/" + screen.Node, screen.After);
    });
}
