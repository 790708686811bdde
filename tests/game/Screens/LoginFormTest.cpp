/*
 * Checks the log-in form with the test in the server's role: Open shows the form and answers its
 * first request, then Answer delivers the replies that a test wants, and Pass lets time go on.
 * Tests that begin with a known player store the last account before Open and answer its log-in
 * afterwards. The rules behind the form, for names, identity numbers and hours of play, are
 * checked directly. Accounts and preferences live in a folder that belongs to the single test, so
 * what one test saves doesn't reach the next.
 */
#include "engine/Files/Folders.h"
#include "engine/Files/Preferences.h"
#include "engine/Files/ProtectedStorage.h"
#include "engine/Net/LoopbackServer.h"
#include "engine/Platform/Services.h"
#include "engine/UI/Dropdown.h"
#include "engine/UI/TextInput.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Common/TipsFrame.h"
#include "game/Screens/Login/LoginSettings.h"
#include "game/Screens/Login/NewLoginUIForm.h"
#include "game/Screens/Login/PlayTime.h"
#include "game/Screens/Login/ShiMingRenZeng.h"
#include "game/Tables/Messages/ClientSaveInfo.h"
#include "game/Tables/Messages/Descriptor.h"
#include "game/Tables/Messages/IdentityInfo.h"
#include "game/Tables/Messages/NoticeInfo.h"
#include "game/Tables/Messages/RoleServer.h"
#include "game/Tables/Messages/S2CGetAllServers.h"
#include "game/Tables/Messages/S2CGetClientSaveInfo.h"
#include "game/Tables/Messages/S2COpenGame.h"
#include "game/Tables/Messages/S2CRegister.h"
#include "game/Tables/Messages/S2CTapTapLogin.h"
#include "game/Tables/Messages/ServerInfoProto.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/engine/Net/Frames.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using testing::ElementsAre;

namespace {

// The birthday stands in digits 7 to 14, here 19900101, so its owner is of age in the tests that
// use it.
constexpr const char* Adult = "123456199001011234";

// The log-in form on a device of its own. The test answers in place of the server.
class LoginFormTest : public FormTest {
protected:
    // The folder exists by now, since members are built before the body of the constructor runs.
    LoginFormTest() { Engine::Files::SetPersistentFolder(m_device.Path); }
    // The folder itself is deleted after this body, so the forms are closed and the path is given
    // back while it still exists.
    ~LoginFormTest() override {
        Engine::Services::Reset();
        VKUIManager::CloseAllUI();
        Engine::Files::SetPersistentFolder("");
    }

    void Open(const Msg::S2COpenGame& news = {}) {
        FormTest::Open<NewLoginUIForm>(UIScene::Login);
        Answer(359, news);
    }
    // Of an account that has a role on server 2, and last played on the given one.
    static std::shared_ptr<Msg::S2CLogin> Login(const std::string& identity, uint32_t lastServer = 1) {
        auto login = std::make_shared<Msg::S2CLogin>();
        login->SetUserName("maren");
        // With lastServer 0 this is a server entry with the id 0, not a missing one; a test that
        // needs none at all sets null itself.
        login->SetLastServerId(Server(lastServer));
        auto role = std::make_shared<Msg::RoleServer>();
        role->SetServerId(2);
        role->SetRoleId(77);
        login->RoleList().push_back(role);
        // Without an identity the message has no Info at all, instead of one with an empty number.
        if (identity.empty()) return login;
        login->SetInfo(std::make_shared<Msg::IdentityInfo>());
        login->Info()->SetNumber(identity);
        return login;
    }
    // State "3" makes a server full, as the test of the server list shows. Ids 1 to 3 are
    // recommended.
    static std::shared_ptr<Msg::ServerInfoProto> Server(uint32_t id, const char* state = "1") {
        auto server = std::make_shared<Msg::ServerInfoProto>();
        server->SetServerId(id);
        server->SetShowServerId(id);
        server->SetServerName("S" + std::to_string(id));
        server->SetState(state);
        server->SetRecommend(id <= 3);
        return server;
    }
    // Gives an empty text while no tip is on the screen, so it can be polled before one appears.
    std::string Tip() { return Player.Has("m_TipStr") ? Player.Text("m_TipStr") : ""; }
    // For answers from other threads.
    template <class F>
    void Until(F&& condition) {
        // Another thread answers in real time, so no fixed Pass would surely be long enough. Each
        // try moves the form on by 0.02 seconds and then looks again.
        EXPECT_TRUE(FramesUntil([&] {
            Pass(0.02);
            return condition();
        }));
    }
    // Leaves 0.6 seconds for the form to react. Tests that have to look sooner, or expect the
    // click to fail, use Player.Click.
    void Press(const char* path) {
        EXPECT_TRUE(Player.Click(path)) << path;
        Pass(0.6);
    }

private:
    TestFolder m_device;
};

}  // namespace

