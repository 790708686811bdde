/*
 * Serves HTTP/1.1 and WebSocket connections on one network thread. Calls from outside are posted
 * or timed onto that thread, so the sets of sessions and peers need no lock. An accepted socket
 * becomes a Session, which reads, parses and answers one request after another. A request for an
 * upgrade that isn't refused hands its socket to a WebSocketLink, and from then on the connection
 * is known by its peer number alone.
 */
#include "engine/Net/LoopbackServer.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>

#include "engine/Core/Log.h"
#include "engine/Net/HttpParser.h"
#include "engine/Net/NetworkThread.h"
#include "engine/Net/WebSocketLink.h"

namespace Engine {
namespace {
namespace asio = boost::asio;
using asio::ip::tcp;
using ErrorCode = boost::system::error_code;
}  // namespace

class LoopbackServer::Host {
public:
    // The acceptor binds and listens here, on the caller's thread, so a port that is taken throws
    // out of the constructor. Only accepting is left to the server's thread.
    Host(Handlers handlers, uint16_t port)
        : m_handlers(std::move(handlers)),
          m_acceptor(m_thread.Context(), tcp::endpoint(asio::ip::address_v4::loopback(), port)) {
        Post([this] { AcceptNext(); });
    }
    // Joins the thread before any member is destroyed, since a running callback may use them all.
    ~Host() { m_thread.Stop(); }

    uint16_t Port() const { return m_port; }

    template <class F>
    void Post(F call) {
        asio::post(m_thread.Context(), std::move(call));
    }

    void Send(Peer peer, std::string message, bool isText) {
        Post([=, this, message = std::move(message)]() mutable {
            if (const auto found = m_peers.find(peer); found != m_peers.end())
                found->second->Send(std::move(message), isText);
        });
    }

    void Close(Peer peer, uint16_t code, std::string reason) {
        Post([=, this] {
            // The peer leaves the map before its link closes. Events that the link still reports
            // then find no entry, which keeps both Received and Closed from being called.
            if (const auto found = m_peers.extract(peer)) found.mapped()->Close(code, reason);
        });
    }

    void Run(std::function<void()> call, std::chrono::milliseconds delay) {
        auto timer = std::make_shared<asio::steady_timer>(m_thread.Context(), delay);
        // The callback holds the timer, as destroying it would cancel the wait.
        timer->async_wait([timer, call = std::move(call)](ErrorCode) { Guarded("server", call); });
    }

private:
    // A connection on which requests follow one another.
    struct Session : std::enable_shared_from_this<Session> {
        Session(Host& host, tcp::socket socket) : Server(host), Socket(std::move(socket)) {}

        void Read() {
            // Makes room behind the unparsed bytes, and cuts it to what has come afterwards. With
            // 100 bytes left over and 500 received, the size goes from 100 to 16484 and then to
            // 600.
            Received.resize(Received.size() + ReadSize);
            Socket.async_read_some(asio::buffer(Received.data() + Received.size() - ReadSize, ReadSize),
                                   [self = shared_from_this()](ErrorCode error, size_t count) {
                                       self->Received.resize(self->Received.size() - ReadSize + count);
                                       error ? self->End() : self->Take();
                                   });
        }

        void Take() {
            ErrorCode error;
            // Removes only this request's bytes. Those of a following request stay in Received
            // until its turn; with an empty buffer nothing is parsed and the next step is Read.
            Parser->Feed(Received, error);
            if (error) return End();
            if (!Parser->is_done()) return Read();
            // Only the texts move out. The parser stays, because upgrade and, after the answer,
            // keep_alive still ask it.
            Request request{Parser->Method, Parser->Target, std::move(Parser->Message.Headers),
                            std::move(Parser->Message.Body)};
            if (Parser->upgrade()) return Open(request);
            if (!Server.m_handlers.Requested) return Answer({404});
            Guarded("server", [&] {
                // A weak pointer, so an answer that the handler keeps for later doesn't hold a
                // connection that has ended. Calling it then does nothing.
                Server.m_handlers.Requested(request,
                                            [session = std::weak_ptr(shared_from_this())](HttpResponse response) {
                                                if (const auto live = session.lock()) live->Answer(std::move(response));
                                            });
            });
        }

        void Open(const Request& request) {
            std::optional<HttpResponse> refusal;
            Guarded("server", [&] {
                if (Server.m_handlers.Opening) refusal = Server.m_handlers.Opening(request);
            });
            if (refusal) return Answer(std::move(*refusal));
            // Releasing the socket first takes it from the session, so that End doesn't close the
            // connection that the link now uses.
            Server.Welcome(Socket.release(), request);
            End();
        }

