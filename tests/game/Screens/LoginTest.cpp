#include "engine/Files/Files.h"
#include "game/Account/State/LoginState.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Hub/MainUIForm.h"
#include "game/Screens/UIRoot.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SLoginGame.h"
#include "game/Tables/Messages/Descriptor.h"
#include "tests/game/Screens/Playthrough.h"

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

        game.Press("m_StartButton");
        game.SeeTip("287");  // the rules come first
        game.Press("m_checkToggle");
        game.Press("m_StartButton");
        game.Press("m_Panel3");
        game.Picture("login-hero");
        game.Press("m_BtChoose");
        game.Picture("login-name");
        game.Press("m_BtName");
        game.See("LobbyBack");
    });
    Play([](Playthrough& game) {
        game.SeeText("m_welcome", "maren");
        game.Pass(1.5);
        game.Picture("login-ready");

        const auto logOut = [&] {
            game.Click("m_UserCenter");
            game.Pass(0.6);
            game.Click("m_LogOut");
        };
        const auto logIn = [&] {
            game.Write("m_Username", "maren");
            game.Write("m_Password", "ferry1");
            game.Press("m_UserLogin");
            game.SeeText("m_welcome", "maren");
        };

        // The line is lost on his way in, and he logs out before it is back.
        Playthrough::LoseReplyTo = Msg::C2SFlush::Descriptor().Id;
        game.Press("m_StartButton");
        logOut();
        game.Pass(0.1);
        Check(!Varnok::NetworkBytesMessageManager::IsAsking(), "the next log-in has to wait for this one");
        game.Pass(12);
        logIn();

        // The answer comes at the moment when he logs out.
        Playthrough::HoldReplies = true;
        game.Press("m_StartButton");
        logOut();
        Playthrough::HoldReplies = false;
        Playthrough::HoldReplies.notify_all();
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        game.Pass(0.5);
        Check(!Varnok::NetworkBytesMessageManager::IsAsking(), "the log-in that he has left goes on");
        logIn();

        Playthrough::HoldReplies = true;
        game.Press("m_StartButton");
        game.Pass(1);
        game.Click("m_StartButton");  // it takes him too long
        Playthrough::HoldReplies = false;
        Playthrough::HoldReplies.notify_all();
        const double begin = Engine::Time::Real();
        game.See("LobbyBack");
        Check(Engine::Time::Real() < begin + 15, "one log-in waits for the other");
        game.Until("the lobby without its loading window", [&] { return !game.IsActive("LoadingWindow"); });
        game.Pass(3);
        game.Picture("login-lobby");
        game.Until("what battles take from their tables", [] {
            return VK_Base::InGamingData::gameEndAfterBossDead > 0 && VK_Base::BattleItemData::itemMoveSpeed > 0;
        });

        game.StopServer();
        game.SeeTip("网络重连中 ...");
        game.See("m_NetWaiting");
        game.Pass(0.5);
        game.Picture("login-reconnect");
        game.StartServer();
        game.SeeTip("网络连接成功");
        game.Until("the end of the waiting", [&] { return !game.IsActive("m_NetWaiting"); });

        // Screens borrow the cards of soldiers.
        VK_UI::UIRoot& root = *VK_UI::VKUIManager::UIRootUI;
        const auto card = root.BorrowSoldierIcon(20001, VK_UI::UIFormBase::FindObject(&root.Object(), "Main"));
        game.Until("a soldier's card", [&] { return card && card->Object().IsActive() && card->SoldierConfig; });

        // The lobby turns the screen black while a form is about to open behind a black one.
        const Engine::Task<> darkening = VK_UI::UIRoot::BlackOcclusion(0.5f, 500);
        game.Pass(0.2);
        VK_UI::UIRoot::ShowBlackMask(true, 0);
        game.Pass(3);
        EXPECT_TRUE(darkening.IsDone()) << "the form never opens";
        EXPECT_TRUE(VK_UI::UIRoot::IsCovered()) << "the lobby shows too early";
        VK_UI::UIRoot::ShowBlackMask(false, 0);

        // Another device has logged in meanwhile. From the log-in on nobody asks for the game's server.
        game.StopServer();
        VK_Base::InGamingData::sID = 0;
        game.StartServer();
        game.SeeTip("Error_1010");
        game.Press("m_ReturnButton");
        game.SeeText("m_welcome", "maren");
        game.StopServer();
        game.Pass(12);
        game.Until("peace", [&] { return !game.IsActive("m_NetWaiting") && !game.Has("m_TipStr"); });
    });
}

// The line is lost when he sends his hero, and again before the answer.
TEST_F(PlaythroughTest, ANewHeroGetsThroughABadLine) {
    Play([](Playthrough& game) {
        game.Register([&] {
            game.StopServer();
            game.Press("m_BtName");
            Playthrough::LoseReplyTo = Msg::C2SFlush::Descriptor().Id;  // what comes first after a reconnect
            game.StartServer();
        });
        EXPECT_EQ(Playthrough::LoseReplyTo, -1);

        // What the server told meanwhile is told again.
        const std::string level = game.Text("m_level");
        game.LoseAnswer();
        game.Command("story 6");
        game.Until("the next level", [&] { return game.Text("m_level") != level; });
    });
}