TEST(Login, NamesAndPasswordsHave5To20LettersOrDigits) {
    // The order of the checks shows in the cases: "mar" without a password gives 108 for the empty
    // field, not 109 for the short name. The limits are inclusive: 20 letters pass and 21 give
    // 109. A wrong character in a text of proper length gives 110.
    const struct {
        const char *Account, *Password, *Mistake;
    } cases[] = {
        {"maren", "ferry1", ""},
        {"渡娘玛伦啊", "ferry1", ""},
        {"mar", "", "108"},
        {"", "ferry1", "108"},
        {"mare", "ferry1", "109"},
        {"maren", "four", "109"},
        {"maren_", "ferry1", "110"},
        {"maren", "ferry 1", "110"},
        {"abcdefghijklmnopqrstu", "ferry1", "109"},
        {"abcdefghijklmnopqrst", "12345678901234567890", ""},
    };
    for (const auto& test : cases)
        EXPECT_EQ(LoginAccounts::FindMistake(test.Account, test.Password), test.Mistake) << test.Account;
}

TEST(Login, AnIdentityNumberTellsTheAge) {
    // True asks for the birthday with dashes, false for the bare digits.
    const auto birthday = [](const char* number) { return ShiMingRenZeng::GetBirthdayByIdentityCardId(number, true); };
    EXPECT_EQ(birthday("12345620000101123x"), "2000-01-01");
    // The old number of 15 digits has a year of two digits, so the birthday is 900101 after the
    // first six, and the century stays open.
    EXPECT_EQ(birthday("123456900101123"), "90-01-01");
    EXPECT_EQ(ShiMingRenZeng::GetBirthdayByIdentityCardId("123456200001011234", false), "20000101");
    // In turn: empty, 16 digits, a letter that isn't at the end, and 19 digits.
    for (const char* wrong : {"", "1234562000010112", "12345620000101A234", "1234562000010112345"})
        EXPECT_EQ(birthday(wrong), "");

    // The day before the birthday and the birthday itself: born on 2000-03-15, he is 23 on 14
    // March 2024 and 24 a day later. The short year 90 is read as 1990, which makes him ten years
    // older. No birthday gives age 0.
    const struct { int Month, Day, Age; } cases[] = {{3, 14, 23}, {3, 15, 24}};
    for (const auto& test : cases) {
        const Engine::FixedDate today(Engine::DateTime(2024, test.Month, test.Day, 12));
        EXPECT_EQ(ShiMingRenZeng::CalculateAge("2000-03-15"), test.Age);
        EXPECT_EQ(ShiMingRenZeng::CalculateAge("90-03-15"), test.Age + 10);
        EXPECT_EQ(ShiMingRenZeng::CalculateAge(""), 0);
    }
}

