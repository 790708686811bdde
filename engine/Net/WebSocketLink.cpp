/*
 * Runs one WebSocket connection on Boost.Beast as a chain of asynchronous steps, with TLS or
 * without. A client's link resolves, connects, secures and upgrades, while a server's link only
 * answers the upgrade; both meet in Opened, which starts the writing and the reading. Send and
 * Close post their work to the stream's executor, and messages wait in m_queue until the opening
 * is done and the ones before them have gone out. Each pending step holds a shared pointer to the
 * link, so it lives at least until the last handler has returned.
 */
#include "engine/Net/WebSocketLink.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/http/empty_body.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <deque>

#include "engine/Net/Limits.h"
#include "engine/Net/NetworkThread.h"
#include "engine/Net/Tls.h"

namespace Engine {
namespace {

namespace asio = boost::asio;
namespace http = boost::beast::http;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using ErrorCode = boost::system::error_code;

// For a client this covers resolving, connecting, TLS and upgrade together, since Connect sets the
// limit only once.
constexpr auto OpeningTime = std::chrono::seconds(20);
constexpr auto ClosingTime = std::chrono::seconds(5);
constexpr uint16_t Lost = 1006;

using TlsStream = asio::ssl::stream<tcp::socket>;

// Over a plain stream, or an encrypted one.
template <class Stream>
class Link : public WebSocketLink, public std::enable_shared_from_this<Link<Stream>> {
public:
    template <class... A>
    explicit Link(Events events, A&&... stream)
        : m_events(std::move(events)), m_stream(std::forward<A>(stream)...), m_timer(m_stream.get_executor()) {
        m_stream.read_message_max(NetLimits::Message);
        m_stream.auto_fragment(false);
        m_stream.write_buffer_bytes(64 * 1024);
    }

    void Connect(const Url& url, std::chrono::milliseconds pingInterval) {
        m_pingInterval = pingInterval;
        Limit(OpeningTime);
        m_resolver.emplace(m_stream.get_executor());
        m_resolver->async_resolve(
            url.Host, std::to_string(url.Port),
            [self = this->shared_from_this(), url](ErrorCode error, const tcp::resolver::results_type& found) {
                // Drop may have run while this step was under way. Refuse then returns without
                // reporting anything.
                if (error || self->m_ended) return self->Refuse(error);
                asio::async_connect(self->Socket(), found, [self, url](ErrorCode error, const tcp::endpoint&) {
                    if (error || self->m_ended) return self->Refuse(error);
                    self->Secure(url);
                });
            });
    }

    void Accept(const std::string& target, const HttpHeaders& headers) {
        http::request<http::empty_body> request(http::verb::get, target, 11);
        // insert keeps several headers of the same name, where set would leave only the last.
        for (const auto& [name, value] : headers) request.insert(name, value);
        Limit(OpeningTime);
        m_stream.async_accept(request, [self = this->shared_from_this()](ErrorCode error) { self->Opened(error); });
    }

    void Send(std::string message, bool isText) override {
        OnThread([message = std::move(message), isText](Link& link) mutable {
            if (link.m_ended || link.m_closing) return;
            link.m_queue.push_back({std::move(message), isText});
            // The message being written stays at the front until its write has ended. So a size of
            // 1 means that no write is under way, and the stream allows only one at a time.
            if (link.m_open && link.m_queue.size() == 1) link.Write();
        });
    }

    void Close(uint16_t code, std::string reason) override {
        OnThread([code, reason = std::move(reason)](Link& link) {
            if (link.m_ended || link.m_closing) return;
            // Reading goes on until the stream ends, but what it brings finds no callback any
            // more.
            link.m_events = {};
            if (!link.m_open) return link.Drop();
            link.m_closing = true;
            link.m_farewell.code = code;
            // A reason travels in at most 123 bytes.
            link.m_farewell.reason = boost::beast::string_view(reason).substr(0, 123);
            link.Limit(ClosingTime);
            // With messages still queued, the handler in Write says farewell after the last of
            // them. The limit above covers both.
            if (link.m_queue.empty()) link.SayFarewell();
        });
    }

private:
    struct Message {
        std::string Data;
        bool IsText;
    };

    template <class F>
    void OnThread(F call) {
        // post never runs the call inside its caller, so a Send or Close made from within an event
        // waits until the current handler has returned.
        asio::post(m_stream.get_executor(),
                   [self = this->shared_from_this(), call = std::move(call)]() mutable { call(*self); });
    }

    // Gives the current step a limit; the connection is dropped after it.
    void Limit(std::chrono::seconds time) {
        // A new expiry cancels the wait before it, whose handler then gets an error and returns.
        m_timer.expires_after(time);
        m_timer.async_wait([self = this->shared_from_this()](ErrorCode error) {
            if (error) return;
            // Reports the timeout during the opening. On an open link it does nothing, and the
            // Drop below ends a closing that takes too long.
            self->Refuse(asio::error::timed_out);
            self->Drop();
        });
    }

    tcp::socket& Socket() { return boost::beast::get_lowest_layer(m_stream); }

    void Secure(const Url& url) {
        Socket().set_option(tcp::no_delay(true));
        // Decided at compile time, because a plain socket has no TLS handshake to call.
        if constexpr (std::is_same_v<Stream, TlsStream>) {
            ExpectHost(m_stream.next_layer(), url.Host);
            m_stream.next_layer().async_handshake(asio::ssl::stream_base::client,
                                                  [self = this->shared_from_this(), url](ErrorCode error) {
                                                      if (error || self->m_ended) return self->Refuse(error);
                                                      self->Handshake(url);
                                                  });
        } else {
            Handshake(url);
        }
    }

