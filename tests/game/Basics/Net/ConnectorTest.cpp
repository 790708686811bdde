/*
 * Drives the static connection, frame and download classes, mostly against real sockets on this
 * machine, and compares what they report with ordered lists of short strings. Handlers append to a
 * Story, the test waits until enough has come, and then takes the Story so that the next check
 * starts from nothing. Connections are registered under a key with ranges of ids; arriving frames
 * go to receivers that are registered by type and record into a Story of their own.
 */
#include "engine/Net/LoopbackServer.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/HttpDownloader.h"
#include "game/Basics/Net/KeyValue/NetDataReceiveManager.h"
#include "game/Basics/Net/NetDataWrapper.h"
#include "game/Basics/Net/SimpleHttpSender.h"
#include "tests/engine/Net/RawPeer.h"
#include "tests/game/Basics/Net/NetFixture.h"

using namespace Varnok;
using Engine::LoopbackServer;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class ConnectorTest : public NetTest {
protected:
    void Tell(const std::string& line) { Story.push_back(line); }
    std::vector<std::string> TakeStory() { return std::exchange(Story, {}); }
    // Tells all that happens to the connection.
    void Follow(const char* key) {
        NetConnectorManager::SetDisconnectedEvent(key, [this] { Tell("lost"); });
        NetConnectorManager::SetReconnectBeginEvent(key, [this] { Tell("begin"); });
        NetConnectorManager::SetReconnectEndEvent(key, [this] { Tell("end"); });
        NetConnectorManager::RegisterNetworkNotReachable(key, [this] { Tell("not reachable"); });
        NetConnectorManager::SetConnectErrorEvent(key, [this](const std::string& message) {
            Tell("error: " + message);
            return true;
        });
    }
    // Kept out of Follow because a connected handler is used up by one call: a test that expects a
    // second "connected" has to call this again.
    void FollowConnected(const char* key) {
        NetConnectorManager::SetConnectedEvent(key, [this] { Tell("connected"); });
    }
    std::vector<std::string> Story;
};

// The Story is static because receivers are registered by type and a test has no instance to ask.
// It outlives a test, so whoever reads it has to empty it.
class Waiting : public NetBytesBaseReceiver {
public:
    static inline std::vector<std::string> Story;

protected:
    // The result tells whether the frame is taken; false hands it on to the next receiver. The
    // lambda copies the name, as the temporary behind the reference is gone once Bind has
    // returned.
    void Bind(uint16_t id, const std::string& name, bool takes) {
        AddByteCallback(id, [=](NetBytesView) {
            Story.push_back(name);
            if (name == "broken") throw std::runtime_error(name);
            return takes;
        });
    }
};
class First : public Waiting {
    void RegisterCallback() override {
        Bind(5, "first", true);
        Bind(6, "broken", true);
        Bind(7, "first refuses", false);
    }
};
class Second : public Waiting {
    void RegisterCallback() override {
        for (const uint16_t id : {5, 6, 7}) Bind(id, "second", true);
    }
};

// The server in the HTTP test answers with three bytes of value 5. The first two are the id, 5 + 5
// * 256 = 0x0505, and the third is content.
class Any : public Waiting {
    void RegisterCallback() override { Bind(0x0505, "answer", true); }
};

}  // namespace