TEST_F(LoginFormTest, MinorsPlayAtTheHoursOfTheLaw) {
    // The list of holidays holds a word that is no date. The real date after it must still count,
    // as the Wednesday below shows.
    Replace("ParamDataConfig", {R"({"id": 137, "param": "soon,2026-01-07"})"});
    using Engine::DateTime;
    // Minors from 16 on may play from 20:00 to 21:00 on the days allowed: at 20:10 there are 50
    // minutes left, which is 3000 seconds, and at 21:00 the hour is over. Younger ones are refused
    // even within it. Left is 0 both for the refused and for those without a limit, so Allowed has
    // to be read first. Age 0, which an empty birthday gives, is treated like 18.
    const struct {
        int Age;
        DateTime Now;
        bool Allowed;
        int64_t Left;
        const char* Notice;
    } cases[] = {
        {7, DateTime(2026, 1, 2, 20, 10), false, 0, "未满8周岁"},
        {15, DateTime(2026, 1, 2, 20, 10), false, 0, "8周岁以上未满16周岁"},
        {16, DateTime(2026, 1, 2, 20, 10), true, 3000, "50"},  // a Friday
        {17, DateTime(2026, 1, 3, 19, 59), false, 0, "20"},    // a Saturday
        {17, DateTime(2026, 1, 3, 21, 0), false, 0, "20"},
        {16, DateTime(2026, 1, 7, 20, 30), true, 1800, "30"},  // a Wednesday, but a holiday
        {16, DateTime(2026, 1, 14, 20, 30), false, 0, "20"},
        {18, DateTime(2026, 1, 14, 3, 0), true, 0, ""},
        {0, DateTime(2026, 1, 14, 3, 0), true, 0, ""},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(std::to_string(test.Age) + " at " + test.Now.Text());
        const PlayTime play = PlayTime::For(test.Age, test.Now);
        EXPECT_EQ(play.Allowed, test.Allowed);
        EXPECT_EQ(play.SecondsLeft, test.Left);
        EXPECT_THAT(play.Notice, testing::HasSubstr(test.Notice));
        // Every text contains the empty one, so the check above can't tell that an adult gets no
        // notice; this one does.
        EXPECT_EQ(play.Notice.empty(), test.Age == 18 || test.Age == 0);
    }
}

TEST_F(LoginFormTest, AChildIsTurnedBackAndForgotten) {
    // Fixes the age: born on 2014-01-01, the child is 12 on this day.
    const Engine::FixedDate today(Engine::DateTime(2026, 1, 14, 12));
    LoginAccounts::SetLast({"maren", "ferry1"});
    Open();
    Answer(1, *Login("123456201401011234"));
    EXPECT_THAT(Player.Text("m_text1"), testing::HasSubstr("8周岁以上未满16周岁"));
    EXPECT_FALSE(Player.Click("m_StartButton"));
    // Not Press, whose 0.6 seconds would hide the moment that matters here: the log-in window has
    // to be there before the notice has gone.
    Player.Click("m_RButton");
    Pass(0.1);  // the notice still fades
    EXPECT_TRUE(Player.IsActive("m_LoginWindow"));
    EXPECT_FALSE(Player.IsActive("m_StartButton"));
    // The account is no longer the last one, so it isn't at hand for another log-in by itself.
    EXPECT_EQ(LoginAccounts::Last().Name, "");
}

TEST_F(LoginFormTest, TheEndOfAMinorsTimeDoesNotMeetTheNextPlayer) {
    // One minute before the end of the hour. Born on 2009-12-01, the minor is 16 and may play on
    // this Friday, but for 60 seconds.
    const Engine::DateTime friday(2026, 1, 2, 20, 59);
    const Engine::FixedDate today(friday);
    LoginAccounts::SetLast({"maren", "ferry1"});
    const auto minor = Login("123456200912011234");
    minor->SetServerTime(static_cast<uint64_t>(friday.UnixSeconds()));
    // First he stays, and the end of his time has to be announced. Then he leaves and an adult
    // logs in, who must not get the notice meant for him.
    for (const bool logsOut : {false, true}) {
        SCOPED_TRACE(logsOut);
        Open();
        Answer(1, *minor);
        Pass(1);
        Press("m_RButton");
        Pass(1);
        if (logsOut) {
            VKUIManager::CloseAllUI();
            Open();
            Answer(1, *Login(Adult));
        }
        // 2.6 seconds have gone by since the minor's log-in, so another 60 surely pass the end of
        // his minute.
        Pass(60);
        EXPECT_EQ(Player.Has("m_text1"), !logsOut);
        AI::TriggerBus::ClearTrigger(TipsClosed.Name);  // or closing the notice would end the game
        VKUIManager::CloseAllUI();
        Pass(0.5);
    }
}

