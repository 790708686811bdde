/*
 * Lets the game's own network code talk to a server in the same process and checks accounts,
 * sessions, requests after an outage and what the server sends unasked. In ServerTest a request
 * goes out through Ask or Start, and its reply comes back as a pointer that is null after a
 * refusal, whose number then stands in Tips. What the server sends by itself goes to PushReceiver,
 * which keeps it in the s_ variables. A player has to register, log in, enter and create a role,
 * in this order, before most requests make sense. The tests at the end use accounts, answers and
 * shared servers directly.
 */
#include "server/GameServer.h"

#include "engine/Files/Files.h"
#include "engine/Net/Http.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Net/NetworkConnectors.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/C2SCreateRole.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SGetAllServers.h"
#include "game/Tables/Messages/C2SGetRole.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2SGoldExchange.h"
#include "game/Tables/Messages/C2SKeepAlive.h"
#include "game/Tables/Messages/C2SKickPlayer.h"
#include "game/Tables/Messages/C2SLogin.h"
#include "game/Tables/Messages/C2SLoginGame.h"
#include "game/Tables/Messages/C2SOpObject.h"
#include "game/Tables/Messages/C2SRegister.h"
#include "game/Tables/Messages/C2SRegisterQuick.h"
#include "game/Tables/Messages/C2SSelectHero.h"
#include "game/Tables/Messages/C2STapTapLogin.h"
#include "game/Tables/Messages/S2CCreateRole.h"
#include "game/Tables/Messages/S2CFlush.h"
#include "game/Tables/Messages/S2CGetAllServers.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetRole.h"
#include "game/Tables/Messages/S2CGMRequest.h"
#include "game/Tables/Messages/S2CGoldExchange.h"
#include "game/Tables/Messages/S2CKeepAlive.h"
#include "game/Tables/Messages/S2CKickPlayer.h"
#include "game/Tables/Messages/S2CLogin.h"
#include "game/Tables/Messages/S2CLoginGame.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2COpObject.h"
#include "game/Tables/Messages/S2CRegister.h"
#include "game/Tables/Messages/S2CRegisterQuick.h"
#include "game/Tables/Messages/S2CSelectHero.h"
#include "game/Tables/Messages/S2CStaticInfo.h"
#include "game/Tables/Messages/S2CTapTapLogin.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "server/Answer.h"
#include "server/SharedServer.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/game/Basics/Net/NetFixture.h"

using namespace Varnok;

namespace {

// A request that the game never sends: it counts how often the server carries it out.
std::atomic<int> s_kicks = 0;
// The server calls this on a thread of its own while the test reads the count, which is why the
// counter is atomic.
void Kick(Server::Player&, const Msg::C2SKickPlayer&, Msg::S2CKickPlayer&) {
    ++s_kicks;
}
// Nothing uses this object by name. Making it enters Kick among the server's answers, before any
// test begins.
const Server::Answer s_kick(Kick);

// Another one: it fails halfway.
void Fail(Server::Player& player, const Msg::C2SOpObject&, Msg::S2COpObject&) {
    // The change comes before the refusal on purpose: the server has to take it back, and nobody
    // may hear of it.
    player.ChangeItem(2, 5);
    throw Server::Refusal{1004};
}
const Server::Answer s_fail(Fail);

// Keeps what the server sends by itself.
std::vector<int> s_pushed;
// MergeFrom adds to what a message already holds, so each of these is made anew when the receiver
// starts. Otherwise lists would grow from test to test.
std::optional<Msg::S2CGetHeroes> s_heroes;
std::optional<Msg::S2COpObject> s_change;
std::optional<Msg::S2CStaticInfo> s_static;
std::optional<Msg::S2CLoginInfo> s_info;
// The manager makes the receiver from its type, and the test never holds the object. That is why
// all it hears goes into variables outside of it.
class PushReceiver : public INetBytesReceiver {
public:
    void Initialize() override {
        s_pushed.clear();
        s_heroes.emplace();
        s_change.emplace();
        s_static.emplace();
        s_info.emplace();
    }
    void Exit() override {}
    bool TryResponse(NetBytesView netBytes) override {
        // The ID is the first two bytes, and the message itself begins after the server's head.
        // IDs without a variable are just listed in s_pushed.
        const int id = NetDataWrapper::Read<uint16_t>(netBytes, 0);
        s_pushed.push_back(id);
        const NetBytesView message = netBytes.subspan(NetDataWrapper::ServerHead);
        if (id == 19) s_heroes->MergeFrom(message);
        if (id == 15) s_change->MergeFrom(message);
        if (id == 223) s_static->MergeFrom(message);
        if (id == 353) s_info->MergeFrom(message);
        return true;
    }
};

class ServerTest : public NetTest {
protected:
    // The server comes first: with port 0 the system picks a free port, so the address is known
    // only once it runs. Connectors are set up last, when address and receiver are in place.
    ServerTest() {
        StartServer();
        NetBytesReceiveManager::AddReceiver<PushReceiver>();
        NetworkConnectors::GivenServer = m_server->GameAddress();
        NetworkConnectors::Initialize({});
    }

