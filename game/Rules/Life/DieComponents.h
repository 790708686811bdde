#pragma once

#include <functional>

#include "engine/Core/Math.h"
#include "engine/Ecs/Systems.h"
#include "game/Basics/Events/Events.h"
#include "game/World/Simulation/Bakers.h"
#include "game/World/Trajectories/ScalePulses.h"

// How units of the fishing and swarm battles die and are hit. Those of other battles have a Die2DComponent.
namespace Varnok {

// What the killer wants to find again in the event of the death.
struct DieEventExtraArg {
    int32_t tag = -1, uniqueID = -1;
    int32_t multiple = 0;
    int32_t mode = -1;

    bool operator==(const DieEventExtraArg& other) const {  // whatever the multiple
        return tag == other.tag && uniqueID == other.uniqueID && mode == other.mode;
    }
};
struct DieEventCoreArg {
    int32_t uniqueID = 0, value = 0;
    Engine::Vector3 position;
};
inline constexpr Event<DieEventCoreArg, DieEventExtraArg> TriggerDead{Events::BehaviorEvent::TriggerDead};

struct DieComponent {
    bool stopMoving = false;
    bool trigger = false;   // its event is still to come
    int32_t deathType = 0;  // 1 dissolves, 2 shrinks, too, 3 plays its animation, and others shrink
    // Seconds from its death to its removal and to the event, which comes first; and both on the clock of real time.
    float removeTime = 0, triggerTime = 0;
    float removeRealTime = 0, triggerRealTime = 0;
    DieEventExtraArg triggerArg{};

    void Dead(float realTime);
};

struct HitTag {};
struct SimpleHitTag {};
struct HitComponent {
    bool hitting = false;
    float interval = 0, endRealTime = 0;
};
struct HitCounterComponent {
    bool hitting = false;
    int32_t current = 0, limit = 0;
    float counterTime = 0, endRealTime = 0;
};

class DieAuthoring : public Authoring {
public:
    bool stopMoving = false, trigger = false;
    int32_t deathType = 0;
    float removeTime = 1, triggerTime = 0;
    ENGINE_RECORD(DieAuthoring, stopMoving, trigger, deathType, removeTime, triggerTime)
};
class HitDataAuthoring : public Authoring {
public:
    float interval = 0.2f;
    ENGINE_RECORD(HitDataAuthoring, interval)
};
class HitCounterAuthoring : public Authoring {
public:
    int32_t limit = 0;
    float counterTime = 0;
    ENGINE_RECORD(HitCounterAuthoring, limit, counterTime)
};
class SimpleHitAuthoring : public Authoring {};

// Carries out these deaths. No list has it: attach it to PostTransformGroup where such units are.
class DieSystem : public Engine::System {
public:
    void Create(Engine::World&) override;
    void Update(Engine::World& world) override;
};

}  // namespace Varnok

template <>
struct std::hash<Varnok::DieEventExtraArg> {
    size_t operator()(const Varnok::DieEventExtraArg& arg) const {
        return static_cast<size_t>(arg.tag + arg.uniqueID + arg.mode);
    }
};