TEST_F(LoginFormTest, WithoutAnIdentityTheLogInWaitsForOne) {
    std::string asked;
    // Stands in for the identity service: it keeps the body of the request for the check below and
    // reports success.
    Engine::LoopbackServer service(
        {.Requested = [&](const Engine::LoopbackServer::Request& request, const auto& answer) {
            asked = request.Body;
            answer({.Status = 200, .Body = R"({"data": {"result": "1"}})"});
        }});
    // The port is known once the server runs, and the address has to be set before the form asks.
    LoginSettings::Get().IdentityService = "http://127.0.0.1:" + std::to_string(service.Port());
    LoginAccounts::SetLast({"maren", "ferry1"});
    Open();
    Answer(1, *Login(""));
    Pass(1);
    EXPECT_FALSE(Player.IsActive("m_StartButton"));
    Press("m_AutheConfirm");
    EXPECT_EQ(Tip(), "请正确输入姓名");
    // The space is there on purpose: in the body it has to become a plus sign, and the other
    // characters their UTF-8 bytes in percent form.
    Player.Node("m_identityName")->GetComponent<Engine::TextInput>()->SetText("玛 伦");
    Player.Node("m_identityNumber")->GetComponent<Engine::TextInput>()->SetText(Adult);
    Press("m_AutheConfirm");
    // The window closes after the service has answered, so the request can be read from here on.
    Until([&] { return !Player.Has("m_AutheConfirm"); });
    EXPECT_EQ(asked, std::string("name=%E7%8E%9B+%E4%BC%A6&idcard=") + Adult);
    Answer(3, Msg::S2CGetAllServers());
    EXPECT_TRUE(Player.IsActive("m_StartButton"));
}

TEST_F(LoginFormTest, ServersStandInGroupsAndAFullOneTakesOnlyItsPlayers) {
    LoginAccounts::SetLast({"maren", "ferry1"});
    Open();
    Answer(1, *Login(Adult, 0));                   // never played
    Varnok::NetworkBytesMessageManager::GiveUp();  // no answer; the player tries again
    Pass(0.5);
    Press("m_CorfirmBtn");
    Msg::S2CGetAllServers servers;
    // Servers 1 and 2 are full, but the player has a role on server 2.
    for (uint32_t id = 1; id <= 45; ++id) servers.ServerList().push_back(Server(id, id <= 2 ? "3" : "1"));
    Answer(3, servers);
    Pass(1);
    // The groups and the servers keep their names in different nodes, so the list decides which
    // one is read.
    const auto names = [&](const char* list) {
        std::vector<std::string> found;
        for (const auto& item : Player.Node(list)->Children())
            found.push_back(item->FindAnywhere(list == std::string("m_all_list") ? "m_title" : "m_Name")
                                ->GetComponent<Engine::Text>()
                                ->GetText());
        return found;
    };
    // Groups of twenty, the last one with the remaining five.
    EXPECT_THAT(names("m_all_list"), ElementsAre("1-20区", "21-40区", "41-45区"));
    // The three recommended servers, with the one where he has a role in front.
    EXPECT_THAT(names("m_ChooseContent"), ElementsAre("S2", "S1", "S3"));
    Press("m_CorfirmBtn");
    EXPECT_EQ(Tip(), "请选择一个服务器");
    // Lets the tip go, so that the next one read belongs to the next choice.
    Pass(6);

    // Takes a place in the list, not a server's id: place 1 is S1 and place 0 is S2.
    const auto choose = [&](int place) {
        Player.Node("m_ChooseContent")
            ->Child(static_cast<size_t>(place))
            .GetComponentInChildren<Engine::Button>()
            ->Invoke();
        Pass(0.6);
        Press("m_CorfirmBtn");
    };
    choose(1);
    EXPECT_THAT(Tip(), testing::HasSubstr("服务器已满"));
    EXPECT_TRUE(Player.IsActive("m_District"));
    // S2 is just as full, but it lets him in because of his role there.
    choose(0);
    EXPECT_FALSE(Player.IsActive("m_District"));
    EXPECT_EQ(Player.Text("m_DistrictName"), "2区 S2");
    Press("m_UserCenter");
    // The id of the role that Login put on server 2, not one of the account.
    EXPECT_EQ(Player.Text("m_UserID"), "77");
}

TEST_F(LoginFormTest, GamesSideBySideShareTheirAccountsAndEachKeepsItsPlayer) {
    LoginAccounts::Record({"maren", "ferry1"});
    // A second storage on the same file plays the other game. It writes the list with an account
    // of its own and makes that one the last.
    Engine::ProtectedStorage other(Engine::Files::PersistentFolder() / "Protected.bin");
    other.Set("ALL_LIST", R"({"maren": "ferry1", "oskar": "lantern"})");
    other.Set("ACCOUNT", "oskar");
    other.Commit();
    // The other game's choice of player must not replace the one made here.
    EXPECT_EQ(LoginAccounts::Last().Name, "maren");
    LoginAccounts::Record({"ilvaa", "winter"});
    // Maren, oskar and ilvaa: recording has to add to what the file holds by now. A list written
    // from this game's memory alone would lose oskar and have two.
    EXPECT_EQ(LoginAccounts::LoadAllLoginAccount().size(), 3u);
}

