/*
 * Forwards connections from a loopback port to the server's, and delays, holds or cuts them on the
 * way. Each client let in becomes a Call with two Ways, one per direction, which read a chunk,
 * queue it with a due time and write it when the timer fires. The public methods post their
 * changes to the network thread, where sockets, queues and flags are used without a lock.
 */
#include "tests/game/Screens/BadLine.h"

#include <array>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <iostream>
#include <random>
#include <set>

#include "engine/Net/NetworkThread.h"

namespace asio = boost::asio;
using asio::ip::tcp;
using Time = std::chrono::steady_clock;
using ErrorCode = boost::system::error_code;

class BadLine::Host {
public:
    Host() {
        if (const char* line = std::getenv("LINE")) std::sscanf(line, "%d,%d", &m_delay, &m_lost);
        asio::post(m_thread.Context(), [this] { Accept(); });
    }
    ~Host() { m_thread.Stop(); }

    uint16_t Port() const { return m_port; }
    std::atomic<bool> HasFailed = false;
    void LeadTo(uint16_t server) {
        asio::post(m_thread.Context(), [this, server] {
            m_server = server;
            m_isStalled = false;
            // End erases from m_calls, so the loop walks over a set taken out beforehand;
            // otherwise its iterator would become invalid.
            if (!server)
                for (const auto& call : std::exchange(m_calls, {})) call->End();
        });
    }
    void Stall() {
        asio::post(m_thread.Context(), [this] { m_isStalled = true; });
    }
    void LoseAnswer() {
        asio::post(m_thread.Context(), [this] { m_losesAnswer = true; });
    }

private:
    struct Call : std::enable_shared_from_this<Call> {
        struct Way {
            tcp::socket &From, &To;
            asio::steady_timer Timer{From.get_executor()};
            std::array<char, 16 * 1024> Buffer = {};
            std::deque<std::pair<Time::time_point, std::string>> Waiting = {};  // an empty text ends the call
        };

        Call(Host& host, tcp::socket client)
            : Of(host),
              Client(std::move(client)),
              Server(Client.get_executor()),
              There{Client, Server},
              Back{Server, Client} {}

        void Read(Way& way) {
            way.From.async_read_some(
                asio::buffer(way.Buffer), [&way, this, self = shared_from_this()](ErrorCode error, size_t count) {
                    if (!error && IsLost(way)) return End();
                    // The queue keeps the order whatever is drawn: if one chunk is due in 200 ms
                    // and the next in 60, the second waits and then goes at once. An error is
                    // queued too, so that bytes read earlier still arrive before the end.
                    const Time::time_point due = Time::now() + Of.Delay();
                    way.Waiting.emplace_back(due, std::string(way.Buffer.data(), error ? 0 : count));
                    // A chunk stays in front until it is written, so size 1 means that no Pass is
                    // under way; a second would write the front twice.
                    if (way.Waiting.size() == 1) Pass(way);
                    if (!error) Read(way);
                });
        }

        void Pass(Way& way) {
            way.Timer.expires_at(way.Waiting.front().first);
            way.Timer.async_wait([&way, this, self = shared_from_this()](ErrorCode) {
                auto& [due, bytes] = way.Waiting.front();
                if (Of.m_isStalled) {
                    due = Time::now() + std::chrono::milliseconds(10);
                    return Pass(way);
                }
                if (bytes.empty()) return End();
                // Adding at the back of a deque moves nothing, so bytes stays valid until
                // pop_front.
                asio::async_write(way.To, asio::buffer(bytes), [&way, this, self](ErrorCode error, size_t) {
                    if (error) return End();
                    way.Waiting.pop_front();
                    if (!way.Waiting.empty()) Pass(way);
                });
            });
        }

        // Those who aren't let in can only try again, so it happens to players who are in the game.
        bool IsLost(const Way& way) {
            if (&way == &Back) return LosesAnswer;
            constexpr int logIn = 2;
            if (++Requests == 1) IsGame = There.Buffer[0] == 'G';  // others POST
            if (!IsGame || Requests <= logIn) return false;
            // Used up by the first request of a game past its log-in. That request goes through,
            // and the cut waits for bytes from the server.
            LosesAnswer = std::exchange(Of.m_losesAnswer, false);
            // With m_lost at 20, the draws 0 to 19 out of 0 to 999 lose the request.
            if (LosesAnswer || Of.Below(1000) >= Of.m_lost) return false;
            std::cerr << "the line is lost" << std::endl;
            Of.HasFailed = true;
            // Half of these losses let the request through and cut its answer; the others end the
            // call before the server gets it.
            LosesAnswer = Of.Below(2) == 0;
            return !LosesAnswer;
        }

        // May run more than once: closing again is ignored, and erasing again finds nothing.
        void End() {
            ErrorCode ignored;
            Client.close(ignored);
            Server.close(ignored);
            Of.m_calls.erase(shared_from_this());
        }

        Host& Of;
        tcp::socket Client, Server;
        Way There, Back;
        int Requests = 0;
        bool IsGame = false, LosesAnswer = false;
    };

    void Accept() {
        m_acceptor.async_accept([this](ErrorCode error, tcp::socket client) {
            if (!error && m_server) {
                const auto call = std::make_shared<Call>(*this, std::move(client));
                m_calls.insert(call);
                call->Server.async_connect({asio::ip::address_v4::loopback(), m_server}, [call](ErrorCode refused) {
                    if (refused) return call->End();
                    for (tcp::socket* side : {&call->Client, &call->Server}) side->set_option(tcp::no_delay(true));
                    call->Read(call->There);
                    call->Read(call->Back);
                });
            }
            Accept();
        });
    }

    // The distribution includes its upper end, hence end - 1; end must be at least 1.
    int Below(int end) { return std::uniform_int_distribution(0, end - 1)(m_random); }
    // The way back has the other half.
    std::chrono::milliseconds Delay() { return std::chrono::milliseconds(Below(m_delay / 2 + 1)); }

    int m_delay = 0, m_lost = 0;
    std::mt19937 m_random{std::random_device()()};
    // The acceptor needs the thread's context, and m_port the bound acceptor, so this order of
    // members must stay.
    Engine::NetworkThread m_thread;
    tcp::acceptor m_acceptor{m_thread.Context(), tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
    const uint16_t m_port = m_acceptor.local_endpoint().port();
    uint16_t m_server = 0;
    bool m_isStalled = false, m_losesAnswer = false;
    std::set<std::shared_ptr<Call>> m_calls;
};

BadLine::BadLine() : m_host(std::make_unique<Host>()) {}
// Host is complete here, as the unique_ptr needs for deleting it.
BadLine::~BadLine() = default;

uint16_t BadLine::Port() const {
    return m_host->Port();
}
void BadLine::LeadTo(uint16_t server) {
    m_host->LeadTo(server);
}
void BadLine::Stall() {
    m_host->Stall();
}
void BadLine::LoseAnswer() {
    m_host->LoseAnswer();
}
bool BadLine::HasFailed() const {
    return m_host->HasFailed;
}
