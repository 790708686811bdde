#pragma once

#include "game/Fishery/Weapons/AttackCycle.h"

namespace Varnok {

// A way to shoot for whoever changes between several, such as the PlayerController. Shoots by itself at what is near.
class ShootParameters final : public ShootState, public AttackCycle {
public:
    ShootParameters() : AttackCycle("ShootParameters") {}

    void Initialize() override { FillUnits(); }
    void Release() override { ClearUnits(); }
    void Enter() override;
    void Exit() override { Stop(); }
    void Tick() override;

    std::vector<EffectPool::LoadParameter> m_Effects;  // loaded when its turn comes
    ENGINE_RECORD(ShootParameters, m_Unify, m_Units, m_Effects)

private:
    IShootController* Shooter() const override { return m_Owner; }
    bool FindOrigin(Engine::Vector3& position) const override { return m_Owner->FindSocketPos(0, position); }
    void EndImpl() override;
};

// Turns its object to the pointer while that is pressed, once in an interval.
class WeaponShooting final : public Engine::Component {
public:
    void SetSpread(bool spread) { m_UseSpread = spread; }
    bool CheckTime() const { return m_Time >= (m_UseSpread ? m_SInterval : m_MInterval); }
    void OnEnable() override { m_Time = 0; }
    void Update() override;

    bool m_UseSpread = false;
    float m_ShotZ = 10;                      // how deep it aims, seen from the camera
    float m_MInterval = 1, m_SInterval = 5;  // seconds; the second one with spread
    ENGINE_RECORD(WeaponShooting, m_UseSpread, m_ShotZ, m_MInterval, m_SInterval)

private:
    float m_Time = 0;
};

}  // namespace Varnok