TEST_F(LoginFormTest, SavedAccountsCanBeForgottenOneByOne) {
    LoginAccounts::Record({"oskar", "lantern"});
    LoginAccounts::Record({"ilvaa", "winter"});
    // Recorded last, so this is the account that the form logs in with.
    LoginAccounts::Record({"maren", "ferry1"});
    Open();
    Answer(1, *Login(Adult));
    Pass(1);
    Press("m_changeaccount");
    const auto accounts = [&] {
        const auto options = Player.Node("m_Dropdown")->GetComponent<Engine::Dropdown>()->Options();
        return std::vector<std::string>(options.begin(), options.end());
    };
    EXPECT_THAT(accounts(), ElementsAre("oskar", "ilvaa", "maren"));
    // From the back to the front, so that the first deletion doesn't move the other entry: oskar
    // is still item 0 when his turn comes. The list is opened anew for each.
    for (const char* option : {"Item 1: ilvaa/Delete", "Item 0: oskar/Delete"}) {
        Press("m_Dropdown");
        Press(option);
        Press("m_Yes");
    }
    EXPECT_THAT(accounts(), ElementsAre("maren"));
    // The stored accounts have to shrink too, not just the options on the screen.
    EXPECT_EQ(LoginAccounts::LoadAllLoginAccount().size(), 1u);
    Press("m_UserLogin2");
    EXPECT_FALSE(Player.IsActive("m_UserLoginWindow"));
    Answer(1, *Login(Adult));
    EXPECT_TRUE(Player.IsActive("m_StartButton"));

    // Who leaves an account and chooses no other is logged out.
    Press("m_UserCenter");
    Press("m_ChangeUser");
    Press("m_CloseUserLoginWindow");
    EXPECT_FALSE(Player.IsActive("m_ShowSelectServer"));
    Press("m_StartButton");
    EXPECT_TRUE(Player.IsActive("m_LoginWindow"));
}

TEST_F(LoginFormTest, WhoChangesToANewAccountBeginsAnew) {
    LoginAccounts::SetLast({"Maren", "ferry1"});  // the server writes it in its own way
    Open();
    Answer(1, *Login(Adult));
    Pass(1);
    Press("m_agreeText");
    Msg::S2CGetClientSaveInfo told;  // comes while he is let in
    told.Infos().push_back(std::make_shared<Msg::ClientSaveInfo>());
    told.Infos().back()->SetKey("BIGIN_STORY");
    told.Infos().back()->SetValue("true");
    // The id comes from the message's own descriptor, so no number has to be kept here.
    Answer(static_cast<uint16_t>(told.Descriptor().Id), told);

    Press("m_changeaccount");
    Press("m_UserLogin2");
    const auto newcomer = Login(Adult);
    // No last server at all, as opposed to the entry with the id 0 that Login(Adult, 0) makes.
    newcomer->SetLastServerId(nullptr);
    Answer(1, *newcomer);
    // The value told during the first log-in must be gone, or the newcomer would count as someone
    // who has begun the story already.
    EXPECT_TRUE(VK_Base::Data::AccountInfo::GetClientData("BIGIN_STORY").IsNone());
    EXPECT_TRUE(Player.Click("m_StartButton"));  // the servers to choose from aren't there yet
}

// With the answer to the registration still to come, or only that to the log-in after it.
TEST_F(LoginFormTest, WhoGoesBackFromTheRegistrationStaysThere) {
    // Two moments for going back: while the registration is unanswered, and after its answer, when
    // the log-in that follows is on its way.
    for (const bool isRegistered : {false, true}) {
        SCOPED_TRACE(isRegistered);
        Open();
        Press("m_gotoRegister");
        for (const char* field : {"m_RegisterUsername", "m_RegisterPassword"})
            Player.Node(field)->GetComponent<Engine::TextInput>()->SetText("newcomer");
        Press("m_UserRegister");
        const auto answer = [&] {
            Answer(static_cast<uint16_t>(Msg::S2CRegister::Descriptor().Id), Msg::S2CRegister());
        };
        if (isRegistered) answer();
        Press("m_gotoLogin");
        // Delivers the answer that is still owed, after he has gone back. It must neither let him
        // in nor leave a request open.
        isRegistered ? Answer(1, *Login(Adult)) : answer();
        Pass(1);
        EXPECT_FALSE(Varnok::NetworkBytesMessageManager::IsAsking());
        EXPECT_TRUE(Player.IsActive("m_LoginWindow"));
        VKUIManager::CloseAllUI();
    }
}

