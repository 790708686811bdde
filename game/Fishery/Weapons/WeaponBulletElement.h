#pragma once

#include "game/Fishery/Hits/AttackElement.h"
#include "game/World/Collision/CollisionAssistors.h"

// Bullets are effects of the default pool. Whoever shoots one sets it up before it becomes active:
//     bullet->Signature(tag, unitID, verifyID, clone);
//     bullet->m_Target = {.entity = fish, .position = there};
//     bullet->InitVelocity(80);
//     bullet->Refresh();
namespace Varnok {

// What all bullets have in common: they count their hits, pause between them, and end too far from where they began.
// Kinds say how they fly and when they look for hits: FlyingBullets.h, RayBullets.h, TouchBullets.h.
class WeaponBulletElement : public AttackElement<CollisionAssistorElementBase> {
public:
    using ImpactParameter = AttackUnitParameter;
    struct TargetParameter {
        bool locking = false;  // it follows the entity
        int32_t uniqueID = -1;
        Engine::Entity entity;
        Engine::Vector3 position;
    };

    void Signature(SeatTag tag, int32_t unitID, int32_t verifyID, bool clone);
    virtual void InitVelocity(float /*velocity*/) {}
    void Refresh();
    // Another shot of a bullet that stays at its muzzle.
    virtual void RefreshBullet(int32_t verifyID, const TargetParameter& target);
    void ForceRevert() { RevertImpl(); }

    bool IsAudioMute() const override { return !IsSelf() || m_Clone; }

    void Awake() override;
    void LateUpdate() override;
    virtual void OnBorrow();
    virtual void OnRevert() {}

    TargetParameter m_Target;
    float m_PiercePeriod = 0.1f;  // seconds between two hits
    ENGINE_RECORD(WeaponBulletElement, m_PiercePeriod)

protected:
    AttackKind Kind() const override;
    int32_t AttackID() const override { return m_UnitID; }
    bool IsTold() const override { return IsSelf() && !m_Clone; }

    bool CollisionPossible();
    bool ExistPierce() const { return m_Pierce < m_Impact.pierce; }
    bool ExistTargetEntity() const;
    bool Locking() const { return m_Target.locking && ExistTargetEntity(); }
    void RevertImpl();
    // The nearest thing ahead, which all its assistors then report. Null when there is none.
    Engine::Entity HitAhead(float distance);
    void Hit(const HitParameter& hit);

    virtual void PrePiercing(const HitParameter& /*hit*/) {}
    virtual void PiercingSucceed(const HitParameter& /*hit*/) {}  // it can hit more
    virtual void PiercingFailure() {}                             // that was the last one

    ImpactParameter m_Impact;

private:
    void HitImpl(const Hits& hits);
    void RefreshAssistors();

    bool m_Clone = false, m_Joined = false;
    bool m_Distancing = false;  // it has a way to end
    bool m_Stall = false;       // it pauses after a hit
    int32_t m_UnitID = -1, m_Pierce = 0;
    Engine::Vector3 m_Origin;
    TimeRegulator m_Regulator;
};

class BulletCollisionAssistor final : public CacheCollisionAssistor {
public:
    float m_HitFxTime = 1;  // seconds that the effect of a hit stays on its fish
    ENGINE_RECORD_OF(BulletCollisionAssistor, CollisionAssistorBase, m_HitFxTime)

protected:
    HitSourceMode HitSource() const override { return HitSourceMode::Bullet; }
    void InitStorer(CommonCollisionStorer& storer) override;
    void HandleHitEffect(const Hits& hits) override;
};

// Brings the bullets of its scene: the effects that show them.
class WeaponBulletDataManager final : public Engine::Component {
public:
    struct BulletElement {
        int32_t id = -1;
        std::string bullet, muzzle;  // the latter may be empty
        ENGINE_RECORD(BulletElement, id, bullet, muzzle)
    };
    // Null, after a line in the log, when there is none.
    static const BulletElement* GetBulletData(int32_t id);

    void Awake() override;
    void OnDestroy() override;

    std::vector<BulletElement> m_Bullets;
    ENGINE_RECORD(WeaponBulletDataManager, m_Bullets)

private:
    std::vector<int32_t> m_Mine;
    static inline Engine::OrderedMap<int32_t, BulletElement> ms_Bullets;
};

}  // namespace Varnok
