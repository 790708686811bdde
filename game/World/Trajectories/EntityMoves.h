#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/World/Simulation/Bakers.h"

// Small movements of entities. They leave out whoever carries IgnoreMoveTag. Their systems are in TrajectoryGroup.
namespace Varnok {

// --- To a place, on an arc that gets slower near its end

ENGINE_ENUM(MoveArcMode, int32_t, Vertical = 0, Horizontal = 1)
struct MoveArcTag {};
struct MoveArcComponent {
    bool arrived = false;
    MoveArcMode mode = MoveArcMode::Vertical;
    float curve = 100;  // how far the centre of the arc lies below the way, or left of it
    Engine::Vector3 targetPos{};
};
class MoveArcAuthoring final : public Authoring {
public:
    MoveArcMode mode = MoveArcMode::Vertical;
    float curve = 100;
    ENGINE_RECORD(MoveArcAuthoring, mode, curve)
};

// --- Straight ahead, faster or slower with each frame

struct MoveLinearTag {};
struct MoveLinearComponent {
    float accelerate = 0;
};
class MoveLinearAuthoring final : public Authoring {
public:
    float accelerate = 0;
    ENGINE_RECORD(MoveLinearAuthoring, accelerate)
};

// --- A beam that reaches to a target, or to a place without one

class LaserElastic final : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    void SetTarget(Engine::Entity target, Engine::Vector3 nullPos) {
        m_TargetEntity = target;
        m_NullPos = nullPos;
    }
    void SetScaleFactor(float factor) { m_Factor = factor; }
    void Update() override;

    float m_Factor = 0.1f;  // its length for each unit of distance
    ENGINE_RECORD(LaserElastic, m_Factor)

private:
    Engine::Entity m_TargetEntity;
    Engine::Vector3 m_NullPos;  // zero switches it off
};

struct MoveLaserTag {};
struct MoveLaserComponent {
    int32_t effectID = 0;  // of EcsEffectManager
    float showTime = 0, time = 0;
    float factor = 0.1f;
    Engine::Entity target{};
    Engine::Vector3 nullPos{};
};
class MoveLaserAuthoring final : public Authoring {
public:
    float showTime = 3, factor = 0.1f;
    std::string effectTemplate;
    ENGINE_RECORD(MoveLaserAuthoring, showTime, factor, effectTemplate)
};

// --- Stops near its target, and goes on when that is far away again. Both are squared distances.

struct DistanceMoveComponent {
    float ignoreSq = 0, recoverSq = 0;
};
class DistanceMoveAuthoring final : public Authoring {
public:
    float ignoreSq = 0, recoverSq = 0;
    ENGINE_RECORD(DistanceMoveAuthoring, ignoreSq, recoverSq)
};

// --- Waits, and dashes through everybody to where it headed at its start (OrcaAgentTargetComponent); again and again

struct ImpactTag {};
struct ImpactingTag {};     // it has begun
struct IgnoreImpactTag {};  // it rests
struct ImpactComponent {
    bool impacting = false;
    float arrivedSq = 0, speed = 0;
    float time = 0, interval = 0;  // seconds that it has waited, and will wait
    Engine::Vector2 intervalRange{};
    Engine::Vector3 expectTarget{};
};
class ImpactAuthoring final : public Authoring {
public:
    float arrivedSq = 0, speed = 0, interval = 0;
    Engine::Vector2 intervalRange;
    ENGINE_RECORD(ImpactAuthoring, arrivedSq, speed, interval, intervalRange)
};

}  // namespace Varnok
