/*
 * Tests how the client asks a server and what becomes of a request when the answer is wrong, late
 * or missing. Each message that reaches the loopback server raises m_received and goes to the
 * current script, which a test sets with Does or Answers. The test runs frames until the coroutine
 * that asked has ended, then checks its result, the tips or the log. A reply normally has the
 * request's id plus 1, by which the two are matched. The last test adds requests that are kept on
 * the device and sent again at a later log in.
 */
#include "engine/Core/Text.h"
#include "engine/Files/Folders.h"
#include "engine/Files/ProtectedStorage.h"
#include "engine/Net/LoopbackServer.h"
#include "game/Basics/Net/KeptRequests.h"
#include "game/Basics/Net/MessageReceiver.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/AuctionItem.h"
#include "game/Tables/Messages/AuctionRoleInfo.h"
#include "game/Tables/Messages/AuctionShowItem.h"
#include "game/Tables/Messages/C2SActivationFate.h"
#include "game/Tables/Messages/C2SFlush.h"
#include "game/Tables/Messages/C2SGetAllServers.h"
#include "game/Tables/Messages/C2SGetAuctionInfo.h"
#include "game/Tables/Messages/C2SInitShop.h"
#include "game/Tables/Messages/C2SKeepAlive.h"
#include "game/Tables/Messages/C2SKickPlayer.h"
#include "game/Tables/Messages/C2SLookAdBefore.h"
#include "game/Tables/Messages/C2SOpenWindow.h"
#include "game/Tables/Messages/C2SShopBuy.h"
#include "game/Tables/Messages/C2STeamLogic.h"
#include "game/Tables/Messages/Descriptor.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetAuctionInfo.h"
#include "game/Tables/Messages/S2CGetRole.h"
#include "game/Tables/Messages/S2CLookAdBefore.h"
#include "game/Tables/Messages/S2CLookAdEnd.h"
#include "game/Tables/Messages/S2CTeamLogic.h"
#include "game/Tables/Messages/TalentInfo.h"
#include "server/Frame.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/game/Basics/Net/NetFixture.h"

using namespace Varnok;
using Engine::LoopbackServer;
using testing::ElementsAre;

namespace {

// A server that does to each request what the test says. Ids up to 7 come to it over HTTP.
class RequestTest : public NetTest {
public:
    using Peer = LoopbackServer::Peer;
    using Script = std::function<void(Peer peer, const Server::Frame& request)>;

    RequestTest() {
        const std::string address = "127.0.0.1:" + std::to_string(m_server.Port());
        const std::string url = "http://" + address + "/";
        NetConnectorManager::RegisterConnectorElement("Platform", NetConnectType::HttpBytes, {0, 7});
        NetConnectorManager::RegisterConnectorElement("Game", NetConnectType::WebSocketBytes, {0, 5000});
        NetConnectorManager::Connect("Platform", {url, url});
        NetConnectorManager::Connect("Game", {address, false});
        EXPECT_TRUE(Until([] { return NetConnectorManager::IsConnected("Game"); }));
        Answers();
    }

    // Takes the lock under which Received runs the script, so once this returns the earlier script
    // has finished and isn't called again. For the same reason a script must not call Does or
    // Answers: the mutex isn't recursive. An empty script means silence.
    void Does(Script script) {
        std::lock_guard guard(m_lock);
        m_script = std::move(script);
    }
    // The normal case. To a flush the reply says whether this was the first request.
    void Answers() {
        Does([this](Peer peer, const Server::Frame& request) { Reply(peer, request); });
    }
    void Reply(Peer peer, const Server::Frame& request, uint32_t error = 0) {
        // Received counts before it runs the script, so a count of 1 means that this very request
        // was the first. A flush, id 24, gets a body; other requests get a bare head.
        Msg::S2CFlush reply;
        reply.SetIsLogin(m_received == 1);
        m_server.SendBytes(peer, Server::ReplyFrame(request.Id + 1, error, request.Id == 24 ? &reply : nullptr));
    }