    void StartServer(uint16_t port = 0) {
        // The old server has to be gone before the new one is made. It would still hold the port,
        // and its accounts might not be in the file yet that the new one reads.
        m_server = nullptr;
        m_server = std::make_unique<Server::GameServer>(Server::GameServer::Options{
            .Accounts = m_folder / "Accounts.json", .Port = port, .WithPlenty = true, .LoseReply = [this](uint16_t id) {
                // A failed exchange overwrites its first argument, so the ID is copied. A hit sets
                // m_loseReplyTo back to -1 in the same step: one reply is lost, and the repeated
                // request gets its answer.
                int wanted = id;
                return m_loseReplyTo.compare_exchange_strong(wanted, -1);
            }});
    }

    template <class Reply, class Request>
    std::shared_ptr<Reply> Ask(const std::shared_ptr<Request>& request) {
        return Await(Start<Reply>(request));
    }
    // Doesn't wait, for the tests in which the connection breaks between a request and its reply.
    template <class Reply, class Request>
    Engine::Task<Msg::Answer<Reply>> Start(const std::shared_ptr<Request>& request) {
        return Msg::Ask(*request);
    }
    template <class Reply, class Request>
    std::shared_ptr<Reply> Ask() {
        return Ask<Reply>(std::make_shared<Request>());
    }

    std::shared_ptr<Msg::S2CLogin> Login(const std::string& password) {
        auto request = std::make_shared<Msg::C2SLogin>();
        request->SetUserName("anna");
        request->SetPassWord(password);
        auto reply = Ask<Msg::S2CLogin>(request);
        // Later requests carry this session. After a refusal the old one stays, so a wrong
        // password doesn't end what runs.
        if (reply) NetDataWrapper::SetSpecial(reply->Sid());
        return reply;
    }
    // Connects to the game server and enters it.
    std::shared_ptr<Msg::S2CLoginGame> Enter(bool again) {
        // The connection is made in the background, so the request waits until the event has come.
        bool connected = false;
        NetConnectorManager::SetConnectedEvent("Game", [&] { connected = true; });
        NetConnectorManager::Connect("Game", {m_server->GameAddress(), false});
        EXPECT_TRUE(Until([&] { return connected; }));
        auto request = std::make_shared<Msg::C2SLoginGame>();
        request->SetUserName("anna");
        request->SetSid(NetDataWrapper::GetSpecial());
        request->SetIsAgain(again);
        auto reply = Await(Msg::AskOnce(*request, 3));
        // Requests carry the role ID next to the session, and the server checks both. It is known
        // once the server has let her in.
        if (reply) PlayerSelfDatabase::userID = reply->RoleId();
        return reply;
    }
    // Gives the hero that she has chosen.
    uint32_t RegisterAndEnter() {
        auto request = std::make_shared<Msg::C2SRegister>();
        request->SetUserName("anna");
        request->SetPassWord("secret");
        EXPECT_TRUE(Ask<Msg::S2CRegister>(request));
        EXPECT_TRUE(Login("secret"));
        EXPECT_TRUE(Enter(false));
        auto create = std::make_shared<Msg::C2SCreateRole>();
        create->SetName("Anna");
        // The first hero of the table is one that surely exists.
        create->SetHeroId(static_cast<uint32_t>(DataConfig::Get<HeroDataConfig>().values.at(0)->id));
        EXPECT_TRUE(Ask<Msg::S2CCreateRole>(create));
        return create->HeroId();
    }

    // The server is declared last and so ends first. Until then it may write into the folder and
    // read m_loseReplyTo.
    const TestFolder m_folder;
    std::atomic<int> m_loseReplyTo = -1;
    std::unique_ptr<Server::GameServer> m_server;
};

}  // namespace

