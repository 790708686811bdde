#pragma once

#include "game/World/Simulation/Bakers.h"

// Entities that leave the battle by themselves: after a time, or once they are out of view.
namespace Varnok {

struct TimeToLiveComponent {
    float overTime = 0;  // on the clock of SynchronizationTimeManager
};
// When its time is over, an entity walks out of view. With these it plays its leave animation on the spot instead, and
// goes some seconds of real time later.
struct PrepareLeaveTag {};
struct LeaveComponent {
    float removeTime = 0;      // how long the leave takes
    float removeRealTime = 0;  // when it ends, set at its start
};
struct LeaveTag {};           // it is leaving now
struct IgnoreLiveTimeTag {};  // its time no longer sends it out of view

struct OutsideRemoveComponent {
    float time = 0;       // that it has lived so far
    float delayTime = 0;  // that it is safe outside of the view
};

class LiveTimeAuthoring : public Authoring {
public:
    float liveTime = 0;
    ENGINE_RECORD(LiveTimeAuthoring, liveTime)
};
class PrepareLeaveAuthoring : public Authoring {
public:
    float removeDelay = 1;
    ENGINE_RECORD(PrepareLeaveAuthoring, removeDelay)
};
class OutsideRemoveAuthoring : public Authoring {
public:
    float delayTime = 5;
    ENGINE_RECORD(OutsideRemoveAuthoring, delayTime)
};

}  // namespace Varnok