    using Wait = Engine::Task<std::shared_ptr<Msg::Message>>;
    template <class Request = Msg::C2SFlush>
    static Wait Ask() {
        co_return co_await Msg::Ask<Request>();
    }
    template <class Request = Msg::C2SFlush>
    static Wait AskOnce() {
        // Lives in the coroutine's frame and so lasts until the answer is there.
        const Request request;
        co_return co_await Msg::AskOnce(request);
    }

    // As the game does it. The sanitizers would see it if a part of a request were destroyed twice.
    static Engine::Task<bool> AskTwice() {
        // One request object serves for two questions with another in between, and all three wait
        // for the same kind of reply. Each must get an answer of its own.
        Msg::C2SFlush request;
        request.SetIsLogin(true);
        const auto first = co_await Msg::Ask(request);
        const auto second = co_await Msg::Ask<Msg::C2SFlush>();
        if (!co_await Msg::Ask(request, 3)) co_return false;
        co_return (first && second && !first.Error());
    }

    // Without an answer he tries something else.
    static Wait AskOn() {
        // If this wait is given up, the coroutine goes on at once and asks anew, this time without
        // a bound. GiveUp() has to end that second request as well.
        const std::shared_ptr<Msg::Message> first = co_await Msg::Ask<Msg::C2SFlush>();
        if (first) co_return first;
        co_return co_await Msg::Ask<Msg::C2SInitShop>(NetworkBytesMessageManager::UntilAnswered);
    }

    std::atomic<int> m_received = 0;

private:
    void Received(Peer peer, const std::string& bytes) {
        ++m_received;
        std::lock_guard guard(m_lock);
        if (m_script) m_script(peer, Server::Frame::Parse(bytes).value());
    }
    std::mutex m_lock;
    Script m_script;

public:
    // Declared last, so that it is destroyed first, while what its callbacks use still exists.
    // Over HTTP it has one answer, status 500, whatever the script says.
    LoopbackServer m_server{{.Requested = [this](auto&, auto answer) { answer({.Status = 500, .Body = "broken"}); },
                             .Received = [this](Peer peer, std::string message, bool) { Received(peer, message); }}};
};

}  // namespace

TEST_F(RequestTest, NothingThatAServerDoesHurtsTheNextRequest) {
    const auto sends = [&](std::string bytes) {
        // bytes is copied into the script, because the parameter is gone by the time the script
        // runs.
        return [&, bytes](Peer peer, const Server::Frame&) { m_server.SendBytes(peer, bytes); };
    };
    // 0x19 is 25, the id of the reply to a flush. The head is 10 bytes long and contains zeros,
    // hence the explicit length. 20 << 20 makes 20 MiB of content behind it.
    const std::string oversized = std::string("\x19\0\0\0\0\0\0\0\0\0", 10) + std::string(20 << 20, '\xFF');
    struct Case {
        const char* Name;
        Script Does;
        std::vector<std::string> Tips;
        Wait (*Ask)() = &AskOnce<>;
    };
    // Tips tells how each wait must end. If the id can be read and is the awaited 25, as in half a
    // head or the huge frame, the request ends at once and without a tip. If there is no whole id,
    // or it is 0x03E7 = 999, no request is meant and the wait runs out with 151.
    const Case cases[] = {
        {"no answer", [](Peer, const Server::Frame&) {}, {"151"}},
        {"a refusal", [&](Peer peer, const Server::Frame& request) { Reply(peer, request, 1005); }, {"error 1005"}},
        {"half a head", sends(std::string("\x19\0\0\0", 4)), {}},
        {"less than an id", sends("\x19"), {"151"}},
        {"an empty message", sends(""), {"151"}},
        {"an unknown id", sends(std::string("\xE7\x03\0\0\0\0\0\0\0\0", 10)), {"151"}},
        {"a huge frame that is no message", sends(oversized), {}},
        {"an HTTP error", {}, {"151"}, &AskOnce<Msg::C2SGetAllServers>},
        {"a closed connection", [&](Peer peer, const Server::Frame&) { m_server.Close(peer); }, {"151"}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.Name);
        Does(c.Does);
        const Wait wait = c.Ask();
        // In a row that ends with 151 the clock runs 100 times as fast as by default. In the
        // others it stands still, so that time can't be what ended them.
        const bool timesOut = c.Tips == std::vector<std::string>{"151"};
        ASSERT_TRUE(Until([&] { return wait.IsDone(); }, timesOut ? 0.01 : 0));
        EXPECT_FALSE(wait.Result());
        EXPECT_EQ(std::exchange(Tips, {}), c.Tips);
        EXPECT_FALSE(IconShown);

        Answers();
        // The last row leaves the client without a connection. The plain request below shows after
        // each row that nothing of the broken one is left in the way.
        if (!NetConnectorManager::IsConnected("Game")) {
            NetConnectorManager::Connect("Game", {"127.0.0.1:" + std::to_string(m_server.Port()), false});
            ASSERT_TRUE(Until([] { return NetConnectorManager::IsConnected("Game"); }));
        }
        EXPECT_TRUE(Await(AskOnce()));
    }
}

