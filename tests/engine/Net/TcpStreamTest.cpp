/*
 * Checks a TcpStream against a RawPeer: a full exchange, a Close from another thread and a refused
 * connection.
 */
#include "engine/Net/TcpStream.h"

#include "tests/engine/Net/RawPeer.h"

using namespace Engine;

TEST(TcpStream, SendsReceivesAndEnds) {
    const RawPeer peer("pong");
    TcpStream stream("127.0.0.1", peer.Number());
    stream.SetNoDelay(true);
    // RawPeer reads on until a blank line, so the request must end with one.
    constexpr std::string_view Request = "ping\r\n\r\n";
    stream.Send({reinterpret_cast<const uint8_t*>(Request.data()), Request.size()});
    std::string received;
    // Smaller than "pong", so the answer takes at least two calls.
    uint8_t buffer[3];
    while (const size_t count = stream.Receive(buffer)) received.append(buffer, buffer + count);
    EXPECT_EQ(received, "pong");

    // Closed from elsewhere, a waiting call returns.
    TcpStream waiting("127.0.0.1", peer.Number());
    std::thread closer([&] { waiting.Close(); });
    EXPECT_EQ(waiting.Receive(buffer), 0u);
    closer.join();

    // Bound but not listening, so connecting is refused.
    const LocalPort nobody;
    EXPECT_THROW(TcpStream("127.0.0.1", nobody.Number()), std::runtime_error);
}