// The accounts have to survive a restart on the same port: session, chosen hero, name and
// password. Before that the test goes through a player's first requests and the ways in which they
// can fail.
TEST_F(ServerTest, PlayerRegistersPlaysAndComesBackAfterARestart) {
    // An unknown name gets the same error 1006 as a wrong password further down, so the answer
    // doesn't tell whether the account exists.
    EXPECT_FALSE(Login("secret"));
    // The exchange also empties Tips, so that the next check sees just the errors that came after
    // this one.
    EXPECT_THAT(std::exchange(Tips, {}), testing::ElementsAre("error 1006"));
    const uint32_t hero = RegisterAndEnter();
    const auto servers = Ask<Msg::S2CGetAllServers, Msg::C2SGetAllServers>();
    ASSERT_TRUE(servers);
    EXPECT_EQ(servers->ServerList().at(0)->Port(), std::to_string(m_server->Port()));

    auto flush = std::make_shared<Msg::C2SFlush>();
    flush->SetIsLogin(true);
    ASSERT_TRUE(Ask<Msg::S2CFlush>(flush));
    // Further messages are allowed, and the order doesn't matter.
    EXPECT_THAT(s_pushed, testing::IsSupersetOf({13, 17, 21, 23, 541, 19, 55, 161, 223, 225, 353, 247, 267, 341}));
    EXPECT_EQ(s_heroes->Heroes().at(0)->Id(), hero);
    EXPECT_TRUE((Ask<Msg::S2CKeepAlive, Msg::C2SKeepAlive>()));
    // The server's clock runs 8 hours ahead of the times in messages.
    EXPECT_NEAR(static_cast<double>(s_static->Time() - s_info->BattleTicketStartTime()), 8 * 3600, 60);

    auto give = std::make_shared<Msg::C2SGMRequest>();
    // Takes away one of item 2. The message about the change holds the new amount and not the
    // difference: of 1000 there are 999 left.
    give->SetContent("item 2 -1");
    EXPECT_TRUE(Ask<Msg::S2CGMRequest>(give));
    const auto& changes = s_change->Item()->Update();  // the day's first request has brought other things, too
    EXPECT_TRUE(std::ranges::any_of(changes, [](const auto& one) { return one->Id() == 2 && one->Num() == 999; }));
    s_pushed.clear();
    EXPECT_FALSE((Ask<Msg::S2COpObject, Msg::C2SOpObject>()));
    EXPECT_THAT(s_pushed, testing::IsEmpty());
    // She has 999, so taking 1000 is refused. Had the 5 from the failed request stayed, there
    // would be 1004 and this would succeed. So it also proves that the change was taken back.
    give->SetContent("item 2 -1000");
    EXPECT_FALSE(Ask<Msg::S2CGMRequest>(give));
    EXPECT_FALSE((Ask<Msg::S2CGetRole, Msg::C2SGetRole>()));  // nobody ever asks for this
    // In this order: the refusal from Fail, too few of an item, and a request that has no answer.
    EXPECT_THAT(std::exchange(Tips, {}), testing::ElementsAre("error 1004", "error 1001", "error 1009"));

    auto select = std::make_shared<Msg::C2SSelectHero>();
    // Another hero than the one from the start, so that the check after the restart can't succeed
    // with the first choice.
    select->SetId(s_heroes->Heroes().at(1)->Id());
    EXPECT_TRUE(Ask<Msg::S2CSelectHero>(select));

    // The session goes on, and the password still counts.
    StartServer(m_server->Port());
    // Enters with the old session and no login in between, so the new server must have read it
    // from the file. The hero in the reply was chosen just before the restart.
    const auto back = Enter(true);
    ASSERT_TRUE(back);
    EXPECT_EQ(back->HeroId(), select->Id());
    const auto login = Login("secret");
    ASSERT_TRUE(login);
    // Both times come from the server's clock, so no difference of hours is allowed here.
    EXPECT_NEAR(static_cast<double>(login->ServerTime() - s_static->Time()), 0, 60);
    EXPECT_EQ(login->RoleList().at(0)->Name(), "Anna");
    EXPECT_FALSE(Login("guess"));
    EXPECT_THAT(Tips, testing::ElementsAre("error 1006"));
    // The file holds enough to check the password, but not the password itself.
    const std::string file = Engine::Files::ReadText(m_folder / "Accounts.json");
    EXPECT_THAT(file, testing::Not(testing::HasSubstr("secret")));
}