TEST_F(RequestTest, EqualRequestsFollowOneAnother) {
    std::optional<std::pair<Peer, uint16_t>> held;
    Does([&](Peer peer, const Server::Frame& request) { held = {peer, request.Id}; });
    // second has to wait, since a reply 25 doesn't say which of two flushes it answers. The
    // keep-alive expects 27 and needn't wait for them.
    const Wait first = Ask(), second = Ask(), other = AskOnce<Msg::C2SKeepAlive>();
    ASSERT_TRUE(Until([&] { return m_received == 2; }));  // the first one, and the one that waits for another reply
    EXPECT_EQ(held->second, 26);
    Answers();
    Msg::S2CFlush reply;
    reply.SetIsLogin(true);
    // Ends first by hand, with IsLogin true. That lets second go out as the third request
    // received, and as the script compares m_received with 1, its answer says false.
    m_server.SendBytes(held->first, Server::ReplyFrame(25, 0, &reply));
    const auto isLogin = [](const auto& reply) { return std::static_pointer_cast<Msg::S2CFlush>(reply)->IsLogin(); };
    EXPECT_TRUE(isLogin(Await(first)));
    EXPECT_FALSE(isLogin(Await(second)));
    EXPECT_EQ(m_received, 3);

    // A follow-up for the same reply, asked for by whoever got the last one.
    EXPECT_TRUE(Await(AskTwice()));
}

