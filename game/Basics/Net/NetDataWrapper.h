#pragma once

#include <bit>
#include <concepts>
#include <cstring>
#include <stdexcept>

#include "game/Basics/Net/NetDataUtils.h"
#include "game/Tables/Messages/Message.h"

namespace Varnok {

// The frames around the messages, all numbers little-endian. Main thread only.
//     to the server:    int32 length of the rest, uint16 message id, uint64 user id, uint32 session value, message
//     from the server:  uint16 message id, uint32 spare, uint32 error id, message
// Before the messages of a player who has logged in stands a number, by which the server tells what is sent again from
// what is new. To a server that doesn't know it, it is an unknown field.
class NetDataWrapper {
public:
    static constexpr size_t ClientHead = 18, ServerHead = 10;

    // Empty when there is no message. A frame to send may hold passwords; nothing of it may go to a log.
    static NetBytes Encode(uint16_t netID, uint64_t userID, const Msg::Message* message, uint32_t number = 0);

    // Reads the message of a frame into an empty one. False when the frame is shorter than its head; both ids are then
    // 0. An error id doesn't keep the message from being read. Throws Msg::DecodeError when the message is damaged.
    static bool Decode(NetBytesView bytes, Msg::Message& message, uint16_t& netID, uint32_t& errorID);
    // The same for a new message, null for a short frame. Where the ids are signed, they are -1 then.
    template <class T, std::integral NetID, std::integral ErrorID>
    static std::shared_ptr<T> Decode(NetBytesView bytes, NetID& netID, ErrorID& errorID) {
        static_assert(sizeof(NetID) == 2 && sizeof(ErrorID) == 4);
        auto message = std::make_shared<T>();
        uint16_t id = 0;
        uint32_t error = 0;
        const bool whole = Decode(bytes, *message, id, error);
        netID = !whole && std::is_signed_v<NetID> ? NetID(-1) : static_cast<NetID>(id);
        errorID = !whole && std::is_signed_v<ErrorID> ? ErrorID(-1) : static_cast<ErrorID>(error);
        return whole ? message : nullptr;
    }

    // False for less than 3 bytes, which are no frame at all.
    template <std::integral NetID>
    static bool DecodeNetID(NetBytesView bytes, NetID& netID) {
        static_assert(sizeof(NetID) == 2);
        const bool readable = bytes.size() >= 3;
        netID = readable ? Read<NetID>(bytes, 0) : std::is_signed_v<NetID> ? NetID(-1) : NetID(0);
        return readable;
    }

    // The server's reason to refuse, in a frame with a whole head.
    static uint32_t ErrorOf(NetBytesView bytes) { return Read<uint32_t>(bytes, 6); }

    // The session value of the last login: it proves who sends a frame.
    static void SetSpecial(uint32_t special) { ms_Special = special; }
    static uint32_t GetSpecial() { return ms_Special; }

    // Messages with these ids carry passwords, tokens, session values or identity numbers.
    static bool IsSecret(int32_t netID) { return (netID >= 0 && netID <= 11) || netID == 188 || netID == 189; }

    static NetBytes Encode16(uint16_t data) { return Written(data); }
    static NetBytes Encode32(uint32_t data) { return Written(data); }
    static NetBytes Encode64(uint64_t data) { return Written(data); }
    // These move the index past what they read, and throw std::out_of_range where the data ends before.
    static uint16_t DecodeU16(NetBytesView data, int32_t& index) { return ReadNext<uint16_t>(data, index); }
    static int16_t Decode16(NetBytesView data, int32_t& index) { return ReadNext<int16_t>(data, index); }
    static uint32_t DecodeU32(NetBytesView data, int32_t& index) { return ReadNext<uint32_t>(data, index); }
    static int32_t Decode32(NetBytesView data, int32_t& index) { return ReadNext<int32_t>(data, index); }
    static uint64_t DecodeU64(NetBytesView data, int32_t& index) { return ReadNext<uint64_t>(data, index); }
    static int64_t Decode64(NetBytesView data, int32_t& index) { return ReadNext<int64_t>(data, index); }

    // Any number, at any place.
    template <class T>
    static T Read(NetBytesView data, size_t index) {
        static_assert(std::endian::native == std::endian::little && std::is_arithmetic_v<T>);
        if (index > data.size() || data.size() - index < sizeof(T))
            throw std::out_of_range("a number reaches beyond the end of the message");
        T value;
        std::memcpy(&value, data.data() + index, sizeof value);
        return value;
    }
    template <class T>
    static T ReadNext(NetBytesView data, int32_t& index) {
        const T value = Read<T>(data, static_cast<size_t>(index));
        index += static_cast<int32_t>(sizeof(T));
        return value;
    }
    template <class T>
    static NetBytes Written(T value) {
        NetBytes bytes(sizeof value);
        std::memcpy(bytes.data(), &value, sizeof value);
        return bytes;
    }

private:
    static uint32_t ms_Special;
};

}  // namespace Varnok
