#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"

// Requests for another speed. They change SpeedComponent once a frame.
namespace Varnok {

ENGINE_ENUM(SpeedAdjustMode, int32_t, AccelRate = 1, DecelRate = 2, MoveFix = 3, TurnFix = 4)
ENGINE_ENUM(SpeedAdjustValid, int32_t, Permanent = 0, Time = 1)

struct SpeedAdjustBufElement {
    static constexpr int BufferRoom = 1;
    SpeedAdjustMode adjustMode{};
    SpeedAdjustValid adjustValid{};
    float adjustValue = 0;  // a fraction, or for the fixes an amount
    float duration = 0;     // in seconds, when it is for a time
};

// Those for a time that run. Seconds.
struct SpeedAccelBufElement {
    static constexpr int BufferRoom = 1;
    float time = 0, duration = 0, adjustValue = 0;
    bool IsValid() const { return time < duration; }
};
struct SpeedDecelBufElement {
    static constexpr int BufferRoom = 1;
    float time = 0, duration = 0, adjustValue = 0;
    bool IsValid() const { return time < duration; }
};
struct SpeedFixMoveBufElement {
    static constexpr int BufferRoom = 1;
    float time = 0, duration = 0, fixValue = 0;
    bool IsValid() const { return time < duration; }
};
struct SpeedFixTurnBufElement {
    static constexpr int BufferRoom = 1;
    float time = 0, duration = 0, fixValue = 0;
    bool IsValid() const { return time < duration; }
};

}  // namespace Varnok
