/*
 * Packs a text as a 16-bit byte count followed by its bytes, and cuts such a text out of a message
 * again.
 */
#include "game/DuveDez/Varnok/Net/KeyValue/NetObject.h"

namespace Varnok {

const NetNone NetNone::Instance;
const NetString NetString::Instance;

NetBytes NetObject::FillDataHeadLength(std::string_view data) {
    if (data.size() > std::numeric_limits<uint16_t>::max())
        throw std::length_error("a text of " + std::to_string(data.size()) + " bytes is too long for a net value");
    // The check above keeps this cast from losing bits. "abc" takes 5 bytes, an empty text 2.
    const auto length = static_cast<uint16_t>(data.size());
    NetBytes bytes(sizeof length + data.size());
    std::memcpy(bytes.data(), &length, sizeof length);
    std::copy(data.begin(), data.end(), bytes.begin() + sizeof length);
    return bytes;
}

std::string NetObject::CutDataHeadLength(NetBytesView data, int32_t& index) {
    // Works on a copy, so a text that is cut short throws without moving the caller's index.
    int32_t at = index;
    const size_t length = NetDataWrapper::DecodeU16(data, at);
    if (data.size() - static_cast<size_t>(at) < length) throw std::out_of_range("a text reaches beyond the message");
    const NetBytesView text = data.subspan(static_cast<size_t>(at), length);
    index = at + static_cast<int32_t>(length);
    return {text.begin(), text.end()};
}

}  // namespace Varnok
