/*
 * Sends HTTP requests on the network thread and reports to the main thread. Each exchange waits in
 * its server's queue until a place is free, then goes through Connect, Write, Read and Take, where
 * the end of one asynchronous operation starts the next. A redirection leads back to Connect.
 * Whatever happens, End closes the call: it hands over the result, wakes those who wait, posts the
 * callback and gives the place to the next in the queue. A null m_call marks an exchange that has
 * ended, so late handlers check it first.
 */
#include "engine/Net/Http.h"

#include <sys/socket.h>

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>
#include <deque>

#include "engine/Core/MainThread.h"
#include "engine/Net/HttpParser.h"
#include "engine/Net/NetworkThread.h"
#include "engine/Net/Tls.h"
#include "engine/Net/Url.h"

namespace Engine {
namespace {

namespace asio = boost::asio;
using asio::ip::tcp;
using ErrorCode = boost::system::error_code;

constexpr int MaxRedirections = 10;
constexpr auto IdleTime = std::chrono::seconds(20);

// Atomic because the setter may run on another thread than StartWaiting, which reads it.
std::atomic<int> s_maxConnections = 3;

// A plain or encrypted stream of bytes. It must outlive its running operations.
class Connection {
public:
    using Handler = std::function<void(ErrorCode, size_t)>;

    explicit Connection(const Url& url) : Socket(NetworkThread::OfClients()), IdleTimer(Socket.get_executor()) {
        if (url.Scheme != "https") return;
        Tls.emplace(Socket, TlsContext());
        ExpectHost(*Tls, url.Host);
    }
    void Write(const std::array<asio::const_buffer, 2>& data, Handler done) {
        if (Tls)
            asio::async_write(*Tls, data, std::move(done));
        else
            asio::async_write(Socket, data, std::move(done));
    }
    void ReadSome(asio::mutable_buffer data, Handler done) {
        if (Tls)
            Tls->async_read_some(data, std::move(done));
        else
            Socket.async_read_some(data, std::move(done));
    }
    // False when the server has closed it, or says what nobody asked for.
    bool IsReusable() {
        char next;
        // Peeks without waiting: 0 means closed and 1 means unexpected data. Only an error of
        // EAGAIN tells of an open connection with nothing to read.
        return recv(Socket.native_handle(), &next, 1, MSG_PEEK | MSG_DONTWAIT) < 0 && errno == EAGAIN;
    }
    void Close() {
        ErrorCode ignored;
        Socket.close(ignored);
    }

    tcp::socket Socket;
    // Refers to Socket, so it has to be declared after it and is destroyed before it.
    std::optional<asio::ssl::stream<tcp::socket&>> Tls;
    asio::steady_timer IdleTimer;
};

// Requests and connections of one server. Touched on the network thread only.
struct Server {
    int Active = 0;
    std::deque<std::shared_ptr<HttpExchange>> Waiting;
    std::vector<std::shared_ptr<Connection>> Idle;
};

Server& ServerOf(const Url& url) {
    static auto& servers = *new std::map<std::string, Server>;  // outlives the network thread
    // Makes an empty entry for a new server. Entries are never removed and a map doesn't move
    // them, so references to them stay valid.
    return servers[url.Scheme + "://" + url.Authority()];
}

bool IsOneLine(std::string_view text) {
    // The length is given because the null character would otherwise end the literal.
    return text.find_first_of(std::string_view("\r\n\0", 3)) == std::string_view::npos;
}

}  // namespace

asio::ssl::context& TlsContext() {
    static auto* context = [] {
        auto* created = new asio::ssl::context(asio::ssl::context::tls_client);
        created->set_default_verify_paths();
        // The handshake fails without a certificate that the system's authorities vouch for. This
        // doesn't cover the host's name, which is why Connection calls ExpectHost for each stream.
        created->set_verify_mode(asio::ssl::verify_peer);
        return created;
    }();
    return *context;
}

// The network's side of a call. Lives as long as an operation of it runs.
class HttpExchange : public std::enable_shared_from_this<HttpExchange> {
public:
    // The method is copied because a redirection may change it while the request stays as it was.
    // m_call must be declared before m_method, which is read from it.
    explicit HttpExchange(std::shared_ptr<HttpCall> call)
        : m_call(std::move(call)),
          m_method(m_call->m_request.Method),
          m_connectTimer(NetworkThread::OfClients()),
          m_timer(NetworkThread::OfClients()) {}
    // Whatever drops the exchange, the caller hears of it.
    ~HttpExchange() { End(HttpState::Error, "the request was dropped"); }