// A device finds its account again without a name, and by either way of logging in. After that,
// session and role ID have to fit together: one wrong number is enough to be refused.
TEST_F(ServerTest, DevicesHaveAccountsAndOnlyTheirOwnersGetIn) {
    auto quick = std::make_shared<Msg::C2SRegisterQuick>();
    quick->SetDeviceId("phone");
    const auto first = Ask<Msg::S2CRegisterQuick>(quick), second = Ask<Msg::S2CRegisterQuick>(quick);
    ASSERT_TRUE(first && second);
    EXPECT_EQ(first->UserName(), second->UserName());
    auto login = std::make_shared<Msg::C2SLogin>();
    // Takes name and password from the second answer, which therefore has to be good for a login
    // just like that of a new account.
    login->SetUserName(second->UserName());
    login->SetPassWord(second->PassWord());
    EXPECT_TRUE(Ask<Msg::S2CLogin>(login));
    auto shop = std::make_shared<Msg::C2STapTapLogin>();
    shop->SetDeviceId("phone");
    const auto known = Ask<Msg::S2CTapTapLogin>(shop);
    ASSERT_TRUE(known);
    EXPECT_EQ(known->LoginInfo()->UserName(), first->UserName());

    RegisterAndEnter();
    const uint32_t session = NetDataWrapper::GetSpecial();
    const uint64_t user = PlayerSelfDatabase::userID;
    // One beside the true session. It neither carries a request nor lets anybody enter, while the
    // right number still works afterwards.
    NetDataWrapper::SetSpecial(session + 1);
    EXPECT_FALSE((Ask<Msg::S2CKeepAlive, Msg::C2SKeepAlive>()));
    EXPECT_FALSE(Enter(false));
    NetDataWrapper::SetSpecial(session);
    EXPECT_TRUE(Enter(false));
    // The session is right again, but it belongs to another role.
    PlayerSelfDatabase::userID = user - 1;
    EXPECT_FALSE((Ask<Msg::S2CKeepAlive, Msg::C2SKeepAlive>()));
    EXPECT_THAT(Tips, testing::ElementsAre("error 1010", "error 1010", "error 1010"));
}

// A request may reach the server although its reply gets lost. The client then repeats it, and the
// server must answer without carrying it out again. The count in s_kicks shows which requests were
// really carried out.
TEST_F(ServerTest, RequestSurvivesALostConnectionAndIsCarriedOutOnce) {
    RegisterAndEnter();
    s_kicks = 0;
    bool lost = false;
    NetConnectorManager::SetDisconnectedEvent("Game", [&] { lost = true; });
    // The reply to the next kick is lost, and the connection with it.
    m_loseReplyTo = 270;
    const auto kick = Start<Msg::S2CKickPlayer>(std::make_shared<Msg::C2SKickPlayer>());
    ASSERT_TRUE(Until([&] { return lost; }));
    // The server has done its part, but the client still waits for the answer.
    EXPECT_EQ(s_kicks, 1);
    EXPECT_FALSE(kick.IsDone());

    ASSERT_TRUE(Enter(true));
    auto flush = std::make_shared<Msg::C2SFlush>();
    flush->SetIsLogin(true);
    // The flush gets in before the repeated kick. So the server has to know the kick again
    // although it isn't the last request that it has seen.
    Send(*flush);
    NetworkBytesMessageManager::SendAgain();
    EXPECT_TRUE(Await(kick));
    EXPECT_EQ(s_kicks, 1);

    // It was answered, so it isn't sent again; an equal one is a new request, also when it comes from an outage.
    NetworkBytesMessageManager::SendAgain();
    EXPECT_TRUE((Ask<Msg::S2CKickPlayer, Msg::C2SKickPlayer>()));
    EXPECT_EQ(s_kicks, 2);
    // This time the request is made without a connection. The server has never seen it, so sending
    // it again must carry it out: the count goes from 2 to 3.
    NetConnectorManager::Disconnect("Game");
    const auto next = Start<Msg::S2CKickPlayer>(std::make_shared<Msg::C2SKickPlayer>());
    ASSERT_TRUE(Enter(true));
    NetworkBytesMessageManager::SendAgain();
    EXPECT_TRUE(Await(next));
    EXPECT_EQ(s_kicks, 3);

    // Clients whose requests have no numbers are taken to repeat the last one after an outage, once.
    for (const int kicks : {4, 4, 5}) {
        // The first kick after an outage is new and makes 4. After the next outage the same kick
        // counts as a repetition and changes nothing. The third comes without an outage, so it is
        // meant and makes 5.
        if (kicks == 4) {
            ASSERT_TRUE(Enter(true));
        }
        const Msg::C2SKickPlayer kickAgain;
        const uint16_t id = Msg::C2SKickPlayer::Descriptor().Id;
        // Goes past the manager that numbers the requests and keeps them for repeating, as such a
        // client would send it.
        NetConnectorManager::Send(id, NetDataWrapper::Encode(id, ThePlayer->RoleId, &kickAgain));
        EXPECT_TRUE((Ask<Msg::S2CKeepAlive, Msg::C2SKeepAlive>()));  // the server has seen it
        EXPECT_EQ(s_kicks, kicks);
    }
    EXPECT_TRUE(Tips.empty());
}