TEST_F(LoginFormTest, NewsOpenByThemselvesUntilTheyAreRead) {
    Msg::S2COpenGame news;
    for (const uint32_t id : {5, 9}) {
        auto notice = std::make_shared<Msg::NoticeInfo>();
        notice->SetConfigId(id);
        notice->SetTitle("News " + std::to_string(id));
        notice->SetText("Text " + std::to_string(id));
        news.NoticeInfos().push_back(notice);
    }
    // A new player sees the title first: what is there by now is no news to him.
    Open(news);
    Pass(1);
    EXPECT_FALSE(Player.Has("m_ContentText"));
    // Both ids count as read though no notice was opened; they are kept in one text with a bar
    // between them.
    EXPECT_EQ(Engine::Preferences::Current().GetText("NoticeLookData"), "5|9");
    VKUIManager::CloseAllUI();
    Pass(0.5);

    // Who has played here sees them, also when he has logged out.
    Engine::Preferences::Current().SetInt("XIE_YI", 1);
    // Empties the list, so that both notices are unread for a player who has been here before.
    Engine::Preferences::Current().SetText("NoticeLookData", "");
    Open(news);
    Pass(1);
    EXPECT_EQ(Player.Text("m_ContentText"), "Text 5");
    // The second entry of the list, which is the notice with the id 9.
    Player.Node("m_ListScrollView/m_List")->Child(1).GetComponentInChildren<Engine::Button>()->Invoke();
    Pass(0.1);
    EXPECT_EQ(Player.Text("m_ContentText"), "Text 9");
    Press("m_CloseButton");
    Pass(0.5);
    EXPECT_EQ(Engine::Preferences::Current().GetText("NoticeLookData"), "5|9");

    VKUIManager::CloseAllUI();
    Pass(0.5);
    Open(news);
    Pass(1);
    EXPECT_FALSE(Player.Has("m_ContentText"));
    // Notices that have been read no longer open by themselves, but the button still shows them.
    Player.Node("m_Notice")->GetComponent<Engine::Button>()->Invoke();
    Pass(1);
    EXPECT_TRUE(Player.Has("m_ContentText"));
}

TEST_F(LoginFormTest, AStoreLogsInFromItsOwnThread) {
    using Engine::Service;
    Replace("ParamDataConfig", {R"({"id": 196, "param": "1"})"});
    // The values are copied into the service, which is called long after this helper has returned.
    const auto answer = [](const char* method, std::vector<std::string> values) {
        Engine::Services::Provide(Service::LogIn, method,
                                  [values](const Engine::ServiceCall& call) { call.Answer(values); },
                                  {.OnOtherThread = true});
    };
    // The store starts well and then refuses the log-in, so the tip below comes from the second
    // step.
    answer("OpenSDK.initialize", {"success", ""});
    answer("OpenSDK.login", {"error", "no network"});
    Open();
    Until([&] { return !Tip().empty(); });
    EXPECT_EQ(Tip(), "商店登录失败");
    // Atomic, because the service's thread sets it while the test's thread reads it.
    std::atomic<bool> answered = false;
    // Takes the place of the failing log-in, so that pressing the button again succeeds.
    Engine::Services::Provide(Service::LogIn, "OpenSDK.login",
                              [&](const Engine::ServiceCall& call) {
                                  call.Answer({"success", R"({"code": 0, "data": "d", "signature": "s"})"});
                                  // Set after Answer has returned, so the wait below can't end
                                  // before the answer is handed over. The form then gets a second
                                  // to take it up.
                                  answered = true;
                              },
                              {.OnOtherThread = true});
    Press("m_loginButton");
    Until([&] { return answered.load(); });
    Pass(1);
    Msg::S2CTapTapLogin reply;
    // This log-in has no identity either, yet the start button appears, unlike after a log-in with
    // name and password.
    reply.SetLoginInfo(Login(""));
    Answer(189, reply);
    EXPECT_TRUE(Player.IsActive("m_StartButton"));
    // A log-in through the store leaves no name and password behind as the last account.
    EXPECT_EQ(LoginAccounts::Last().Name, "");
}