    // The exchange owns the call, but the call only observes the exchange, so they don't keep each
    // other alive. Pending operations hold the exchange instead.
    static std::shared_ptr<HttpCall> Send(HttpRequest request) {
        auto call = std::make_shared<HttpCall>();
        call->m_request = std::move(request);
        auto exchange = std::make_shared<HttpExchange>(call);
        call->m_exchange = exchange;
        asio::post(NetworkThread::OfClients(), [exchange = std::move(exchange)] { exchange->Queue(); });
        return call;
    }

    // The first end counts.
    void End(HttpState state, std::string error = {}) {
        if (!m_call) return;
        m_timer.cancel();
        m_connectTimer.cancel();
        // Null after KeepConnection, so a connection that is kept stays open. Otherwise closing
        // makes pending operations end with an error and let go of the exchange.
        if (m_connection) m_connection->Close();
        if (state == HttpState::Finished) m_call->m_response = std::move(m_parser->Message);
        m_call->m_error = std::move(error);
        // Posted first, so that whoever waits for the end finds the callback in the next frame. What the callbacks hold
        // is given up on the main thread.
        const std::shared_ptr<HttpCall> ended = std::move(m_call);
        MainThread::Post([call = ended] {
            // The main thread may get here before m_state is set below.
            call->Wait();
            call->m_request.OnProgress = nullptr;
            if (const auto finished = std::exchange(call->m_request.OnFinished, nullptr)) finished(*call);
        });
        // Response and error must be in place by now, since a thread in Wait may read them at
        // once.
        ended->m_state = state;
        ended->m_state.notify_all();
        // An exchange that ends while still queued has no place to give back.
        if (m_active) {
            m_active = false;
            --ServerOf(m_url).Active;
            StartWaiting(m_url);
        }
    }

private:
    // Tells whether to go on after a step.
    bool Continues(ErrorCode error) {
        // After an abort or a timeout the operations still report their errors; with m_call gone
        // these are ignored.
        if (m_call && error) End(HttpState::Error, error.message());
        return m_call != nullptr;
    }

    void Queue() {
        if (!m_call) return;
        const HttpRequest& request = m_call->m_request;
        const auto url = Url::Parse(request.Url);
        if (!url || !url->Scheme.starts_with("http"))
            return End(HttpState::Error, "not an HTTP address: " + request.Url);
        // A line break in a name or value would start a header line of its own, and a space in the
        // method would split the request line.
        bool valid = IsOneLine(request.Method) && request.Method.find(' ') == std::string::npos;
        for (const auto& [name, value] : request.Headers) valid = valid && IsOneLine(name) && IsOneLine(value);
        if (!valid) return End(HttpState::Error, "the request has a line break in its header");
        m_url = *url;
        ServerOf(m_url).Waiting.push_back(shared_from_this());
        StartWaiting(m_url);
    }

    static void StartWaiting(const Url& url) {
        Server& server = ServerOf(url);
        while (!server.Waiting.empty() && server.Active < s_maxConnections) {
            const auto next = std::move(server.Waiting.front());
            server.Waiting.pop_front();
            // A call that was aborted in the queue is skipped and takes no place.
            if (next->m_call) next->Start();
        }
    }

    void Start() {
        ++ServerOf(m_url).Active;
        m_active = true;
        m_call->m_state = HttpState::Processing;
        // Runs from here to the end, redirections included; the time spent in the queue doesn't
        // count.
        m_timer.expires_after(m_call->m_request.Timeout);
        m_timer.async_wait([self = shared_from_this()](ErrorCode error) {
            if (!error) self->End(HttpState::TimedOut, "the request timed out");
        });
        Connect();
    }

    void Connect() {
        m_parser.emplace();
        // The answer to HEAD may announce a length, but no body follows, and the parser would wait
        // for it.
        if (m_method == "HEAD") m_parser->skip(true);
        m_received.clear();

        auto& idle = ServerOf(m_url).Idle;
        while (!idle.empty()) {
            // The one used last comes first. Those that turn out to be closed are dropped on the
            // way.
            m_connection = std::move(idle.back());
            idle.pop_back();
            m_connection->IdleTimer.cancel();
            if (m_connection->IsReusable()) return Write();
        }

        m_connection = std::make_shared<Connection>(m_url);
        // Covers looking up the name, connecting and the handshake, until Write cancels it. A
        // redirection that needs a new connection gets the full time again.
        m_connectTimer.expires_after(m_call->m_request.ConnectTimeout);
        m_connectTimer.async_wait([self = shared_from_this()](ErrorCode error) {
            if (!error) self->End(HttpState::ConnectTimedOut, "no connection in time");
        });
        m_resolver.async_resolve(
            m_url.Host, std::to_string(m_url.Port),
            [self = shared_from_this()](ErrorCode error, const tcp::resolver::results_type& found) {
                if (self->Continues(error)) self->Connect(found);
            });
    }

