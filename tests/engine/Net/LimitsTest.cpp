/*
 * Speaks to a LoopbackServer over plain TCP to see what it does with peers that announce or send
 * too much. Stranger holds one connection and writes raw bytes: an HTTP upgrade and then the head
 * of a frame whose body never follows, or a request without end. The tests then look at the memory
 * in use, or read until the server hangs up.
 */
#include "engine/Net/Limits.h"

#include "engine/Net/LoopbackServer.h"
#include "engine/Net/TcpStream.h"
#include "engine/Platform/Platform.h"
#include "tests/engine/Net/Frames.h"

using namespace Engine;

namespace {

constexpr const char* Upgrade =
    "GET / HTTP/1.1\r\nHost: here\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n"
    "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n";

// Whoever speaks to the server without keeping to its rules.
class Stranger {
public:
    Stranger(const LoopbackServer& server, const std::string& words) : m_stream("127.0.0.1", server.Port()) {
        Say(words);
    }
    // The server may have heard enough before the end.
    void Say(const std::string& words) {
        try {
            m_stream.Send({reinterpret_cast<const uint8_t*>(words.data()), words.size()});
        } catch (const std::runtime_error&) {
        }
    }
    // Up to 4096 bytes of what has arrived; empty once the connection has ended, which is what
    // IsSentAway reads for.
    std::string Hear() {
        uint8_t answer[4096];
        return {answer, answer + m_stream.Receive(answer)};
    }
    // The first bytes of a message of that length.
    void Announce(uint64_t length) {
        // 0x82 is a final binary frame. 0xFF sets the mask bit and the length 127, which says that
        // eight bytes of length follow, highest first; the letters of "mask" serve as the four
        // bytes of the masking key.
        std::string frame = "\x82\xFF";
        for (int shift = 56; shift >= 0; shift -= 8) frame += static_cast<char>(length >> shift);
        Say(frame + "mask");
    }
    // Waits for it; a server that goes on listening shows by a test that doesn't end.
    bool IsSentAway() {
        try {
            while (!Hear().empty()) {
            }
        } catch (const std::exception&) {
        }
        return true;
    }

private:
    TcpStream m_stream;
};

}  // namespace

TEST(NetLimits, MemoryGrowsWithWhatArrivesNotWithWhatIsAnnounced) {
    LoopbackServer server({});
    const uint64_t before = Platform::MemoryInUse();
    std::vector<std::unique_ptr<Stranger>> strangers;
    for (int i = 0; i < 20; ++i) {
        strangers.push_back(std::make_unique<Stranger>(server, Upgrade));
        EXPECT_THAT(strangers.back()->Hear(), testing::StartsWith("HTTP/1.1 101"));
        strangers.back()->Announce(NetLimits::Message - 1);
    }
    // Time for the server to take in the announcements. Room reserved for them would be that of
    // twenty messages, where less than one is allowed.
    FramesFor(std::chrono::milliseconds(100));
    EXPECT_LT(Platform::MemoryInUse(), before + NetLimits::Message);
    strangers.front() = std::make_unique<Stranger>(server, Upgrade);
    strangers.front()->Hear();
    strangers.front()->Announce(uint64_t(4) << 30);
    EXPECT_TRUE(strangers.front()->IsSentAway());
}

TEST(NetLimits, RequestsWithoutMeasureEndTheirConnection) {
    LoopbackServer server({});
    const std::string post = "POST / HTTP/1.1\r\n", chunked = post + "Transfer-Encoding: chunked\r\n\r\n1;",
                      endless(2 * NetLimits::Header, 'x');
    // A body of too great a length, a header line of twice NetLimits::Header, and a chunk whose
    // extension after "1;" never ends.
    for (const std::string& request :
         {post + "Content-Length: 99999999999\r\n\r\n", post + "Name: " + endless, chunked + endless})
        EXPECT_TRUE(Stranger(server, request).IsSentAway()) << request.substr(0, 60);
}