        void Answer(HttpResponse response) {
            // Drops a second answer while the first is being written. The flag falls again once
            // the connection is ready for another request.
            if (std::exchange(Answered, true)) return;
            Text = "HTTP/1.1 " + std::to_string(response.Status) + " " + response.StatusText + "\r\n";
            for (const auto& [name, value] : response.Headers) Text += name + ": " + value + "\r\n";
            // On a connection that stays open, the client needs the length to know where the body
            // ends. A body of 5 bytes gets "Content-Length: 5" unless the handler has set its own.
            if (!response.Headers.Find("Content-Length"))
                Text += "Content-Length: " + std::to_string(response.Body.size()) + "\r\n";
            Text += "\r\n";
            Text += response.Body;
            asio::async_write(Socket, asio::buffer(Text), [self = shared_from_this()](ErrorCode error, size_t) {
                if (error || !self->Parser->keep_alive()) return self->End();
                self->Answered = false;
                // A parser serves a single message, so the next request needs a new one. Take
                // comes before Read because that request may already lie complete in Received, and
                // no further bytes might follow.
                self->Parser.emplace();
                self->Take();
            });
        }

        // The caller still holds the session through its own pointer, so it outlives this erasure
        // until that callback returns.
        void End() { Server.m_sessions.erase(shared_from_this()); }

        static constexpr size_t ReadSize = 16 * 1024;
        Host& Server;
        tcp::socket Socket;
        std::string Received;
        // The answer on its way out; a member because async_write only refers to it until its
        // callback.
        std::string Text;
        bool Answered = false;
        std::optional<HttpParser<true>> Parser{std::in_place};
    };

    void AcceptNext() {
        m_acceptor.async_accept([this](ErrorCode error, tcp::socket socket) {
            if (!error) {
                socket.set_option(tcp::no_delay(true));
                (*m_sessions.insert(std::make_shared<Session>(*this, std::move(socket))).first)->Read();
            }
            if (error == asio::error::operation_aborted) return;
            if (!error) return AcceptNext();
            // Most likely the program has no files left, and the caller waits at the door until there are some again.
            m_pause.expires_after(std::chrono::milliseconds(100));
            // Without the pause, accepting could fail again at once and keep the thread spinning.
            m_pause.async_wait([this](ErrorCode stopped) {
                if (!stopped) AcceptNext();
            });
        });
    }

    void Welcome(int socket, const Request& request) {
        const Peer peer = ++m_lastPeer;
        const auto guarded = [](const auto& handler, auto&&... arguments) {
            if (handler) Guarded("server", [&] { handler(std::forward<decltype(arguments)>(arguments)...); });
        };
        WebSocketLink::Events events;
        // Copies the request itself, though it is a reference here: the original is a local of
        // Take and may be gone when the event comes.
        events.Open = [=, this] { guarded(m_handlers.Opened, peer, request); };
        events.Message = [=, this](std::string message, bool isText) {
            // What still comes from a peer that was sent away concerns nobody.
            if (m_peers.contains(peer)) guarded(m_handlers.Received, peer, std::move(message), isText);
        };
        events.Refused = [=, this](int, const std::string&) { m_peers.erase(peer); };
        events.Closed = [=, this](uint16_t code, const std::string&) {
            // Erasing yields 1 only while the peer is still listed, so the handler hears of each
            // peer's end at most once.
            if (m_peers.erase(peer)) guarded(m_handlers.Closed, peer, code);
        };
        m_peers[peer] =
            WebSocketLink::Accept(m_thread.Context(), socket, request.Target, request.Headers, std::move(events));
    }

    NetworkThread m_thread;  // the last to go, since connections belong to it
    const Handlers m_handlers;
    tcp::acceptor m_acceptor;
    asio::steady_timer m_pause{m_thread.Context()};
    // Read back from the acceptor, which must be declared before it: with port 0 this is the
    // number that the system chose.
    const uint16_t m_port = m_acceptor.local_endpoint().port();
    // Keeps a session alive while it waits for a handler's answer, when no read or write holds it.
    std::unordered_set<std::shared_ptr<Session>> m_sessions;
    std::unordered_map<Peer, std::shared_ptr<WebSocketLink>> m_peers;
    Peer m_lastPeer = 0;
};

LoopbackServer::LoopbackServer(Handlers handlers, uint16_t port)
    : m_host(std::make_unique<Host>(std::move(handlers), port)) {}

// Defined here because unique_ptr needs the complete Host to delete it.
LoopbackServer::~LoopbackServer() = default;

uint16_t LoopbackServer::Port() const {
    return m_host->Port();
}
void LoopbackServer::SendBytes(Peer peer, std::string message) {
    m_host->Send(peer, std::move(message), false);
}
void LoopbackServer::SendText(Peer peer, std::string message) {
    m_host->Send(peer, std::move(message), true);
}
void LoopbackServer::Close(Peer peer, uint16_t code, std::string reason) {
    m_host->Close(peer, code, std::move(reason));
}
void LoopbackServer::Run(std::function<void()> call, std::chrono::milliseconds delay) {
    m_host->Run(std::move(call), delay);
}

}  // namespace Engine
