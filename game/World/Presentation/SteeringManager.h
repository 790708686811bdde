#pragma once
// In reserve: for objects that flee, pursue or keep apart (MovableEntity.h).

#include "engine/Core/ForEach.h"
#include "game/World/Presentation/MovableEntity.h"

namespace Varnok {

ENGINE_ENUM(SteeringTypeFlag, uint32_t, None = 0, Seek = 2, Flee = 4, Arrive = 8, Wander = 16, Cohesion = 32,
            Separation = 64, Alignment = 128, ObstacleAvoidance = 256, WallAvoidance = 512, FollowPath = 1024,
            Pursuit = 2048, Evade = 4096, Interpose = 8192, Hide = 16384, Flock = 32768, OffsetPursuit = 65536)

// SeekOn(), SeekOff(), IsSeekOn() and so on.
class SteeringBehaviors {
#define VARNOK_STEERING(none, Behavior)                            \
    void Behavior##On() {                                          \
        m_Behaviors |= uint32_t(SteeringTypeFlag::Behavior);       \
    }                                                              \
    void Behavior##Off() {                                         \
        m_Behaviors &= ~uint32_t(SteeringTypeFlag::Behavior);      \
    }                                                              \
    bool Is##Behavior##On() const {                                \
        return m_Behaviors & uint32_t(SteeringTypeFlag::Behavior); \
    }

public:
    ENGINE_FOR_EACH(VARNOK_STEERING, none, Seek, Flee, Arrive, Wander, Cohesion, Separation, Alignment,
                    ObstacleAvoidance, WallAvoidance, FollowPath, Pursuit, Evade, Interpose, Hide, Flock, OffsetPursuit)
#undef VARNOK_STEERING

private:
    uint32_t m_Behaviors = 0;
};

// The force that pulls an entity along: the sum of the behaviours that are switched on, no stronger than its MaxForce.
// Those that come first leave less to the others; those that CalculateForce doesn't name have no force. Everything
// happens on the ground.
class SteeringManager : public SteeringBehaviors {
public:
    using Vector3 = Engine::Vector3;

    explicit SteeringManager(MovableEntity& owner) : m_Owner(owner), m_Destination(owner.PositionYZero()) {}

    Vector3 CalculateForce();
    Vector3 SteeringForce() const { return m_SteeringForce; }  // the last one
    float CalculateFace() const { return glm::dot(m_Owner.Face(), m_SteeringForce); }
    float CalculateSide() const { return m_Owner.MaxTurnRate() * glm::dot(m_Owner.Side(), m_SteeringForce); }

    // Of Seek, Arrive and Interpose; Pursuit sets it.
    Vector3 Destination() const { return m_Destination; }
    void SetDestination(Vector3 destination);
    // How far Interpose stays from there, towards the entity's RelativeEntity.
    void SetInterposeDist(float distance) { m_InterposeDist = distance; }

    // Marks those in view; the others keep apart from them.
    void FindNeighbors();
    bool IsNeighbour() const { return m_TagNeighbour; }
    void Neighbour() { m_TagNeighbour = true; }
    void UnNeighbour() { m_TagNeighbour = false; }

private:
    enum DecelerationType { Fast = 1, Normal = 2, Slow = 3 };
    Vector3 Towards(const char* name, Vector3 target, Vector3 desiredVelocity) const;
    Vector3 Seek(Vector3 target) const;
    Vector3 Flee(Vector3 target) const;
    Vector3 Arrive(Vector3 target, DecelerationType deceleration) const;
    Vector3 Pursuit(const MovableEntity& entity);
    Vector3 Evade(const MovableEntity& entity) const;
    Vector3 Interpose(Vector3 target) const;
    Vector3 Separation() const;
    bool AccumulateForce(Vector3 add);

    bool m_TagNeighbour = false;
    float m_InterposeDist = 0;
    MovableEntity& m_Owner;
    Vector3 m_SteeringForce, m_Destination;
};

}  // namespace Varnok
