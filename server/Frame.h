#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace Msg {
class Message;
}

namespace Server {

// What a client sends: int32 length of the rest, uint16 message id, uint64 user id, uint32 session value, message. All
// numbers are little-endian. Before the message, as a field that no message has, may stand the number of the request.
struct Frame {
    uint16_t Id;
    uint64_t UserId;
    uint32_t Session;
    uint32_t Number = 0;  // 0: it has none
    std::span<const uint8_t> Payload;

    // Nothing for bytes that aren't exactly one frame.
    static std::optional<Frame> Parse(std::string_view bytes);
};

// What a client gets: uint16 message id, uint32 spare, uint32 error id, message. Without a message it is an empty one.
std::string ReplyFrame(uint16_t id, uint32_t errorId, const Msg::Message* message);

}  // namespace Server