    void Handshake(const Url& url) {
        m_stream.async_handshake(m_response, url.Authority(), url.Target,
                                 [self = this->shared_from_this()](ErrorCode error) { self->Opened(error); });
    }

    void Opened(ErrorCode error) {
        if (error || m_ended) return Refuse(error);
        m_timer.cancel();
        m_open = true;
        // The stream pings after half of its idle time.
        m_stream.set_option(websocket::stream_base::timeout{
            ClosingTime, m_pingInterval.count() > 0 ? 2 * m_pingInterval : websocket::stream_base::none(), true});
        if (m_events.Open) m_events.Open();
        // Sends what was queued during the opening. No write can be under way yet, as Send starts
        // one only once m_open is set.
        if (!m_queue.empty()) Write();
        Read();
    }

    void Refuse(ErrorCode error) {
        if (m_ended || m_open) return;
        // Taken out first, because Drop empties m_events.
        const auto refused = std::move(m_events.Refused);
        Drop();
        if (!refused) return;
        if (error == websocket::error::upgrade_declined)
            refused(m_response.result_int(), std::string(m_response.reason()));
        else
            refused(0, error.message());
    }

    // Piece by piece: a read of the whole message would make room at once for what its frame announces.
    void Read() {
        m_stream.async_read_some(asio::buffer(m_piece),
                                 [self = this->shared_from_this()](ErrorCode error, size_t count) {
                                     // A message of 150,000 bytes takes at least three pieces of
                                     // up to 65,536 bytes, gathered in m_message until the stream
                                     // calls it done.
                                     self->m_message.append(self->m_piece.data(), count);
                                     self->Received(error);
                                 });
    }

    void Received(ErrorCode error) {
        if (m_ended) return;
        if (!error) {
            if (!m_stream.is_message_done()) return Read();
            std::string message = std::exchange(m_message, {});
            if (m_events.Message) m_events.Message(std::move(message), m_stream.got_text());
            return Read();
        }
        const auto closed = std::move(m_events.Closed);
        // The stream answers a close frame before it ends the read.
        Drop();
        // Empty after a Close from this side, which has cleared the events.
        if (!closed) return;
        if (error == websocket::error::closed)
            closed(m_stream.reason().code, std::string(m_stream.reason().reason.c_str()));
        else
            closed(Lost, error.message());
    }

    void Write() {
        m_stream.text(m_queue.front().IsText);
        m_stream.async_write(asio::buffer(m_queue.front().Data),
                             [self = this->shared_from_this()](ErrorCode error, size_t) {
                                 if (error || self->m_ended) return;  // reading reports the end
                                 // The write reads the data in place, so the message may go only
                                 // now. Sends that came meanwhile were added at the back, which
                                 // leaves the front of a deque where it is.
                                 self->m_queue.pop_front();
                                 if (!self->m_queue.empty()) return self->Write();
                                 if (self->m_closing) self->SayFarewell();
                             });
    }

    void SayFarewell() {
        m_stream.async_close(m_farewell, [self = this->shared_from_this()](ErrorCode) { self->Drop(); });
    }

    // Ends the link for good. It may run twice, as it does after a timeout in the opening. Closing
    // the socket makes pending operations finish with an error, and their handlers then let go of
    // the link. Clearing the events frees whatever they had captured.
    void Drop() {
        m_ended = true;
        m_events = {};
        m_timer.cancel();
        if (m_resolver) m_resolver->cancel();
        ErrorCode ignored;
        Socket().close(ignored);
    }

    Events m_events;
    // Opened doubles it for the stream's idle limit: 10 seconds give 20, with a ping after 10
    // quiet ones. It stays 0 on an accepted link, which then has no idle limit.
    websocket::stream_base::duration m_pingInterval{0};
    // Has to stand before m_timer, which takes its executor from it in the constructor. The false
    // leaves out compression by the deflate extension.
    websocket::stream<Stream, false> m_stream;
    asio::steady_timer m_timer;
    std::optional<tcp::resolver> m_resolver;
    websocket::response_type m_response;
    websocket::close_reason m_farewell;
    bool m_open = false, m_closing = false, m_ended = false;
    std::deque<Message> m_queue;
    std::string m_message;
    std::array<char, 64 * 1024> m_piece;
};

}  // namespace

std::shared_ptr<WebSocketLink> WebSocketLink::Connect(const Url& url, std::chrono::milliseconds pingInterval,
                                                      Events events) {
    const auto start = [&](const auto& link) -> std::shared_ptr<WebSocketLink> {
        // Posted, so that the opening runs on the network thread, and ahead of any Send or Close
        // that the caller makes with the returned link.
        asio::post(NetworkThread::OfClients(), [=] { link->Connect(url, pingInterval); });
        return link;
    };
    tcp::socket socket(NetworkThread::OfClients());
    if (url.Scheme == "wss")
        return start(std::make_shared<Link<TlsStream>>(std::move(events), std::move(socket), TlsContext()));
    return start(std::make_shared<Link<tcp::socket>>(std::move(events), std::move(socket)));
}

std::shared_ptr<WebSocketLink> WebSocketLink::Accept(asio::io_context& context, int socket, const std::string& target,
                                                     const HttpHeaders& headers, Events events) {
    // The tcp::socket takes over the descriptor and closes it in the end.
    auto link = std::make_shared<Link<tcp::socket>>(std::move(events), tcp::socket(context, tcp::v4(), socket));
    // Called directly, not posted, so it must not run at the same time as handlers of this
    // context. It needs the finished shared pointer, as its steps call shared_from_this.
    link->Accept(target, headers);
    return link;
}

}  // namespace Engine