// Ten diamonds come for each gold diamond, so 3 of them bring 30. Asking for a million is more
// than she has and gives 1001, the error for too few of an item.
TEST_F(ServerTest, GoldDiamondsBecomeDiamonds) {
    RegisterAndEnter();
    const auto give = std::make_shared<Msg::C2SGMRequest>();
    give->SetContent("item 17 5");
    ASSERT_TRUE(Ask<Msg::S2CGMRequest>(give));
    const auto exchange = std::make_shared<Msg::C2SGoldExchange>();
    exchange->SetNum(3);
    const auto reply = Ask<Msg::S2CGoldExchange>(exchange);
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->Items().at(0)->Num(), 30);
    exchange->SetNum(1000000);
    EXPECT_FALSE(Ask<Msg::S2CGoldExchange>(exchange));
    EXPECT_THAT(Tips, testing::ElementsAre("error 1001"));
}

// Browsers add an Origin header to such requests, and the game doesn't. That tells them apart, so
// that a page open in the player's browser can't use the server on her computer.
TEST_F(ServerTest, WebPagesAreNotLetIn) {
    const auto ask = [&](const std::string& method, Engine::HttpHeaders headers) {
        headers.Add("Origin", "http://elsewhere.example");
        const auto call = Engine::Http::Send({.Method = method, .Url = m_server->PlatformUrl(), .Headers = headers});
        call->Wait();
        return call->Response().Status;
    };
    EXPECT_EQ(ask("POST", {}), 403);
    // Browsers let pages open web sockets to other hosts, so this way needs the same check. The
    // handshake is otherwise complete, which leaves Origin as the reason for the 403.
    EXPECT_EQ(ask("GET", {{"Connection", "Upgrade"},
                          {"Upgrade", "websocket"},
                          {"Sec-WebSocket-Version", "13"},
                          {"Sec-WebSocket-Key", "dGhlIHNhbXBsZSBub25jZQ=="}}),
              403);
}

// A new session doesn't end the one before when it is made, but when somebody enters with it. So a
// game that merely logs in leaves the running one alone.
TEST(Accounts, AreLeftToAnotherGameOnlyWhenItBegins) {
    const TestFolder folder;
    const std::string path = folder / "Accounts.json";
    uint32_t first = 0, second = 0;
    {
        // The block ends the first Accounts, which writes what was marked as changed. The second
        // one below reads it from the file.
        Server::Accounts accounts(path);
        Server::Account& account = accounts.Add("anna");
        first = Server::Accounts::NewSession(account);
        EXPECT_TRUE(Server::Accounts::EnterSession(account, first));
        second = Server::Accounts::NewSession(account);
        EXPECT_TRUE(Server::Accounts::EnterSession(account, first)) << "she comes back after an outage";
        accounts.MarkChanged();
    }
    Server::Accounts accounts(path);
    Server::Account& account = *accounts.Find("anna");
    // Both sessions have come through the file. Entering with the second makes the first
    // worthless, and the second can still be used again.
    EXPECT_TRUE(Server::Accounts::EnterSession(account, second));
    EXPECT_FALSE(Server::Accounts::EnterSession(account, first));
    EXPECT_TRUE(Server::Accounts::EnterSession(account, second));
}

