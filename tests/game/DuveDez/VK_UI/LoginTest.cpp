/*
 * Plays the way into the game twice with the same account. The first session registers, chooses a
 * server, a hero and a name, and ends in the lobby. The second types nothing: the welcome has to
 * show the name from the first, so the order of the two matters. It then stops and restarts the
 * server under the running game.
 */
#include "tests/game/DuveDez/VK_UI/Playthrough.h"

TEST_F(PlaythroughTest, ANewPlayerRegistersAndComesBack) {
    Play([](Playthrough& game) {
        game.See("m_LoginWindow");
        game.Pass(1);
        game.Picture("login");
        game.Press("m_gotoRegister");
        game.Write("m_RegisterUsername", "maren");
        game.Write("m_RegisterPassword", "ferry1");
        game.Picture("login-register");
        game.Press("m_UserRegister");

        game.Press("m_changeDistrict");
        game.Press("m_ChooseContent/m_Label");
        game.Picture("login-servers");
        game.Press("m_CorfirmBtn");

        game.Press("m_checkToggle");
        game.Press("m_StartButton");
        game.Press("m_Panel3");
        game.Picture("login-hero");
        game.Press("m_BtChoose");
        game.Picture("login-name");
        game.Press("m_BtName");
        game.See("LobbyBack");
        game.Pass(1);
        game.Picture("login-lobby");
    });
    Play([](Playthrough& game) {
        game.SeeText("m_welcome", "maren");
        game.Pass(1.5);
        game.Picture("login-ready");
        game.Press("m_StartButton");
        game.See("LobbyBack");

        game.StopServer();
        game.SeeText("m_TipStr", "网络重连中");
        game.See("m_NetWaiting");
        game.Picture("login-reconnect");
        game.StartServer();
        game.SeeText("m_TipStr", "网络连接成功");
        // The tip about the connection can show while the waiting screen is still up, so its end
        // is awaited separately.
        game.Until("the end of the waiting", [&] { return !game.IsActive("m_NetWaiting"); });
    });
}
