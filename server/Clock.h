#pragma once

#include <cstdint>
#include <ctime>

// The two kinds of time in messages, in seconds since 1970. Nothing else tells an answer what time it is.
namespace Server {

// When something was or will be: the end of an offer, the moment of a mail. The client compares and shows these.
inline uint64_t TimeStamp() {
    return static_cast<uint64_t>(std::time(nullptr));
}

// What the clock on the server's wall shows, 8 hours ahead. Only the messages by which the client sets its own clock
// have it: S2CLogin and S2CStaticInfo.
inline uint64_t WallClock() {
    return TimeStamp() + 8 * 3600;
}

}  // namespace Server
