#pragma once

#include "engine/Core/Task.h"

namespace Varnok {

// The clock of battle deadlines: real time, moved by what a stamp of the server has told. Form a deadline as
// GetServerTime() plus some seconds; it is due when a later reading has reached it. Main thread only.
class SynchronizationTimeManager {
public:
    static float GetServerTime();
    // Takes the server's time of now. "NetworkEvnet.SyncServerTime" tells of a jump by more than ten seconds.
    static void SynchronizationTime(float serverTime);

    // A second moment, from which scripted movements can count.
    static float GetCenterTime() { return ms_CenterTime; }
    static void SynchronizationCenterTime(float centerTime) { ms_CenterTime = centerTime; }

    // Moves an interval to now. `beginTime` of it had passed and `endTime` was left when the server described it. False
    // when it is over, or lies in the future.
    static bool SyncBeginEndTime(float serverTime, float beginTime, float endTime, float& syncedBegin,
                                 float& syncedEnd);

private:
    static constexpr float ms_SyncEpsilon = 10;
    static float ms_ServerTimeOffset, ms_CenterTime;
};

class SynchronizationBehaviorManager {
public:
    static void Initialize() {}
    // Runs the first action now, and the second one when `time` is reached, seen from `syncTime`, and so many
    // milliseconds later; at once when it has passed. True when the second one waits.
    static bool SyncBehavior(float time, float syncTime, uint32_t syncDelay, const Engine::Action<>& preBehavior,
                             const Engine::Action<>& behavior);
};

}  // namespace Varnok