TEST_F(ConnectorTest, IdsFindTheirConnection) {
    LoggedLines lines;
    const auto find = [](int32_t id) {
        NetConnectType type;
        std::string name;
        NetConnectorManager::FindConnectType(id, type, name);
        return name;
    };
    // Ranges are pairs with both ends included: 0 to 7 and 188 to 189. Where they overlap with
    // Game's, the connection registered first wins, so 188 is Platform's and 190 is Game's.
    NetConnectorManager::RegisterConnectorElement("Platform", NetConnectType::HttpBytes, {0, 7, 188, 189});
    NetConnectorManager::RegisterConnectorElement("Game", NetConnectType::SocketBytes, {8, 5000});
    // A repeated key is logged and the first registration stays: 190 is still found although this
    // one brings no ranges.
    NetConnectorManager::RegisterConnectorElement("Game", NetConnectType::Http, {});
    EXPECT_THAT(lines.Take(), ElementsAre(HasSubstr("repeated registration connector element key: Game")));
    EXPECT_EQ(find(188), "Platform");
    EXPECT_EQ(find(190), "Game");
    EXPECT_EQ(find(5001), "");

    // Nothing is connected, so a frame in range ends as an offline log line. Empty data is noticed
    // before the range is checked, as the last call shows.
    NetConnectorManager::Send(26, NetBytes(18));
    NetConnectorManager::Send(5001, NetBytes(18));
    NetConnectorManager::Send(5001, NetBytes());
    EXPECT_FALSE(NetConnectorManager::IsConnected(""));
    EXPECT_THAT(lines.Take(),
                ElementsAre("Offline( Game ) SendBytes( 26 ) =>> 18",
                            HasSubstr("outside the range of registration: 5001"), HasSubstr("send null data: 5001")));

    // What leaves and comes back keeps its rank.
    NetConnectorManager::UnregisterConnectorElement("Platform");
    EXPECT_EQ(find(188), "Game");
    NetConnectorManager::RegisterConnectorElement("Platform", NetConnectType::HttpBytes, {188, 188});
    EXPECT_EQ(find(188), "Platform");
}

TEST_F(ConnectorTest, FramesGoToTheFirstWhoTakesThem) {
    // Queues one frame per id, low byte first, and runs an engine frame. With no ids it just
    // collects what was held back.
    const auto arrive = [](std::initializer_list<uint8_t> ids) {
        for (const uint8_t id : ids) NetBytesReceiveManager::AddNetBytes({id, 0, 0});
        Engine::Frame::Run();
        return std::exchange(Waiting::Story, {});
    };
    NetBytesReceiveManager::AddReceiver<First>();
    NetBytesReceiveManager::AddReceiver<Second>();
    // 5 stops at First. 6 throws there, which counts as not taken, so Second gets it, and 7 goes
    // on after the refusal.
    EXPECT_THAT(arrive({5, 6, 7}), ElementsAre("first", "broken", "second", "first refuses", "second"));
    NetBytesReceiveManager::RemoveReceiver<First>();
    EXPECT_THAT(arrive({5}), ElementsAre("second"));
    // Added after Second this time, but First gets its former place back.
    NetBytesReceiveManager::AddReceiver<First>();
    EXPECT_THAT(arrive({5}), ElementsAre("first"));

    NetBytesReceiveManager::PauseOn();
    EXPECT_THAT(arrive({5, 7}), IsEmpty());
    NetBytesReceiveManager::PauseOff();
    EXPECT_THAT(arrive({}), ElementsAre("first", "first refuses", "second"));
}

TEST_F(ConnectorTest, ReconnectTriesThreeTimesAndLeftoverTimersAreHarmless) {
    EventDispatcher::Initialize();
    const LocalPort silent;  // takes the connection and never answers
    // The system completes the TCP handshake for a listening socket even if nobody accepts, so
    // attempts hang until a timer ends them.
    listen(silent.Socket, 16);
    auto server = std::make_unique<LoopbackServer>(LoopbackServer::Handlers{});
    const std::string address = "127.0.0.1:" + std::to_string(server->Port());
    NetConnectorManager::RegisterConnectorElement("Game", NetConnectType::WebSocketBytes, {0, 5000});
    Follow("Game");
    FollowConnected("Game");
    NetConnectorManager::Connect("Game", {address, false});
    EXPECT_TRUE(Until([&] { return !Story.empty(); }));
    EXPECT_THAT(TakeStory(), ElementsAre("connected"));

    // A series that succeeds leaves a timer behind, which must not cut an attempt of the next one short.
    FollowConnected("Game");
    EventDispatcher::TriggerEvent(Events::NetworkEvent::WebSocketReconnect);
    EXPECT_TRUE(Until([&] { return Story.size() == 3; }));
    EXPECT_THAT(TakeStory(), ElementsAre("begin", "end", "connected"));
    server = nullptr;
    EXPECT_TRUE(Until([&] { return !Story.empty(); }));
    EXPECT_THAT(TakeStory(), ElementsAre("lost"));
    // Puts the leftover timer out of step with the new series. Three attempts of about 10 make 30,
    // so the series must still run at 29 and be over at 31. If the old timer cut the first attempt
    // short at 5, it would be over at about 25.
    Pass(5);
    NetConnectorManager::Connect("Game", {"127.0.0.1:" + std::to_string(silent.Number()), false});
    EventDispatcher::TriggerEvent(Events::NetworkEvent::WebSocketReconnect);
    Pass(29);
    EXPECT_THAT(TakeStory(), ElementsAre("begin"));
    Pass(2);
    EXPECT_THAT(TakeStory(), ElementsAre("end", "not reachable"));

    // An end that the game wants isn't a loss.
    EventDispatcher::TriggerEvent(Events::NetworkEvent::WebSocketReconnect);
    NetConnectorManager::Disconnect("Game");
    // Longer than a full series, so a timer that still counted would have told "not reachable" by
    // now.
    Pass(31);
    EXPECT_THAT(TakeStory(), ElementsAre("begin", "end"));
    EventDispatcher::Exit();
}