TEST_F(RequestTest, LostReplyEndsAfterItsBoundAndFreesTheOthers) {
    Does({});
    // Just the flush goes out. The other two are held back until it has ended, although they
    // expect other replies.
    const Wait lost = Ask(), next = Ask<Msg::C2SInitShop>(), after = Ask<Msg::C2SShopBuy>();
    ASSERT_TRUE(Until([&] { return m_received == 1; }));
    EXPECT_FALSE(IconShown);
    Pass(2);
    EXPECT_TRUE(IconShown);
    Pass(5);
    // After 2 + 5 = 7 s the player has been told three times that it takes long, but the request
    // is still open.
    EXPECT_THAT(std::exchange(Tips, {}), ElementsAre("152", "152", "152"));
    EXPECT_FALSE(lost.IsDone());
    // This comes too late for the flush, which the server has already swallowed. By 7 + 21 = 28 s
    // it must have ended without a result and with a single 151, and then the two others go out
    // and are answered.
    Answers();
    Pass(21);
    ASSERT_TRUE(lost.IsDone());
    EXPECT_FALSE(lost.Result());
    EXPECT_THAT(std::exchange(Tips, {}), ElementsAre("151"));
    EXPECT_TRUE(Await(next));
    EXPECT_TRUE(Await(after));

    // Without a connection they wait for it, for hours if need be.
    NetConnectorManager::Disconnect("Game");
    const Wait waits[] = {Ask(), Ask<Msg::C2SInitShop>(), Ask<Msg::C2SShopBuy>()};
    // That is 40,000 frames or nearly three hours of game time, far beyond the bound above, which
    // therefore must not run while there is no connection.
    Pass(10'000);
    NetConnectorManager::Connect("Game", {"127.0.0.1:" + std::to_string(m_server.Port()), false});
    ASSERT_TRUE(Until([] { return NetConnectorManager::IsConnected("Game"); }));
    NetworkBytesMessageManager::SendAgain();
    for (const Wait& wait : waits) EXPECT_TRUE(Await(wait));
}

TEST_F(RequestTest, EntriesWithoutWhatTheyNeedArePassedOver) {
    Does([&](Peer peer, const Server::Frame& request) {
        Msg::S2CGetAuctionInfo page;  // a lot that is whole, and others that lack ever more
        // 0 lacks nothing, 1 the role info, 2 the item info as well, 3 the whole item. Just the
        // first may be left in the list, so whoever reads it finds these records in every entry.
        for (int lacking = 0; lacking < 4; ++lacking) {
            const auto& lot = page.AuctionItems().emplace_back(std::make_shared<Msg::AuctionShowItem>());
            if (lacking < 3) lot->SetAItem(std::make_shared<Msg::AuctionItem>());
            if (lacking < 2) lot->AItem()->SetItemInfo(std::make_shared<Msg::Item>());
            if (lacking < 1) lot->AItem()->SetRoleInfo(std::make_shared<Msg::AuctionRoleInfo>());
        }
        m_server.SendBytes(peer, Server::ReplyFrame(request.Id + 1, 0, &page));
    });
    const auto page = std::static_pointer_cast<Msg::S2CGetAuctionInfo>(Await(Ask<Msg::C2SGetAuctionInfo>()));
    ASSERT_TRUE(page);
    ASSERT_EQ(page->AuctionItems().size(), 1);
    EXPECT_TRUE(page->AuctionItems()[0]->AItem()->RoleInfo());

    // What stands by itself may be missing: no advert, no reward.
    Answers();
    // This reply is a bare head and still counts as an answer, with LookAdEnd null.
    const auto advert = std::static_pointer_cast<Msg::S2CLookAdBefore>(Await(Ask<Msg::C2SLookAdBefore>()));
    ASSERT_TRUE(advert);
    EXPECT_FALSE(advert->LookAdEnd());
}

TEST_F(RequestTest, NothingThatALogOutEndsHoldsUpTheNextLogIn) {
    Does({});
    // next is held back behind last, as both begin with a flush. GiveUp() must end both before it
    // returns, for no frame runs in between, along with the requests that AskOn starts when its
    // first answer is missing.
    const Wait last = AskOn(), next = AskOn();
    NetworkBytesMessageManager::GiveUp();
    EXPECT_TRUE(last.IsDone() && next.IsDone());
    Answers();
    EXPECT_TRUE(Await(Ask()));
}

TEST_F(RequestTest, NewsOfOthersAnswerNoRequest) {
    NetBytesReceiveManager::AddReceiver<MessageReceiver>();
    std::vector<uint64_t> news;
    const PushPart taker([&](const Msg::S2CTeamLogic& message) { news.push_back(message.SourceRoleId()); });
    Does([&](Peer peer, const Server::Frame& request) {
        // Both messages have the id of the awaited reply. The one from role 7 must go to the taker
        // and leave the request open; the one from 0 answers it and doesn't show up as news.
        for (const uint64_t source : {7, 0}) {  // somebody else, then the player
            Msg::S2CTeamLogic change;
            change.SetSourceRoleId(source);
            m_server.SendBytes(peer, Server::ReplyFrame(request.Id + 1, 0, &change));
        }
    });
    const auto reply = std::static_pointer_cast<Msg::S2CTeamLogic>(Await(Ask<Msg::C2STeamLogic>()));
    ASSERT_TRUE(reply);
    EXPECT_EQ(reply->SourceRoleId(), 0);
    EXPECT_THAT(news, ElementsAre(7));
}

TEST_F(RequestTest, LateReplyIsNobodys) {
    std::optional<Peer> held;
    Does([&](Peer peer, const Server::Frame&) { held = peer; });
    const Wait late = AskOnce<Msg::C2SKeepAlive>();
    ASSERT_TRUE(Until([&] { return m_received == 1; }));
    // AskOnce gives up within these 7 s, while a request made with Ask is still open after as
    // long.
    Pass(7);
    ASSERT_TRUE(late.IsDone());
    LoggedLines lines;
    m_server.SendBytes(*held, Server::ReplyFrame(27, 0, nullptr));
    std::vector<std::string> log;
    EXPECT_TRUE(Until([&] {
        for (auto& line : lines.Take()) log.push_back(line);
        // 27 is the id of the reply and 10 the length of a frame that is just a head. The lines
        // are gathered over many frames, as this one may come in any of them.
        return std::find(log.begin(), log.end(), "NetUnknown <<= Bytes( 27 <=> 10 )") != log.end();
    }));
    Answers();
    EXPECT_TRUE(Await(AskOnce<Msg::C2SKeepAlive>()));
}

TEST_F(RequestTest, NobodyIsWarnedOfMereReceipts) {
    NetBytesReceiveManager::AddReceiver<MessageReceiver>();
    const int report = Msg::C2SOpenWindow::Descriptor().Id, unknown = Msg::C2SKickPlayer::Descriptor().Id;
    const struct {
        const char* What;
        int Answers;
        uint32_t Error;
        bool IsWarnedOf;
    } cases[] = {{"a receipt", report, 0, false},
                 {"a refusal", report, 1005, true},
                 {"news that nobody takes", unknown, 0, true}};
    for (const auto& one : cases) {
        // The report gets the reply id that the row names, which needn't be its own: in the last
        // row it belongs to a request that was never sent.
        Does([&](Peer peer, const Server::Frame& request) {
            if (request.Id != report) return Reply(peer, request);
            m_server.SendBytes(peer, Server::ReplyFrame(static_cast<uint16_t>(one.Answers + 1), one.Error, nullptr));
        });
        LoggedLines lines;
        Msg::Send(Msg::C2SOpenWindow());
        // The flush leaves after the report on the same connection, so once its reply is here the
        // reply to the report has come in as well, and the log can be judged.
        ASSERT_TRUE(Await(Ask()));
        // The words mean "unhandled message" and mark the warning. The count is compared with a
        // bool, so it must be exactly 1 or exactly 0.
        const auto isWarning = [](const std::string& line) { return line.find("未处理消息") != std::string::npos; };
        EXPECT_EQ(std::ranges::count_if(lines.Take(), isWarning), one.IsWarnedOf) << one.What;
    }
}

// An earlier game has closed, or its player has logged out, before the server answered.
TEST_F(RequestTest, WhatIsKeptGoesToItsOwnServerUntilThatAnswers) {
    const TestFolder device;
    Engine::Files::SetPersistentFolder(device.Path);
    NetBytesReceiveManager::AddReceiver<MessageReceiver>();
    ThePlayer->RoleId = 110'001;  // each server's first player
    constexpr const char* Key = "Unanswered 110001";
    auto& storage = Engine::ProtectedStorage::Current();

    // A server where he has begun at that time. It answers, unless it does something else to the report of that card.
    std::vector<uint32_t> heard;
    // A flush is answered with the role first and then with its own reply, so the client knows the
    // role's CreateTime when the flush ends. That time tells the servers apart, as the role id is
    // the same on each. Other requests are read as a C2SActivationFate, whose first FateId goes
    // into heard.
    const auto isServer = [&](uint64_t began, std::map<uint32_t, Script> does = {}) {
        heard.clear();
        Does([=, &heard, this](Peer peer, const Server::Frame& request) {
            if (request.Id == Msg::C2SFlush::Descriptor().Id) {
                Msg::S2CGetRole player;
                player.SetRoleInfo(std::make_shared<Msg::Role>());
                player.RoleInfo()->SetTalent(std::make_shared<Msg::TalentInfo>());
                player.RoleInfo()->SetCreateTime(began);
                m_server.SendBytes(peer, Server::ReplyFrame(Msg::S2CGetRole::Descriptor().Id, 0, &player));
                return Reply(peer, request);
            }
            Msg::C2SActivationFate report;
            report.MergeFrom(request.Payload);
            const auto other = does.find(heard.emplace_back(report.FateId().at(0)));
            other == does.end() ? Reply(peer, request) : other->second(peer, request);
        });
    };
    // True if SendAll has ended and reports success. The clock runs fast because a silent server
    // has to be waited out.
    const auto logIn = [&] {
        const auto sending = KeptRequests::SendAll(ThePlayer->RoleId);
        EXPECT_TRUE(Until([&] { return sending.IsDone(); }, 0.01));
        return sending.IsDone() && sending.Result();
    };
    const Script isSilent = [](Peer, const Server::Frame&) {};
    const Script refuses = [&](Peer peer, const Server::Frame& request) { Reply(peer, request, 1008); };
    const Script knowsNobody = [&](Peer peer, const Server::Frame& request) { Reply(peer, request, 1010); };

    // Error 1010 doesn't settle a report, so card 1 stays kept although the server replied. Card 2
    // meets silence and holds up 3 and 4.
    isServer(1000, {{1, knowsNobody}, {2, isSilent}});
    ASSERT_TRUE(Await(Ask()));
    std::vector<Engine::Task<>> insisting;
    for (const uint32_t card : {1, 2, 3, 4}) {
        Msg::C2SActivationFate report;
        report.FateId() = {card};
        insisting.push_back(Insist(report));
    }
    // The flush and cards 1 and 2 make 3. GiveUp() then plays the log out, after which all four
    // reports must be in the storage as entries separated by spaces.
    ASSERT_TRUE(Until([&] { return m_received == 3; }));
    NetworkBytesMessageManager::GiveUp();
    Pass(0.5);
    Tips.clear();
    const std::string kept = storage.Get(Key);
    ASSERT_EQ(Engine::Split(kept, " ").size(), 4);

    isServer(2000);  // somebody else
    // The entries belong to the role created at 1000, and this one was created at 2000. Nothing
    // may be sent to it, but nothing may be lost either, and the log in still succeeds.
    EXPECT_TRUE(logIn());
    EXPECT_THAT(heard, ElementsAre());
    EXPECT_EQ(storage.Get(Key), kept);

    // What can't be read is dropped. Older games didn't write down on which server it was.
    storage.Set(Key, "C2SActivationFate:CP8=:1000 C2SGone::1000 " + kept + " C2SActivationFate:CAU=");
    isServer(1000, {{2, isSilent}, {3, refuses}});
    EXPECT_TRUE(logIn());
    // 1 is answered this time. 2 meets silence twice, which gives the two tips, and is the one
    // entry that stays. 3 is refused with 1008, which unlike 1010 settles it. 4 follows, then 5
    // from the entry without a time. The unreadable entry and the unknown C2SGone don't reach the
    // server.
    EXPECT_THAT(heard, ElementsAre(1, 2, 2, 3, 4, 5));
    EXPECT_EQ(Engine::Split(storage.Get(Key), " ").size(), 1);
    EXPECT_THAT(std::exchange(Tips, {}), ElementsAre("151", "151"));

    NetConnectorManager::Disconnect("Game");
    // Without a connection SendAll must report failure and keep the entry for card 2.
    EXPECT_FALSE(logIn());
    EXPECT_NE(storage.Get(Key), "");
    // The session and the persistent folder are global, and later tests would otherwise go on with
    // this test's player and folder.
    Lifetime::EndSession();
    Engine::Files::SetPersistentFolder("");
}
