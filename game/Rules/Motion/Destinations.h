#pragma once

#include "game/Rules/Motion/DirectionMovers.h"
#include "game/World/Simulation/Bakers.h"

// Ways to a place or to a target. No list has the systems of this header.
namespace Varnok {

// Takes its object to the target of DestinationManager.
class DestinationMoveActuator : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    void MoveOn() { m_Moving = true; }
    void MoveOff() { m_Moving = false; }
    void SetMoveSpeed(float moveSpeed) { m_MoveSpeed = moveSpeed; }
    void SetTurnSpeed(float turnSpeed) { m_TurnSpeed = turnSpeed; }
    void Update() override;

    bool m_Moving = false;
    float m_MoveSpeed = 10, m_TurnSpeed = 1;
    float m_ArrivedSq = 4;  // the square of how near is near enough
    ENGINE_RECORD(DestinationMoveActuator, m_Moving, m_MoveSpeed, m_TurnSpeed, m_ArrivedSq)
};

// The same for entities. For PreTransformGroup.
struct DestinationMoveComponent {
    float arrivedSq = 0;
};
struct DestinationMoveTag {};
class DestinationMoveSystem final : public MoverSystem {
public:
    DestinationMoveSystem();

private:
    void Move(Engine::World& world, float delta) override;
};
class DestinationMoveAuthoring : public Authoring {
public:
    float arrivedSq = 0;
    ENGINE_RECORD(DestinationMoveAuthoring, arrivedSq)
};

struct DestinationComponent {
    Engine::Vector3 position{};
};
// Moves that place once, up to `radius` along each axis but one. For CommonLogicGroup.
ENGINE_ENUM(RandomIgnoreAxis, int32_t, None = 0, X = 1, Y = 2, Z = 3)
struct RandomDestinationComponent {
    RandomIgnoreAxis ignoreAxis = RandomIgnoreAxis::None;
    float radius = 0;
};
class RandomDestinationSystem final : public Engine::System {
    void Create(Engine::World&) override;
    void Update(Engine::World& world) override;
};
class RandomDestinationAuthoring : public Authoring {
public:
    RandomIgnoreAxis ignoreAxis = RandomIgnoreAxis::None;
    float radius = 0;
    ENGINE_RECORD(RandomDestinationAuthoring, ignoreAxis, radius)
};

// Lets MoveTurnSystem chase the target. For PreTransformGroup.
struct PursuerTag {};
class PursuerAuthoring : public Authoring {};
class TargetToDirectionSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};

// How sharply a unit can steer; nothing reads it so far.
struct SteerTag {};
struct SteerComponent {
    float maxForce = 0, maxSpeed = 0, maxSpeedSqr = 0, maxTurnRate = 0;
};
class SteerAuthoring : public Authoring {
public:
    float maxForce = 1, maxSpeed = 1, maxTurnRate = 180;
    ENGINE_RECORD(SteerAuthoring, maxForce, maxSpeed, maxTurnRate)
};

}  // namespace Varnok
