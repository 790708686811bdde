#pragma once

#include <chrono>
#include <latch>
#include <unordered_map>
#include <unordered_set>

#include "engine/Net/LoopbackServer.h"
#include "server/Platform.h"
#include "server/Society.h"

namespace Server {

// Plays the game's servers on this machine: the platform over HTTP, the game over a WebSocket, both on one port.
// Players are kept in a file, so that they can come back after a restart. It works on a thread of its own.
class GameServer {
public:
    struct Options {
        std::filesystem::path Accounts;
        uint16_t Port = 0;        // 0 takes a free one
        uint16_t Entrance = 0;    // the port that players are told, when something lies between; for tests
        bool WithPlenty = false;  // new players own all heroes, soldiers of each rank, and much of all goods: for tests
        // For tests: cuts the connection instead of answering this request, which has been carried out by then.
        std::function<bool(uint16_t requestId)> LoseReply = {};
    };
    // Throws std::runtime_error when the port isn't to be had, or the accounts can't be read.
    explicit GameServer(Options options);

    uint16_t Port() const { return m_server->Port(); }
    std::string PlatformUrl() const { return "http://" + GameAddress() + "/"; }
    std::string GameAddress() const { return "127.0.0.1:" + std::to_string(Port()); }

private:
    using Peer = Engine::LoopbackServer::Peer;
    struct Visitor {
        Account* Player = nullptr;
        uint32_t Session = 0;
        // He has lost his connection and repeats, until then, what he got no answer to. For clients without numbers.
        std::chrono::steady_clock::time_point MayRepeat = {};
        std::unordered_set<std::string> Repeated = {};
    };

    void Requested(const Engine::LoopbackServer::Request& request,
                   const std::function<void(Engine::HttpResponse)>& answer);
    void Received(Peer peer, const std::string& bytes);
    std::string AskPlatform(const Frame& request);
    std::string EnterGame(Peer peer, Visitor& visitor, const Frame& request);
    // Gives the reply, and before it what is announced with it.
    std::vector<std::string> AnswerPlayer(Visitor& visitor, const Frame& request, std::string_view bytes);
    void Leave(Peer peer);
    void Deliver(Society& all);
    void Watch();

    const Options m_options;
    Accounts m_accounts;
    uint64_t m_nextDue = 1;                     // when something happens without a request; 0: nothing is due
    int64_t m_clockAhead = 0;                   // of steady time, in milliseconds, when the clients were told last
    std::unordered_set<uint16_t> m_unanswered;  // requests of which the log knows already
    std::unordered_map<Peer, Visitor> m_visitors;
    std::optional<Platform> m_platform;
    std::latch m_ready{1};
    std::unique_ptr<Engine::LoopbackServer> m_server;  // goes first: its thread uses all of the above
};

}  // namespace Server