TEST_F(ConnectorTest, AConnectionThatIsClosedAtOnceCountsAsFailed) {
    // Declared first because the handler closes the peer through this variable. It runs only once
    // a client connects, when the pointer is already set.
    std::unique_ptr<LoopbackServer> server;
    server = std::make_unique<LoopbackServer>(
        LoopbackServer::Handlers{.Opened = [&](LoopbackServer::Peer peer, const auto&) { server->Close(peer); }});
    NetConnectorManager::RegisterConnectorElement("Game", NetConnectType::WebSocketBytes, {0, 5000});
    Follow("Game");
    FollowConnected("Game");
    NetConnectorManager::Connect("Game", {"127.0.0.1:" + std::to_string(server->Port()), false});
    EXPECT_TRUE(Until([&] { return Story.size() == 2; }, 0));
    // Gives a third entry time to turn up. "connected" must stay away although the server did open
    // the connection before closing it.
    Pass(1);
    EXPECT_THAT(TakeStory(), ElementsAre(HasSubstr("error: "), "lost"));
}

TEST_F(ConnectorTest, ConnectedHandlerIsCalledOnceAndMaySetTheNext) {
    NetConnectorManager::RegisterConnectorElement("Platform", NetConnectType::Http, {});
    const auto connect = [&] {
        // For HTTP the handler runs inside Connect, so the Story can be taken without waiting, and
        // "a" and "b" needn't be real addresses.
        NetConnectorManager::Connect("Platform", {"a", "b"});
        return TakeStory();
    };
    NetConnectorManager::SetConnectedEvent("Platform", [&] {
        Tell("one");
        // The manager has to empty its slot before it calls the handler. Emptying it afterwards
        // would throw away the handler set here, and "two" would never be told.
        NetConnectorManager::SetConnectedEvent("Platform", [&] { Tell("two"); });
    });
    EXPECT_THAT(connect(), ElementsAre("one"));
    EXPECT_THAT(connect(), ElementsAre("two"));
    EXPECT_THAT(connect(), IsEmpty());
}

