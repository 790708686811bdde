/*
 * Keeps the server's clock as an offset from local real time and moves intervals by it.
 * SyncBehavior does not read that clock: it works only with the two moments it is given.
 */
#include "game/World/Simulation/SynchronizationTimeManager.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

// Until the first stamp arrives, server time equals local real time.
float SynchronizationTimeManager::ms_ServerTimeOffset = 0;
float SynchronizationTimeManager::ms_CenterTime = 0;

float SynchronizationTimeManager::GetServerTime() {
    return static_cast<float>(Engine::Time::Real()) - ms_ServerTimeOffset;
}

void SynchronizationTimeManager::SynchronizationTime(float serverTime) {
    const float previous = ms_ServerTimeOffset;
    // With a real time of 100 and a stamp of 40 the offset is 60, so at 105 the server time reads
    // 45. The offset is replaced even when the change is too small for the event.
    ms_ServerTimeOffset = static_cast<float>(Engine::Time::Real()) - serverTime;
    if (std::abs(ms_ServerTimeOffset - previous) > ms_SyncEpsilon)
        EventDispatcher::TriggerEvent(Events::NetworkEvent::SyncServerTime);
}

bool SynchronizationTimeManager::SyncBeginEndTime(float serverTime, float beginTime, float endTime, float& syncedBegin,
                                                  float& syncedEnd) {
    // If 3 seconds had passed and 10 were left at 50, then at 54 it gives 7 and 6. Both results
    // are written even when the answer is false.
    const float elapsed = GetServerTime() - serverTime;
    const bool hasBegun = elapsed >= 0;
    syncedBegin = hasBegun ? beginTime + elapsed : beginTime;
    syncedEnd = hasBegun ? endTime - elapsed : endTime;
    return hasBegun && syncedEnd > 0;
}

bool SynchronizationBehaviorManager::SyncBehavior(float time, float syncTime, uint32_t syncDelay,
                                                  const Engine::Action<>& preBehavior,
                                                  const Engine::Action<>& behavior) {
    if (preBehavior) preBehavior();
    if (!behavior) return false;
    // Written as a negation so that a time that is not a number also runs the action at once. The
    // extra delay is not applied here.
    if (!(time > syncTime)) {
        behavior();
        return false;
    }
    // Seconds become milliseconds: 12.5 seen from 10 with a delay of 200 waits 2700.
    const uint32_t delayTime = Engine::RoundEven<uint32_t>((time - syncTime) * 1000) + syncDelay;
    TimerManager::AddFrameTimer(delayTime, behavior);
    LogManager::FormatDebug("SyncBehavior: time={0} syncTime={1} syncDelay={2} delayTime={3}", time, syncTime,
                            syncDelay, delayTime);
    return true;
}

}  // namespace Varnok
