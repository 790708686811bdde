#pragma once

#include <span>

#include "game/Fishery/Weapons/PlayerSelfManager.h"
#include "game/Fishery/Weapons/WeaponBulletElement.h"
#include "game/World/Collision/MouseClickManager.h"
#include "game/World/Effects/EffectPool.h"
#include "game/World/Units/IShootController.h"

namespace Varnok {

// What one muzzle sends out when a unit fires.
struct AttackBulletUnit {
    bool mount = false;    // it stays at the muzzle, for later shots, too, until the attack ends
    int32_t bulletID = 0;  // of WeaponBulletDataManager
    int32_t bulletCount = 0, muzzleIndex = 0;
    float initialVelocity = 0;
    ENGINE_RECORD(AttackBulletUnit, mount, bulletID, bulletCount, muzzleIndex, initialVelocity)
};

// A part of an attack: it aims, waits, fires and lasts. Times are in seconds.
struct WeaponAttackUnit {
    bool loop = false;     // the attack stays at this unit
    bool moment = false;   // it aims at once
    int32_t uniqueID = 0;  // of the table "AttackUnit"
    int32_t animID = -1;
    std::vector<AttackBulletUnit> bullet;
    float predictOffset = 0, delay = 0, total = 0;
    Engine::Vector3 offsetPos, offsetRot;  // how far its bullets scatter
    ENGINE_RECORD(WeaponAttackUnit, loop, moment, uniqueID, animID, bullet, predictOffset, delay, total, offsetPos,
                  offsetRot)
};

// Runs the units of an attack in turn, again and again: at what the player points at, or at targets that it finds
// itself. WeaponParameters and ShootParameters are the two who do so, and say where they differ.
class AttackCycle {
public:
    using ClickData = MouseClickManager::ClickData;

    void On();
    // At once, or when the current unit is over.
    void Off(bool immediate);
    void PrepareOn() { m_PrepareOff = false; }
    bool InAttackRange(Engine::Vector3 position) const;

    bool m_Unify = false;  // once begun, the units run through to the last one
    std::vector<WeaponAttackUnit> m_Units;

protected:
    explicit AttackCycle(const char* name) : m_Name(name) {}
    ~AttackCycle() = default;

    void FillUnits();
    void ClearUnits();
    // A frame of the attack.
    void HandleAttackUnit(float deltaTime, bool autoAttack);
    virtual void EndImpl();  // the next attack begins anew
    void Stop();

    bool IsAttacking() const { return m_Enabled; }
    // Only what is verified is reported.
    void Shoot(const WeaponAttackUnit& unit, const ClickData& target, bool locking, bool verified);

    virtual IShootController* Shooter() const = 0;
    virtual bool FindOrigin(Engine::Vector3& position) const = 0;  // from where it looks for targets
    virtual bool FiresTogether() const { return false; }           // units without duration, with the next one
    virtual bool IsLocking() const { return false; }
    virtual void Refused(PlayerSelfManager::JudgeResult /*result*/, int32_t /*unitID*/) {}
    virtual void FireBegin() {}
    virtual void BulletFired(int32_t /*unitID*/, int32_t /*verifyID*/) {}
    virtual void UnitFired(const WeaponAttackUnit& /*unit*/) {}
    virtual void AttackEnded() {}
    virtual void RefreshCachePosition();

    int32_t m_CurrentIndex = 0;
    ClickData m_ClickCache;  // the target

private:
    using Units = std::span<const WeaponAttackUnit>;
    using Mounted = std::unordered_map<int32_t, Engine::Ref<WeaponBulletElement>>;

    Units CurrentUnits();
    bool BeginUnit(const WeaponAttackUnit& unit, bool autoAttack);
    void Follow(const WeaponAttackUnit& unit, bool autoAttack);
    void Fire(Units units);
    void NextUnit(const WeaponAttackUnit& unit, bool autoAttack);
    void Restart();

    float Range(int32_t unitID) const;
    bool FindAutoCache(int32_t unitID);
    bool ClickRotation(bool moment);
    bool PredictRotation(const WeaponAttackUnit& unit);

    void MuzzleEffect(const std::string& effect, const Engine::Ref<Engine::SceneObject>& mount) const;
    struct Shot;
    void FreeBullet(const std::string& effect, const Engine::SceneObject& mount, const WeaponAttackUnit& unit,
                    const Shot& shot) const;
    void MountBullet(const std::string& effect, const Engine::Ref<Engine::SceneObject>& mount, int32_t bulletID,
                     const Shot& shot);
    void ClearMountBullet();

    const char* const m_Name;
    bool m_Enabled = false, m_PrepareOff = false;
    bool m_Once = true;        // a unit is to begin
    bool m_Delaying = true;    // it hasn't fired yet
    int32_t m_FirstIndex = 0;  // of those that fire together
    float m_Time = 0;          // of the unit, at the speed of the shooter
    std::vector<int32_t> m_UnitIDs;
    // Of this attack: bullets that arrive later know that it is over.
    std::shared_ptr<Mounted> m_MountBullet = std::make_shared<Mounted>();
};

}  // namespace Varnok
