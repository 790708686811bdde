/*
 * Puts the head on outgoing messages and takes it off incoming ones. Encode leaves room for the
 * head, lets the message write itself behind it and fills the head in last, since the length is
 * known only then. It stamps the frame with ms_Special, so SetSpecial has to run before a frame
 * that needs the session value. Decode sets both ids before it touches the message.
 */
#include "game/Basics/Net/NetDataWrapper.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

template <class T>
void Write(NetBytes& bytes, size_t index, T value) {
    std::memcpy(bytes.data() + index, &value, sizeof value);
}

}  // namespace

uint32_t NetDataWrapper::ms_Special = 0;

NetBytes NetDataWrapper::Encode(uint16_t netID, uint64_t userID, const Msg::Message* message, uint32_t number) {
    if (!message) {
        LogManager::Error("NetDataWrapper encode message is null!");
        return {};
    }
    // Offset of the session value: 4 bytes of length, 2 of message id and 8 of user id come before
    // it, and its own 4 end at ClientHead.
    constexpr size_t special = 14;
    constexpr uint8_t lastField[] = {0xFD, 0xFF, 0xFF, 0xFF, 0x0F};  // of those that a message can have; 32 bits follow
    NetBytes bytes(number ? ClientHead + sizeof lastField + sizeof number : ClientHead);
    if (number) {
        std::memcpy(&bytes[ClientHead], lastField, sizeof lastField);
        Write(bytes, ClientHead + sizeof lastField, number);
    }
    message->WriteTo(bytes);
    // The length leaves out its own 4 bytes: a bare head of 18 gives 14, and one with a number, 27
    // bytes, gives 23.
    const auto length = static_cast<int32_t>(bytes.size() - sizeof(int32_t));
    Write(bytes, 0, length);
    Write(bytes, 4, netID);
    Write(bytes, 6, userID);

    // Logged before the session value is in.
    LogManager::FormatDebug("NetDataWrapper( {0} ) =>> uID={1} len={2} ( {3}<=>{3} )", netID, userID, length,
                            bytes.size());
    if (!IsSecret(netID)) NetDataUtils::Log(bytes);
    Write(bytes, special, ms_Special);
    return bytes;
}

bool NetDataWrapper::Decode(NetBytesView bytes, Msg::Message& message, uint16_t& netID, uint32_t& errorID) {
    netID = 0;
    errorID = 0;
    // The reads below throw on short data; this check keeps them within the 10 bytes of the head.
    if (bytes.size() < ServerHead) {
        LogManager::Error("NetDataWrapper decode data is null!");
        return false;
    }
    netID = Read<uint16_t>(bytes, 0);
    errorID = ErrorOf(bytes);
    const NetBytesView payload = bytes.subspan(ServerHead);
    if (!payload.empty()) message.MergeFrom(payload);

    if (LogManager::IsShown(LogManager::LogLevel::DEBUG)) {
        LogManager::FormatDebug("NetDataWrapper( {0}-{1}-{2} ) <<= ( {3}-{4} )", netID, errorID,
                                Read<uint32_t>(bytes, 2), bytes.size(),
                                payload.empty() ? "Null" : std::to_string(payload.size()));
        if (!IsSecret(netID)) NetDataUtils::Log(bytes);
    }
    return true;
}

}  // namespace Varnok