    void Connect(const tcp::resolver::results_type& addresses) {
        // The common last step: called directly for a plain connection or a failure, and after the
        // handshake for an encrypted one.
        const auto ready = [self = shared_from_this()](ErrorCode error) {
            if (self->Continues(error)) self->Write();
        };
        asio::async_connect(m_connection->Socket, addresses,
                            [self = shared_from_this(), ready](ErrorCode error, const tcp::endpoint&) {
                                Connection& connection = *self->m_connection;
                                if (error || !connection.Tls) return ready(error);
                                connection.Tls->async_handshake(asio::ssl::stream_base::client, ready);
                            });
    }

    void Write() {
        m_connectTimer.cancel();
        const HttpRequest& request = m_call->m_request;
        // A member, since the text must last until the asynchronous write has ended.
        m_header = m_method + " " + m_url.Target + " HTTP/1.1\r\n";
        const auto add = [&](std::string_view name, std::string_view value) {
            // What the request names itself takes the place of the default.
            if (!request.Headers.Find(name)) m_header.append(name).append(": ").append(value).append("\r\n");
        };
        add("Host", m_url.Authority());
        add("Connection", request.KeepAlive ? "keep-alive" : "close");
        if (request.NoCache) add("Cache-Control", "no-cache");
        // An empty POST still says Content-Length: 0, while a GET without a body says nothing.
        if (m_hasBody && (!request.Body.empty() || m_method == "POST"))
            add("Content-Length", std::to_string(request.Body.size()));
        for (const auto& [name, value] : request.Headers) {
            // Another server has no business with what proves who the player is.
            if (m_leftServer && (HttpHeaders::SameName(name, "Authorization") || HttpHeaders::SameName(name, "Cookie")))
                continue;
            m_header += name + ": " + value + "\r\n";
        }
        m_header += "\r\n";
        const asio::const_buffer body = m_hasBody ? asio::buffer(request.Body) : asio::const_buffer();
        // A server may answer and close before it has taken the whole body, so a failure shows when reading.
        m_connection->Write({asio::buffer(m_header), body},
                            [self = shared_from_this()](ErrorCode, size_t) { self->Read(); });
    }

    void Read() {
        if (!m_call) return;
        const size_t held = m_received.size();
        // New bytes go behind those not yet parsed. With 100 held and 500 read, the size goes from
        // 100 to 65636 and then to 600.
        m_received.resize(held + ReadSize);
        m_connection->ReadSome(asio::buffer(m_received.data() + held, ReadSize),
                               [self = shared_from_this(), this, held](ErrorCode error, size_t count) {
                                   m_received.resize(held + count);
                                   if (m_call) Take(error);
                               });
    }

    void Take(ErrorCode error) {
        ErrorCode bad;
        m_parser->Feed(m_received, bad);
        // The end of the connection may be the end of the body.
        if (!bad && !m_parser->is_done() && m_parser->is_header_done() && error == asio::error::eof)
            m_parser->put_eof(bad);
        if (!Continues(bad)) return;
        if (m_parser->is_header_done() && m_parser->Message.Status / 100 == 1) {
            m_parser.emplace();  // a preliminary answer
            // The bytes behind it may already hold the real answer, so they are parsed before more
            // is read.
            return Take(error);
        }
        if (!m_parser->is_done()) {
            // The error counts only now: an answer that is complete stands, even if the connection
            // broke right after it.
            if (!Continues(error)) return;
            ReportProgress();
            return Read();
        }
        if (Redirect()) return;
        ReportProgress();
        // Before End, which starts the next in the queue: that one can then use this connection.
        KeepConnection();
        End(HttpState::Finished);
    }

