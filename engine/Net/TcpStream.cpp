/*
 * Wraps a blocking Boost socket: the constructor resolves and connects, and Close, from another
 * thread, wakes a waiting Receive through shutdown and a shared flag.
 */
#include "engine/Net/TcpStream.h"

#include <sys/socket.h>

#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/write.hpp>

namespace Engine {

namespace asio = boost::asio;
using asio::ip::tcp;

struct TcpStream::Socket {
    // Never run, as blocking calls don't need it, but the socket must be built on it and destroyed
    // before it.
    asio::io_context Context;
    tcp::socket Tcp{Context};
    std::atomic<bool> Closed = false;
};

TcpStream::TcpStream(const std::string& host, uint16_t port) : m_socket(std::make_unique<Socket>()) {
    asio::connect(m_socket->Tcp, tcp::resolver(m_socket->Context).resolve(tcp::v4(), host, std::to_string(port)));
}

TcpStream::~TcpStream() = default;

void TcpStream::Send(std::span<const uint8_t> data) {
    asio::write(m_socket->Tcp, asio::buffer(data.data(), data.size()));
}

size_t TcpStream::Receive(std::span<uint8_t> buffer) {
    boost::system::error_code error;
    const size_t count = m_socket->Tcp.read_some(asio::buffer(buffer.data(), buffer.size()), error);
    // Checked before the error, since a shutdown of our own isn't a failure to throw.
    if (m_socket->Closed) return 0;
    if (error && error != asio::error::eof) throw boost::system::system_error(error);
    return count;
}

void TcpStream::SetNoDelay(bool enabled) {
    m_socket->Tcp.set_option(tcp::no_delay(enabled));
}

void TcpStream::Close() {
    // Set before the shutdown, so that a Receive woken by it already sees the flag.
    m_socket->Closed = true;
    // Closing proper waits for the destructor: another thread may be inside a call.
    shutdown(m_socket->Tcp.native_handle(), SHUT_RDWR);
}

}  // namespace Engine
