#pragma once
// In reserve: for scenes whose objects are moved by forces.

#include <memory>

#include "game/Basics/Utilities/EntityBase.h"

namespace Varnok {

class SteeringManager;

// Moves its object in fixed steps. Nothing pushes it.
class Rigidbody final : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    void FixedUpdate() override;
    void Sleep() { Velocity = AngularVelocity = {}; }

    Engine::Vector3 Velocity, AngularVelocity;  // per second; the latter in degrees about its own axes
    float Mass = 1;
    ENGINE_RECORD(Rigidbody, Mass)
};

// An entity with a Rigidbody beside it. Its Steering, which Initialize makes, says where it is pulled to; who moves it
// applies that force.
class MovableEntity : public EntityBase {
public:
    MovableEntity();
    ~MovableEntity() override;

    void Awake() override;
    void Initialize() override;
    void ReleaseReferences() override;

    virtual float Friction() const = 0;  // acceleration along its way; negative to slow it
    virtual float ColliderRadius() const = 0;
    virtual void FreezeImpl() {}
    virtual void UnfreezeImpl() {}
    // Whom its steering means.
    virtual EntityBase* RelativeEntity() const { return nullptr; }
    virtual MovableEntity* PursuitEntity() const { return nullptr; }
    virtual MovableEntity* EvadeEntity() const { return nullptr; }
    virtual std::vector<MovableEntity*> Neighbors() const { return {}; }

    SteeringManager* Steering() const { return m_Steering.get(); }  // null before Initialize
    const Engine::Ref<Varnok::Rigidbody>& Rigidbody() const { return m_Rigidbody; }
    Vector3 Destination() const;
    Vector3 Velocity() const { return m_Rigidbody->Velocity; }
    Vector3 AngularVelocity() const { return m_Rigidbody->AngularVelocity; }
    float Mass() const { return m_Rigidbody->Mass; }
    float Speed() const { return glm::length(Velocity()); }
    float SpeedSqr() const { return Utils::LengthSqr(Velocity()); }
    float MaxForce() const { return m_MaxForce; }
    float MaxSpeed() const { return m_MaxSpeed; }
    float MaxTurnRate() const { return m_MaxTurnRate; }

    // Nothing without a Rigidbody.
    void SetVelocity(Vector3 velocity);
    void SetAngularVelocity(Vector3 velocity);
    void MovePosition(Vector3 position);
    void SetMaxForce(float force) { m_MaxForce = force; }
    void SetMaxSpeed(float speed) { m_MaxSpeed = speed; }
    void SetMaxTurnRate(float rate) { m_MaxTurnRate = rate; }
    // So that it arrives after so many seconds.
    void AutoMaxSpeed(float time, Vector3 destination);

    bool IsValidSpeed() const { return m_MaxSpeed * m_MaxSpeed >= SpeedSqr(); }
    bool IsMoveStop() const { return Velocity() == Vector3(); }
    void ImmediateStop() { SetVelocity({}); }
    void ApplyDrag();
    void TruncateToMaxSpeed();

    // Stands still, and goes on as before.
    bool IsFreeze() const { return m_Freeze; }
    void Freeze();
    void Unfreeze();

    // At full speed, in seconds.
    float ArriveForecastTime(Vector3 position) const;
    // Where it will be, on the ground.
    Vector3 FuturePosition(float time) const;
    // For a push at the start: the seconds it takes, or -1 when it doesn't get there; and the push for a given time.
    float TimeToTarget(Vector3 origin, Vector3 target, float force) const;
    float ForceToTarget(Vector3 origin, Vector3 target, float time) const;

private:
    bool m_Freeze = false;
    float m_MaxForce = 0, m_MaxSpeed = 0, m_MaxTurnRate = 0;
    Vector3 m_FreezeVelocity, m_FreezeAngular;
    std::unique_ptr<SteeringManager> m_Steering;
    Engine::Ref<Varnok::Rigidbody> m_Rigidbody;
};

}  // namespace Varnok
