#pragma once

#include "engine/Core/Curve.h"
#include "game/Fishery/Hits/Flight.h"
#include "game/Fishery/Hits/ThunderBall.h"
#include "game/Fishery/Weapons/WeaponBulletElement.h"

// Bullets that fly. The families come first, the kinds that templates use after them.
namespace Varnok {

// Flies straight on, or after its target when it is locked on one, until it has hit as many as it can or its time is
// over. With m_DelayRevert it then stays for a moment, unseen, while some of its sparks burn on.
class BulletDelayElement : public WeaponBulletElement, public FlightLook {
public:
    void InitVelocity(float velocity) override;
    void Update() override;
    void OnBorrow() override;
    void OnRevert() override { RenderNodeOff(); }

    bool m_DelayRevert = false;
    float m_DelayRevertTime = 0, m_LiveTime = 5;
    float m_RaycastAdvance = 1;  // how much further than the way of a frame it looks
    float m_Velocity = 100;      // units in a second
    ENGINE_RECORD_OF(BulletDelayElement, WeaponBulletElement, m_DelayRevert, m_DelayRevertTime, m_LiveTime,
                     m_RaycastAdvance, m_Velocity, m_RenderNode, m_DelayParticles, m_TrailRenderers)

protected:
    RayParameter GetRayParameter() const override { return {m_Velocity, m_RaycastAdvance}; }
    void PiercingFailure() override { EndImpl(); }

    virtual void UpdateBegin() {}
    virtual bool AssistCollision(float /*deltaTime*/) { return true; }  // false: it hits nothing in this frame
    virtual void CollisionAdvance(float /*deltaTime*/) { BeginAssistors(); }
    virtual void Movement(float deltaTime);
    virtual void UpdateEnd() {}
    virtual void Dead() { RevertImpl(); }  // its time is over
    virtual void RenderEnd() {}
    virtual bool AssistDelay() const { return true; }  // false: the sparks that stay are renewed

    void EndImpl();
    void TargetHitted();
    // What the ray over the way of a frame meets.
    void RayAdvance(float deltaTime) { HitAhead(m_Velocity * deltaTime * m_RaycastAdvance); }

private:
    void TargetAdvance(float deltaTime);
    bool m_Ended = false;
    float m_Time = 0;  // since its beginning, or since its end
};

class BulletAccelerationElement : public BulletDelayElement, public Acceleration {
public:
    void Awake() override;
    void InitVelocity(float velocity) override;
    void OnBorrow() override;
    ENGINE_RECORD_OF(BulletAccelerationElement, BulletDelayElement, m_Acceleration, m_MinVelocity, m_MaxVelocity)

protected:
    void UpdateBegin() override;
};

// Its end is a blast that hits once more.
class BulletDeadImpactElement : public BulletDelayElement {
public:
    std::string m_BlastEffect;
    ENGINE_RECORD_OF(BulletDeadImpactElement, BulletDelayElement, m_BlastEffect)

protected:
    void Dead() override;
};

// Hunts a fish, and looks for another when that is gone.
class BulletPredictElement : public BulletDeadImpactElement, public Pursuit {
public:
    void OnBorrow() override;
    ENGINE_RECORD_OF(BulletPredictElement, BulletDeadImpactElement, m_AutoFindTarget, m_MissileType, m_AlignSpeed,
                     m_DetonationDistance)

protected:
    bool AssistCollision(float deltaTime) override { return PursueTarget(deltaTime); }
    bool PursueTarget(float deltaTime);
    void FindRandomTarget();
};

// Can bounce between the edges of the screen.
class BulletPopupElement : public BulletDelayElement {
public:
    struct Boundary {
        bool rebound = false;
        Engine::Vector2 boundaryZ{5, 200};
        ENGINE_RECORD(Boundary, rebound, boundaryZ)
    };
    void OnBorrow() override;

    Boundary m_Boundary;
    ENGINE_RECORD_OF(BulletPopupElement, BulletDelayElement, m_Boundary)

protected:
    void Movement(float deltaTime) override;

private:
    Engine::Vector3Int m_Direction{1, 1, 1};
};

// --- Kinds

class WeaponBullet final : public BulletDelayElement {};
class WeaponAcceleratedBullet final : public BulletAccelerationElement {};
class WeaponPopupBullet final : public BulletPopupElement {};
class WeaponGuideBullet final : public BulletPredictElement {};

// These look ahead with one ray.
class WeaponProjectile final : public BulletDelayElement {
    void CollisionAdvance(float deltaTime) override { RayAdvance(deltaTime); }
};
class WeaponMissile final : public BulletPredictElement {
    void CollisionAdvance(float deltaTime) override { RayAdvance(deltaTime); }
};

// First drifts along and turns to its target, by two curves over time, and then sets off.
class WeaponHoverMissile final : public BulletPredictElement {
public:
    void OnBorrow() override;

    float m_HoverTime = 1;  // seconds
    std::vector<Engine::Curve::Key> m_HoverMoveCurve, m_HoverTurnCurve;
    ENGINE_RECORD_OF(WeaponHoverMissile, BulletPredictElement, m_HoverTime, m_HoverMoveCurve, m_HoverTurnCurve)

private:
    bool IsHovering() const { return m_HoverElapse < m_HoverTime; }
    bool AssistCollision(float deltaTime) override;
    void CollisionAdvance(float deltaTime) override { RayAdvance(deltaTime); }
    void Movement(float deltaTime) override;

    float m_HoverElapse = 0;
    Engine::Vector3 m_OriginForward;
};

// Goes from fish to fish; where no other is near, it bounces off.
class WeaponPopupFrisbee final : public BulletPopupElement {
public:
    float m_Radius = 100;
    ENGINE_RECORD_OF(WeaponPopupFrisbee, BulletPopupElement, m_Radius)

private:
    void PiercingSucceed(const HitParameter& hit) override;
};

// Its trail is an object of its own.
class WeaponTrailing final : public BulletDeadImpactElement {
public:
    void OnBorrow() override;

    bool m_DelayTrailing = true;
    Engine::Ref<Engine::SceneObject> m_RendererGo;
    ENGINE_RECORD_OF(WeaponTrailing, BulletDeadImpactElement, m_DelayTrailing, m_RendererGo)

private:
    void RenderEnd() override;
    bool AssistDelay() const override { return !m_DelayTrailing; }
};

class WeaponBeamBall final : public BulletAccelerationElement, public ThunderBall {
public:
    void OnBorrow() override;
    void HandleHitEntity(const Entities& entities) override { BeamThunders(*this, entities); }
    ENGINE_RECORD_OF(WeaponBeamBall, BulletAccelerationElement, m_AttackDelay, m_BeamPeriod, m_SendDelay, m_HitEffect,
                     m_Thunders)

private:
    void UpdateEnd() override;
};

// Gives each shot of a template another size and turn.
class WeaponRandomize final : public Engine::Component {
public:
    void Awake() override;
    void OnBorrow();
    void OnRevert();

    bool m_RandomScale = false, m_RandomRotation = false;
    float m_MinScale = 0.8f, m_MaxScale = 1;
    float m_MinRotation = -360, m_MaxRotation = 360;  // degrees
    ENGINE_RECORD(WeaponRandomize, m_RandomScale, m_RandomRotation, m_MinScale, m_MaxScale, m_MinRotation,
                  m_MaxRotation)

private:
    Engine::Vector3 m_Scale{1, 1, 1};
};

}  // namespace Varnok
