/*
 * Spells out a frame as decimal numbers behind their indices, so the bytes 7 and 255 give "Bytes[
 * 0( 7 ), 1( 255 ), ]", and builds no text while debug messages are hidden.
 */
#include "game/Basics/Net/NetDataUtils.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

void NetDataUtils::Log(NetBytesView bytes) {
    if (bytes.empty() || !LogManager::IsShown(LogManager::LogLevel::DEBUG)) return;
    std::string text;
    text.reserve(8192);
    text += "Bytes[ ";
    for (size_t i = 0; i < bytes.size(); ++i) {
        text += ' ';
        text += std::to_string(i);
        text += "( ";
        text += std::to_string(bytes[i]);
        text += " ),";
    }
    text += " ]";
    LogManager::Debug(text);
}

}  // namespace Varnok