TEST_F(ConnectorTest, HttpCarriesFramesAndTexts) {
    std::mutex lock;
    std::vector<std::string> seen;
    LoopbackServer server({.Requested = [&](const LoopbackServer::Request& request, auto answer) {
        std::lock_guard guard(lock);
        std::string line = request.Method + " " + request.Target + " " + request.Body;
        for (const char* name : {"Cookies", "Devicemodel", "Authorization", "Content-Type"})
            if (const auto* value = request.Headers.Find(name)) line += " " + *value;
        seen.push_back(line);
        answer(
            {.Status = request.Target == "/x" ? 500 : 200, .Body = request.Target == "/x" ? "no" : std::string(3, 5)});
    }});
    const std::string url = "http://127.0.0.1:" + std::to_string(server.Port()) + "/";
    NetBytesReceiveManager::AddReceiver<Any>();
    NetConnectorManager::RegisterConnectorElement("Platform", NetConnectType::HttpBytes, {0, 7});
    NetConnectorManager::RegisterConnectorElement("Text", NetConnectType::Http, {8, 9});
    for (const char* key : {"Platform", "Text"}) {
        Follow(key);
        NetConnectorManager::Connect(key, {url, url});
    }
    const auto answered = [&](size_t count) {
        return Until([&] {
            std::lock_guard guard(lock);
            return seen.size() == count;
        });
    };
    // Id 0 lies in Platform's range. The bytes are posted unchanged to the URL plus the id, and
    // the answer's body reaches the receivers as a frame.
    NetConnectorManager::Send(0, NetBytes{'a', 'b'});
    EXPECT_TRUE(Until([&] { return !Waiting::Story.empty(); }));
    EXPECT_THAT(std::exchange(Waiting::Story, {}), ElementsAre("answer"));
    NetConnectorManager::Send("label", 8, std::string("{}"));
    EXPECT_TRUE(answered(2));
    NetConnectorManager::SetSpecial("s");
    NetConnectorManager::HttpSend("label", "x", "{}");
    EXPECT_TRUE(Until([&] { return !Story.empty(); }));
    EXPECT_THAT(TakeStory(), ElementsAre("error: no"));

    SimpleHttpSender::SetVerify("key");
    SimpleHttpSender::Send(
        url + "x", "{1}", [](auto&) {},
        [&](int32_t code, const std::string& info) { Tell(std::to_string(code) + info); });
    SimpleHttpSender::SetVerify("");
    // Nothing is expected to listen on port 1. Without an answer there is no HTTP status, so the
    // code is 0.
    SimpleHttpSender::Send(
        "http://127.0.0.1:1/", [](auto&) {}, [&](int32_t code, auto&) { Tell(std::to_string(code)); });
    EXPECT_TRUE(Until([&] { return Story.size() == 2; }));
    EXPECT_THAT(TakeStory(), testing::UnorderedElementsAre("500no", "0"));
    EXPECT_THAT(seen, ElementsAre("POST /0 ab", "POST /8 {} vs=", "POST /x {} vs=s Android",
                                  "POST /x {1} key application/json"));
    NetConnectorManager::SetSpecial("");
}

TEST_F(ConnectorTest, DownloadsStartAFewPerFrameAndReportOnce) {
    std::atomic<int> asked = 0;
    LoopbackServer server({.Requested = [&](const LoopbackServer::Request& request, auto answer) {
        ++asked;
        if (request.Target != "/never") answer({.Status = request.Target == "/bad" ? 404 : 200, .Body = "file"});
    }});
    const std::string url = "http://127.0.0.1:" + std::to_string(server.Port());
    const auto object = Engine::SceneObject::Create("Downloader");
    object->AddComponent<HttpDownloader>()->Initialize();
    Engine::Frame::Run();

    const auto finished = [&](const Engine::HttpCall&) { Tell("file"); };
    const auto failure = [&](const std::string& info) { Tell(info.substr(0, info.find('\n'))); };
    for (int i = 0; i < 4; ++i) HttpDownloader::QueueDownload(url + "/a", finished, failure);
    Engine::Frame::Run();
    EXPECT_TRUE(Until([&] { return Story.size() == 4; }));
    // Sent only after the four files are in, so its failure is certain to be story[4].
    HttpDownloader::Download(url + "/bad", finished, failure);
    EXPECT_TRUE(Until([&] { return Story.size() == 5; }));
    // An address that can't be requested fails through its handler and doesn't hold up the
    // download queued behind it. In all that makes 4 + 1 files and 2 failures.
    HttpDownloader::QueueDownload("nonsense", finished, failure);
    HttpDownloader::QueueDownload(url + "/a", finished, failure);
    EXPECT_TRUE(Until([&] { return Story.size() == 7; }));
    const auto story = TakeStory();
    EXPECT_EQ(std::count(story.begin(), story.end(), "file"), 5);
    EXPECT_EQ(story[4], "HttpElement request finished, but the server sent error.");
    EXPECT_THAT(story, testing::Contains(HasSubstr("HttpElement request error!")));

    const int before = asked;
    HttpDownloader::Download(url + "/never", finished, failure);
    HttpDownloader::QueueDownload(url + "/never", finished, failure);
    // Both requests have to reach the server first, so that Clear meets running downloads and not
    // just queued ones. Neither handler may be called afterwards.
    EXPECT_TRUE(Until([&] { return asked == before + 2; }));
    HttpDownloader::Clear();
    Pass(1);
    EXPECT_THAT(Story, IsEmpty());
}
