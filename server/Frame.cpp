/*
 * Turns the bytes of a request into a Frame and a reply into bytes. Both ways copy numbers as they
 * lie in memory, Take from the front of a view that shrinks, Append to the end of a string.
 */
#include "server/Frame.h"

#include <bit>
#include <cstring>

#include "game/Tables/Messages/Message.h"

namespace Server {
namespace {

static_assert(std::endian::native == std::endian::little);

// Doesn't check the length: the caller must know that enough bytes are left. Copying allows for
// numbers at odd addresses.
template <class T>
T Take(std::string_view& bytes) {
    T value;
    std::memcpy(&value, bytes.data(), sizeof value);
    bytes.remove_prefix(sizeof value);
    return value;
}

template <class T>
void Append(std::string& bytes, T value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

}  // namespace

std::optional<Frame> Frame::Parse(std::string_view bytes) {
    // 4 + 2 + 8 + 4 bytes, the fixed fields.
    constexpr size_t head = 18;
    if (bytes.size() < head || Take<uint32_t>(bytes) != bytes.size()) return {};
    Frame frame;
    frame.Id = Take<uint16_t>(bytes);
    frame.UserId = Take<uint64_t>(bytes);
    frame.Session = Take<uint32_t>(bytes);
    constexpr std::string_view number = "\xFD\xFF\xFF\xFF\x0F";
    if (bytes.starts_with(number) && bytes.size() >= number.size() + sizeof frame.Number) {
        bytes.remove_prefix(number.size());
        frame.Number = Take<uint32_t>(bytes);
    }
    // Only a view: the caller's bytes must outlive the frame.
    frame.Payload = {reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()};
    return frame;
}

std::string ReplyFrame(uint16_t id, uint32_t errorId, const Msg::Message* message) {
    std::string bytes;
    Append(bytes, id);
    // The type decides how many bytes are written, here four.
    Append(bytes, uint32_t(0));
    Append(bytes, errorId);
    if (message) {
        std::vector<uint8_t> payload;
        message->WriteTo(payload);
        bytes.append(payload.begin(), payload.end());
    }
    return bytes;
}

}  // namespace Server