TEST(Accounts, SurviveOlderFilesFullDisksAndGuesses) {
    const TestFolder folder;
    const std::string path = folder / "Accounts.json";
    // One account here has an ID and a password, the other has nothing. The missing ID is given
    // while reading: 110006, and the account added later gets the next one, 110007.
    Engine::Files::Save(path, R"({"old": {"id": 10005, "password": "p"}, "older": {}})");
    uint32_t session = 0;
    {
        Server::Accounts accounts(path);
        ASSERT_TRUE(accounts.Find("old") && accounts.Find("older"));
        EXPECT_EQ(accounts.Find("older")->Id, 110006);
        session = Server::Accounts::NewSession(accounts.Add("new"));
        accounts.MarkChanged();
        // A folder that isn't empty takes the place of the file. It can't be overwritten, so each
        // attempt to save fails, as with a full disk.
        std::filesystem::remove(path);
        std::filesystem::create_directories(path + "/in the way");
        EXPECT_THROW(accounts.Save(), std::runtime_error);
        accounts.SaveAside();  // fails, too, and the player makes room at last
        // Is called when the last attempt, at the end of the block, fails too. It clears the way,
        // and the accounts are then written after all: below, the new one is found in the file.
        Server::Accounts::NotSaved = [&](const std::string& why) {
            EXPECT_THAT(why, testing::HasSubstr("Accounts.json"));
            std::filesystem::remove_all(path);
        };
    }
    // The function refers to variables of this test, so it mustn't stay behind for the next one.
    Server::Accounts::NotSaved = nullptr;
    Server::Accounts accounts(path);
    ASSERT_TRUE(accounts.Find("new"));
    EXPECT_EQ(accounts.Find("new")->Id, 110007);

    Server::Account& account = *accounts.Find("new");
    // None of the fifty numbers beside the true one gets in, and none of them makes the true one
    // invalid.
    for (uint32_t guess = 1; guess <= 50; ++guess)
        EXPECT_FALSE(Server::Accounts::EnterSession(account, session + guess));
    EXPECT_TRUE(Server::Accounts::EnterSession(account, session)) << "somebody who guesses locks nobody out";
}

// Calls each answer with an empty request and a player who has no role yet. A refusal is fine, but
// any other exception fails the test. No answer may give her a role by accident.
TEST(Answers, ANewcomerCanAskForAnythingAndBreaksNothing) {
    Server::Account account;
    int refused = 0;
    // Requests have even IDs, and those without an answer are skipped.
    for (uint16_t id = 0; id < 5000; id += 2) {
        const Server::Answer* answer = Server::Answer::Find(id);
        if (!answer) continue;
        Server::Player player(account);
        try {
            (*answer)(player, {});
        } catch (const Server::Refusal&) {
            ++refused;
            player.Undo();
        }
        EXPECT_FALSE(player.HasRole());
    }
    // Shows that the loop has met real answers. If none were found, the test would succeed without
    // having tried anything.
    EXPECT_GT(refused, 10);
}

// The first of several games runs the server, and the others use it at the same address. When that
// game ends, another takes over with the same accounts.
TEST(SharedServer, GamesThatRunSideBySideShareTheAccountsAndTheLastOneKeepsThem) {
    const TestFolder folder;
    const std::string path = folder / "Accounts.json";
    // Registers anna over HTTP and gives the error number of the answer, 0 for success. It gives
    // -1 when no answer came, which happens while no server runs.
    const auto enrol = [](const Server::SharedServer& server, const char* password) {
        Msg::C2SRegister request;
        request.SetUserName("anna");
        request.SetPassWord(password);
        NetDataWrapper::SetSpecial(0);
        const NetBytes frame = NetDataWrapper::Encode(4, 0, &request);
        const auto call = Engine::Http::Send({.Method = "POST",
                                              .Url = "http://" + server.Address() + "/4",
                                              .Body = std::string(frame.begin(), frame.end())});
        call->Wait();
        if (call->State() != Engine::HttpState::Finished) return -1;
        // The error number takes four bytes from the seventh on.
        return NetDataWrapper::Read<int32_t>(NetBytes(call->Response().Body.begin(), call->Response().Body.end()), 6);
    };
    auto first = std::make_unique<Server::SharedServer>(path);
    const Server::SharedServer second(path), third(path);
    EXPECT_EQ(first->Address(), second.Address());
    EXPECT_EQ(enrol(second, "secret"), 0);
    // The same name with the same password isn't an error, so a client may repeat a request whose
    // answer it has missed.
    EXPECT_EQ(enrol(second, "secret"), 0) << "she may have lost the answer";
    // The game whose server the others use is gone now, and one of those two has to take its
    // place.
    first = nullptr;
    int answer = -1;
    // Taking over needs a moment. The loop allows 100 pauses of 50 milliseconds, 5 seconds in all,
    // and stops at the first real answer.
    for (int tries = 0; answer < 0 && tries < 100; ++tries) {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        answer = enrol(second, "guessed");
    }
    // The other password makes the difference visible: with the accounts lost, anna would be
    // registered anew and the answer would be 0.
    EXPECT_EQ(answer, 1002) << "she is known already";
}