// What he has asked for ends with his session, also when the game connects again at that moment.
TEST_F(PlaythroughTest, WhoLogsOutWithoutALineMakesRoomForTheNext) {
    Play([](Playthrough& game) {
        game.Register();
        game.ReadNews();
        SecondPlayer("berta");
        game.Press("MainUIForm(Clone)/m_Change");
        game.See("ChangeCharacterUIForm(Clone)/HeroIconUIitem(Clone)");
        game.BreakLine();
        for (const auto& card : game.Node("m_HeroList")->GetComponentsInChildren<VK_UI::HeroIconUIitem>())
            if (VK_UI::MainUIForm::IsUnseen(card->currentId)) card->SelectButton->Invoke();
        Check(Varnok::NetworkBytesMessageManager::IsAsking(), "nobody is new");
        game.Press("ChangeCharacterUIForm(Clone)/m_CloseButton");
        game.SeeTip("网络重连中 ...");
        game.Press("MainUIForm(Clone)/m_Headicon");
        game.Press("m_logout");
        game.MendLine();
        game.Write("m_Username", "berta");
        game.Write("m_Password", "secret");
        game.Press("m_UserLogin");
        game.Press("m_StartButton");
        game.SeeText("MainUIForm(Clone)/m_Username", "berta");
    });
}

// All that he has asked for is answered in the end, also what the game has given up.
TEST_F(PlaythroughTest, WhoLogsInOnAStalledLineGetsIn) {
    Play([](Playthrough& game) { game.Register(); });
    Play([](Playthrough& game) {
        game.StallLine();
        game.See("m_LoginWindow");  // he wasn't logged in by himself
        game.Press("m_UserLogin");
        game.MendLine();
        game.Press("m_StartButton");
        game.ReadNews();

        // Before the line goes on, he chooses another account.
        SecondPlayer("berta");
        game.Press("MainUIForm(Clone)/m_Headicon");
        game.Press("m_logout");
        game.StallLine();
        const auto logIn = [&](const char* name) {
            game.Write("m_Username", name);
            game.Write("m_Password", "secret");
            game.Press("m_UserLogin");
        };
        logIn("maren");
        game.SeeTip("151");
        logIn("berta");
        game.MendLine();
        game.SeeText("m_welcome", "berta");

        // Another device has used the account meanwhile. The game logs in anew.
        VK_UI::NewLoginUIFormState::mLoginResult->SetSid(0);
        game.Press("m_StartButton");
        game.SeeTip("Error_1010");
        game.Press("m_StartButton");
        game.SeeText("MainUIForm(Clone)/m_Username", "berta");
    });
}

TEST_F(PlaythroughTest, NewsCanBeReadWhileTheGameLogsIn) {
    Play([](Playthrough& game) { game.Register(); });
    Play([](Playthrough& game) {
        Engine::Preferences::Current().SetText("NoticeLookData", "");  // he hasn't read them yet
        const std::string news = "NoticeUIForm(Clone)/", text = news + "m_ContentText";
        game.See(text);
        game.SeeText(text, VK_UI::Language("Notice_1"));
        game.SeeText("m_welcome", "maren");
        game.Node(news + "m_List")->Child(1).GetComponentInChildren<Engine::Button>()->Invoke();
        game.SeeText(text, VK_UI::Language("Notice_2"));
        game.Press(news + "m_CloseButton");
        game.Press("m_StartButton");
        game.See("MainUIForm(Clone)");
        EXPECT_EQ(Engine::Preferences::Current().GetText("NoticeLookData"), "1|2");
    });
}

TEST_F(PlaythroughTest, ARefusedPlayerIsToldWhy) {
    Play([](Playthrough& game) {
        const auto enter = [&](const char* name, const char* password, const char* answer) {
            game.Write("m_Username", name);
            game.Write("m_Password", password);
            game.Press("m_UserLogin");
            game.SeeTip(answer);
        };
        enter("mar", "ferry1", "109");
        enter("maren", "ferry1", "Error_1006");  // there is no such account yet

        const auto enroll = [&](const char* password) {
            game.Press("m_gotoRegister");
            game.Write("m_RegisterUsername", "maren");
            game.Write("m_RegisterPassword", password);
            game.Press("m_UserRegister");
        };
        enroll("ferry1");
        game.Press("m_UserCenter");
        game.Picture("login-account");
        game.Press("m_LogOut");
        enroll("ferry2");
        game.SeeTip("Error_1002");

        game.Press("m_gotoLogin");
        enter("maren", "ferry2", "Error_1006");
        game.Write("m_Password", "ferry1");
        game.Press("m_UserLogin");
        game.Press("m_checkToggle");

        // No answer comes, then the server is away, and then it has forgotten everybody.
        Playthrough::LoseReplyTo = Msg::C2SLoginGame::Descriptor().Id;
        game.Press("m_StartButton");
        game.SeeTip("151");
        game.StopServer();
        game.Press("m_StartButton");
        game.SeeTip("Login_NoConnection");
        std::filesystem::remove(Engine::Files::PersistentFolder() / "Accounts.json");
        game.StartServer();
        game.Press("m_StartButton");
        game.SeeTip("Error_1006");
    });
}