    bool Redirect() {
        const int status = m_parser->Message.Status;
        const std::string* location = m_parser->Message.Headers.Find("Location");
        if (!location || (status != 301 && status != 302 && status != 303 && status != 307 && status != 308))
            return false;
        const auto url = m_url.Follow(*location);
        // When false is returned, the caller gets the redirecting answer itself. That happens to
        // the 11th in a row, as 11 > 10.
        if (!url || !url->Scheme.starts_with("http") || ++m_redirections > MaxRedirections) return false;
        // A POST answered with 302 becomes a GET without a body; with 307 or 308 method and body
        // are sent again.
        if (status == 303 || (status <= 302 && m_method == "POST")) {
            if (m_method != "HEAD") m_method = "GET";
            m_hasBody = false;
        }
        // Has to come before m_url changes, as it files the connection under the old server.
        KeepConnection();
        if (m_connection) m_connection->Close();
        // Stays true even when a later redirection leads back to the first server.
        m_leftServer = m_leftServer || url->Scheme != m_url.Scheme || url->Authority() != m_url.Authority();
        // It moves on without queueing again: its turn has come already.
        --ServerOf(m_url).Active;
        StartWaiting(m_url);
        m_url = *url;
        // This may exceed the limit: with 3 allowed and 3 active it makes 4, and queued requests
        // wait until fewer than 3 are left.
        ++ServerOf(m_url).Active;
        Connect();
        return true;
    }

    void KeepConnection() {
        // Bytes left over after the answer belong to no request, and the next answer on this
        // connection would begin with them.
        if (!m_call->m_request.KeepAlive || !m_parser->keep_alive() || !m_received.empty()) return;
        auto& idle = ServerOf(m_url).Idle;
        m_connection->IdleTimer.expires_after(IdleTime);
        // The pointer is only compared, never followed. When Connect takes the connection, it
        // cancels the timer, and the error keeps the handler from doing anything.
        m_connection->IdleTimer.async_wait([&idle, kept = m_connection.get()](ErrorCode error) {
            if (!error) std::erase_if(idle, [&](const auto& connection) { return connection.get() == kept; });
        });
        idle.push_back(std::exchange(m_connection, nullptr));
    }

    void ReportProgress() {
        if (!m_call->m_request.OnProgress || m_parser->Message.Body.empty()) return;
        m_call->m_received = static_cast<int64_t>(m_parser->Message.Body.size());
        // 0 when the server hasn't told the length.
        m_call->m_total = static_cast<int64_t>(m_parser->content_length().value_or(0));
        // One report a frame is enough; it tells the newest numbers.
        if (m_call->m_progressPosted.exchange(true)) return;
        MainThread::Post([call = m_call] {
            // Cleared before the numbers are read, so that newer ones arriving from now on post
            // another report.
            call->m_progressPosted = false;
            if (call->m_request.OnProgress) call->m_request.OnProgress(call->m_received, call->m_total);
        });
    }

    static constexpr size_t ReadSize = 64 * 1024;

    std::shared_ptr<HttpCall> m_call;  // null once the call has ended
    Url m_url;
    std::string m_method;
    bool m_hasBody = true;
    bool m_active = false;
    bool m_leftServer = false;
    int m_redirections = 0;
    asio::steady_timer m_connectTimer, m_timer;
    tcp::resolver m_resolver{NetworkThread::OfClients()};
    std::shared_ptr<Connection> m_connection;
    std::string m_header;
    std::string m_received;
    std::optional<HttpParser<false>> m_parser;
};

void HttpCall::Wait() const {
    // Waking up isn't enough, as the state also changes when processing begins. Relies on the
    // states of a running call coming before Finished.
    for (HttpState state = m_state; state < HttpState::Finished; state = m_state) m_state.wait(state);
}

void HttpCall::Abort() {
    asio::post(NetworkThread::OfClients(), [exchange = m_exchange] {
        // Nothing happens if the exchange is gone or has ended meanwhile; the call keeps the
        // result it has.
        if (const auto running = exchange.lock()) running->End(HttpState::Aborted);
    });
}

std::shared_ptr<HttpCall> Http::Send(HttpRequest request) {
    return HttpExchange::Send(std::move(request));
}

void Http::SetMaxConnectionsPerServer(int count) {
    // With 0 no request would ever start, so such a count is ignored. A higher limit shows when
    // the next request is queued or ends; a lower one doesn't stop those that run.
    if (count >= 1) s_maxConnections = count;
}

int Http::MaxConnectionsPerServer() {
    return s_maxConnections;
}

}  // namespace Engine
