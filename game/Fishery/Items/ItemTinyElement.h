#pragma once

#include "game/Fishery/Hits/AttackElement.h"
#include "game/Fishery/Hits/Flight.h"
#include "game/World/Collision/CollisionAssistors.h"

// What items send out: small things with one assistor, which end with the first hit.
namespace Varnok {

class ItemTinyElement : public AttackElement<CollisionAssistorTinyElementBase> {
public:
    void SetID(SeatTag tag, int32_t itemID, int32_t verifyID);
    virtual void SetTarget(Engine::Entity /*target*/) {}
    virtual void SetFocusPos(Engine::Vector3 /*position*/) {}
    virtual void SetVelocity(float /*velocity*/) {}

    void Hitted() override { RevertImpl(); }
    virtual void OnBorrow() {}
    virtual void OnRevert() {}

protected:
    AttackKind Kind() const override;
    int32_t AttackID() const override { return m_ItemID; }
    void HittingEntity(Engine::Entity entity);
    void RevertImpl();

private:
    int32_t m_ItemID = -1;
};

class ItemTinyCollisionAssistor final : public TinyCollisionAssistor {
protected:
    HitSourceMode HitSource() const override { return HitSourceMode::Item; }
    void InitStorer(CommonCollisionStorer& storer) override;
};

// Flies for a while, or falls: all but forward and back are directions of the world.
class ItemTinyMoveElement : public ItemTinyElement, public FlightLook {
public:
    ENGINE_NESTED_ENUM(Direction, int32_t, Forward = 0, Back, Up, Down, Left, Right)

    void SetVelocity(float velocity) override { m_Velocity = velocity; }
    void Update() override;
    void OnBorrow() override;
    void OnRevert() override;

    Direction m_Direction = Direction::Forward;
    float m_LiveTime = 30, m_Velocity = 100;
    ENGINE_RECORD(ItemTinyMoveElement, m_Direction, m_LiveTime, m_Velocity, m_RenderNode, m_TrailRenderers)

protected:
    virtual void UpdateBegin() {}
    virtual void Movement(float deltaTime);
    virtual void Dead() { RevertImpl(); }

private:
    float m_Time = 0;
};

class ItemTinyDeadImpactElement : public ItemTinyMoveElement {
public:
    std::string m_BlastEffect;
    ENGINE_RECORD_OF(ItemTinyDeadImpactElement, ItemTinyMoveElement, m_BlastEffect)

protected:
    void Dead() override;
};

class ItemTinyPredictElement : public ItemTinyDeadImpactElement, public Pursuit {
public:
    ItemTinyPredictElement() { m_MissileType = WeaponMissileType::Predictive; }
    void SetTarget(Engine::Entity target) override { m_Target = target; }
    void OnBorrow() override;

    float m_FindDistanceSq = 100;  // how near a new target has to be, squared
    ENGINE_RECORD_OF(ItemTinyPredictElement, ItemTinyDeadImpactElement, m_AutoFindTarget, m_MissileType, m_AlignSpeed,
                     m_DetonationDistance, m_FindDistanceSq)

protected:
    void UpdateBegin() override;

private:
    Engine::Entity m_Target;
};

// --- Kinds

class ItemTinyBomb final : public ItemTinyMoveElement {};
class ItemTinyProjectile final : public ItemTinyMoveElement {};
class ItemTinyStillProjectile final : public ItemTinyMoveElement {
    void Movement(float) override {}
};
class ItemTinyMissile final : public ItemTinyPredictElement {};

// Flies in an arc to somewhere near the point at which the item aims, and explodes there.
class ItemTinyCurveProjectile final : public ItemTinyDeadImpactElement {
public:
    void SetFocusPos(Engine::Vector3 position) override { m_FocusPos = position; }
    void SetVelocity(float velocity) override;
    void Awake() override { CalculateTotalTime(); }
    void OnBorrow() override;

    float m_Distance = 50;                                   // of its end
    float m_EndOffset = 10;                                  // how far that scatters
    Engine::Vector2 m_DistanceRange{100, 200};               // for a distance by chance; zero for none
    Engine::Vector2 m_Curvature{0.2f, 0.2f};                 // sideways and upwards, as parts of the way
    Engine::Vector2 m_RandomV{0.5f, 1}, m_RandomH{0.5f, 1};  // how much of it, upwards and sideways
    ENGINE_RECORD_OF(ItemTinyCurveProjectile, ItemTinyDeadImpactElement, m_Distance, m_EndOffset, m_DistanceRange,
                     m_Curvature, m_RandomV, m_RandomH)

private:
    void CalculateTotalTime();
    void Movement(float deltaTime) override;

    float m_CurveTime = 0, m_TotalTime = 1;
    Engine::Vector3 m_FocusPos, m_PosEnd;
    Engine::Vector3 m_Center, m_CurveBegin, m_CurveEnd;  // the latter two as seen from the centre
};

}  // namespace Varnok
