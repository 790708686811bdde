/*
 * Measures what the client's network layer adds to a round trip, and how long one frame takes to
 * hand out a burst of messages. BareEcho sets the baseline with a plain link and server that poll
 * each other's progress. The other two use Line, which connects the real client managers to a
 * loopback server and moves them on by running frames. All of them clock themselves and report
 * manual time, so setup, sending of bursts and pauses can stay out of the figures.
 */
#include <thread>

#include "bench/Bench.h"
#include "engine/Net/LoopbackServer.h"
#include "engine/Net/WebSocketLink.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "game/Basics/Net/NetBytesReceiveManager.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Tables/Messages/C2SKeepAlive.h"
#include "game/Tables/Messages/S2CKeepAlive.h"
#include "server/Frame.h"

using namespace Varnok;
using Engine::LoopbackServer;

namespace {

using Clock = std::chrono::steady_clock;

// Single round trips vary with the machine's moods, so the one in the middle counts.
void ReportMedian(benchmark::State& state, std::vector<double>& times) {
    // Just the middle position has to hold its sorted value, so a full sort isn't needed. With
    // 10,000 times that is index 5,000, the upper of the two middle ones. The vector must not be
    // empty, and it is left reordered.
    std::nth_element(times.begin(), times.begin() + times.size() / 2, times.end());
    state.SetIterationTime(times[times.size() / 2]);
}

constexpr int RoundTrips = 10'000;

}  // namespace

// The same bytes there and back over the same library, from one thread to the other.
static void BareEcho(benchmark::State& state) {
    // The handler has to name the server while the server is still being constructed, so it goes
    // through this pointer. It is filled in before the client connects, and so before a message
    // can arrive.
    LoopbackServer* echo = nullptr;
    LoopbackServer server({.Received = [&](LoopbackServer::Peer peer, std::string, bool) {
        echo->SendBytes(peer, Server::ReplyFrame(27, 0, nullptr));
    }});
    echo = &server;
    // The callbacks write these while this function polls them, so they have to be atomic.
    std::atomic<int> opened = 0, received = 0;
    Engine::WebSocketLink::Events events;
    events.Open = [&] { opened = 1; };
    events.Message = [&](std::string, bool) { ++received; };
    events.Refused = [](int, std::string) {};
    events.Closed = [](uint16_t, std::string) {};
    const auto url = Engine::Url::Parse("ws://127.0.0.1:" + std::to_string(server.Port()));
    const auto link = Engine::WebSocketLink::Connect(*url, std::chrono::seconds(10), std::move(events));
    while (!opened) std::this_thread::yield();

    for (auto _ : state) {
        std::vector<double> times;
        for (int i = 0; i < RoundTrips; ++i) {
            const auto start = Clock::now();
            // Read before the send: a reply that arrived between the send and a later read would
            // already be counted, and the wait would never end.
            const int before = received;
            link->Send(std::string(18, '\0'), false);
            while (received == before) std::this_thread::yield();
            times.push_back(std::chrono::duration<double>(Clock::now() - start).count());
        }
        ReportMedian(state, times);
    }
    link->Close(1000, {});
}
// One iteration already holds all 10,000 trips and sets their median as its time.
BENCHMARK(BareEcho)->UseManualTime()->Iterations(1)->Unit(benchmark::kMicrosecond);

namespace {

// The client's side on an empty scene, connected to a server that answers everything.
class Line {
public:
    // Returns once the connection stands, running frames on this thread meanwhile, so a benchmark
    // can send at once.
    Line() {
        m_object->AddComponent<NetBytesReceiveManager>();
        NetConnectorManager::RegisterConnectorElement("Game", NetConnectType::WebSocketBytes, {0, 5000});
        NetConnectorManager::Connect("Game", {"127.0.0.1:" + std::to_string(m_server.Port()), false});
        while (!NetConnectorManager::IsConnected("Game")) Engine::Frame::Run();
    }
    // The body runs before the members are destroyed, so the client is taken down while its server
    // still exists.
    ~Line() {
        NetworkBytesMessageManager::GiveUp();
        NetConnectorManager::Exit();
        Engine::Scenes::Reset();
    }

    // Returns when all of them have arrived here and wait for the next frame.
    void Push(const std::string& frame, int count) {
        for (int i = 0; i < count; ++i) m_server.SendBytes(m_peer, frame);
        // No frame may run during this pause, because the messages have to pile up for the one
        // that is timed.
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }

private:
    // Declared ahead of the server, so it exists before the Opened callback can write it and
    // outlives the server that calls back. Atomic, as the callback stores it and Push reads it.
    std::atomic<LoopbackServer::Peer> m_peer = 0;
    LoopbackServer m_server{
        {.Opened = [this](LoopbackServer::Peer peer, auto&) { m_peer = peer; },
         .Received = [this](LoopbackServer::Peer peer, std::string,
                            bool) { m_server.SendBytes(peer, Server::ReplyFrame(27, 0, nullptr)); }}};
    Engine::Ref<Engine::SceneObject> m_object = Engine::SceneObject::Create("Network");
};

}  // namespace

// One request after the other, with frames run back to back.
static void AwaitedRequest(benchmark::State& state) {
    Line line;
    const Msg::C2SKeepAlive request;
    for (auto _ : state) {
        std::vector<double> times;
        for (int i = 0; i < RoundTrips; ++i) {
            const auto start = Clock::now();
            // The time covers every frame run until the answer is in, so it holds the client's own
            // dispatch besides the trip itself.
            const auto wait = AskOnce(request, 3);
            while (!wait.IsDone()) Engine::Frame::Run();
            times.push_back(std::chrono::duration<double>(Clock::now() - start).count());
        }
        ReportMedian(state, times);
    }
}
BENCHMARK(AwaitedRequest)->UseManualTime()->Iterations(1)->Unit(benchmark::kMicrosecond);
BENCH_AT_MOST(3, AwaitedRequest, BareEcho);

namespace {

int s_pushed = 0;
class CountingReceiver : public NetBytesBaseReceiver {
    void RegisterCallback() override {
        // The count starts at zero in each iteration, so after the increment the comparison holds
        // and the callback returns true.
        AddByteCallback(15, [](NetBytesView) { return ++s_pushed > 0; });
    }
};

}  // namespace

// A thousand messages that came over the network since the last frame.
static void DispatchThousandPushes(benchmark::State& state) {
    Line line;
    NetBytesReceiveManager::AddReceiver<CountingReceiver>();
    const std::string push = Server::ReplyFrame(15, 0, nullptr);
    for (auto _ : state) {
        s_pushed = 0;
        // Pushing and its pause come before the clock starts, which leaves a single frame to be
        // measured.
        line.Push(push, 1000);
        const auto start = Clock::now();
        Engine::Frame::Run();
        state.SetIterationTime(std::chrono::duration<double>(Clock::now() - start).count());
        if (s_pushed != 1000) state.SkipWithError("one frame didn't dispatch them all");
    }
}
// Each iteration sleeps for 100 ms outside the manual time. A fixed 20 keeps that to about two
// seconds, where a count derived from the short measured times could run far longer.
BENCHMARK(DispatchThousandPushes)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);
BENCH_BUDGET(2, DispatchThousandPushes);
