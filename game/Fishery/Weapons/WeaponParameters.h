#pragma once

#include <deque>

#include "game/Fishery/Weapons/AttackCycle.h"
#include "game/Fishery/Weapons/WeaponManager.h"

namespace Varnok {

// The attack of a weapon at a seat. That of the player follows his pointer or shoots by itself, and is reported; the
// others repeat what the server tells of them.
class WeaponParameters final : public Engine::Component, public AttackCycle {
public:
    static constexpr int32_t mc_EndUnitID = -100;  // ends an attack that is repeated

    WeaponParameters() : AttackCycle("WeaponParameters") {}
    void AttachController(IShootController* controller) { m_Controller = controller; }
    void DetachController(const IShootController* controller) {
        if (m_Controller == controller) m_Controller = nullptr;
    }
    // One after the other, each for as long as it lasts.
    void SynchronizationUnit(const AttackUnitElement& unit);
    void Off(bool immediate);

    void Awake() override { FillUnits(); }
    void Update() override;
    void OnDestroy() override;

    bool m_ClickReset = false;  // each attack begins with the first unit
    bool m_CheckEnd = false;    // a repeated attack ends by itself when nothing more comes
    float m_CheckTime = 2;      // after so many seconds
    int32_t m_EndAnimID = -1;
    float m_EndAnimTime = 0.1f;
    ENGINE_RECORD(WeaponParameters, m_Unify, m_ClickReset, m_CheckEnd, m_CheckTime, m_EndAnimID, m_EndAnimTime, m_Units)

private:
    IShootController* Shooter() const override { return m_Controller; }
    bool FindOrigin(Engine::Vector3& position) const override;
    bool FiresTogether() const override { return true; }
    bool IsLocking() const override;
    bool IsReported() const { return m_Controller->IsSelf() && !m_Controller->IsClone(); }
    void Refused(PlayerSelfManager::JudgeResult result, int32_t unitID) override;
    void FireBegin() override { m_ValidSend |= IsReported(); }
    void BulletFired(int32_t unitID, int32_t verifyID) override { WeaponCacheManager::AddCache(unitID, verifyID); }
    void UnitFired(const WeaponAttackUnit& unit) override;
    void AttackEnded() override;
    void EndImpl() override;
    void RefreshCachePosition() override;

    void HandleSyncQueue();
    void CheckSyncTime(float deltaTime);

    IShootController* m_Controller = nullptr;
    bool m_ValidSend = false;  // its end is to be reported
    bool m_Syncing = false;
    float m_SyncTime = 0;  // since the last unit came
    TimeSwitcher m_Switcher{true};
    std::deque<AttackUnitElement> m_SyncQueue;
};

}  // namespace Varnok
