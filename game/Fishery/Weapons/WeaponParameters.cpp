/*
 * Drives the attack of one weapon on each update: first its own shooting through AttackCycle, then
 * the queue of units received from others, then the check whether these have stopped coming. The
 * overrides add events, reports and the end animation to the cycle. All of it needs an attached
 * controller that is on; otherwise Update returns early and the queue waits.
 */
#include "game/Fishery/Weapons/WeaponParameters.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

ENGINE_REGISTER(WeaponParameters, Engine::Component);

using State = PlayerPersonalData::WeaponState;

// Units still queued are dropped only by an immediate stop; otherwise they stay and are played
// once the weapon is on.
void WeaponParameters::Off(bool immediate) {
    if (immediate) m_SyncQueue.clear();
    AttackCycle::Off(immediate);
}

void WeaponParameters::Update() {
    if (!m_Controller || !m_Controller->IsOn()) return;
    const float deltaTime = Engine::Time::Delta();
    const auto self = GlobalPlayerData::GetSelf();
    const bool isAuto = self && self->IsWeaponState(State::AutoAttack);
    // With automatic attack on, only the controller decides, and IsAttacking isn't asked.
    if (isAuto ? m_Controller->IsAutoValid() : IsAttacking()) HandleAttackUnit(deltaTime, isAuto);
    HandleSyncQueue();
    CheckSyncTime(deltaTime);
}
void WeaponParameters::OnDestroy() {
    m_SyncQueue.clear();
    ClearUnits();
    m_Controller = nullptr;
}

bool WeaponParameters::FindOrigin(Engine::Vector3& position) const {
    position = Object().Position();
    return true;
}
bool WeaponParameters::IsLocking() const {
    const auto self = GlobalPlayerData::GetSelf();
    return self && self->IsWeaponState(State::LockTarget);
}

// Stays silent for clones and the weapons of others, so one lack isn't announced several times.
void WeaponParameters::Refused(PlayerSelfManager::JudgeResult result, int32_t unitID) {
    if (result == PlayerSelfManager::JudgeResult::ExpendLack && IsReported())
        EventDispatcher::TriggerEvent(FisheryEvents::LackUnitExpend, unitID);
}
void WeaponParameters::UnitFired(const WeaponAttackUnit& unit) {
    // A clone of the player's weapon raises this event, too, but only the weapon itself reports to
    // the server.
    if (m_Controller->IsSelf()) EventDispatcher::TriggerEvent(FisheryEvents::SelfUnitExpend, unit.uniqueID);
    if (IsReported()) WeaponManager::SendUnitBegin({unit.uniqueID, m_ClickCache.uniqueID, m_ClickCache.position});
}
void WeaponParameters::AttackEnded() {
    // The flag is taken and cleared in one step, so an attack sends one end marker, and none if
    // nothing reported was fired.
    if (std::exchange(m_ValidSend, false)) WeaponManager::SendUnitEnd({mc_EndUnitID, 0, {}});
}
void WeaponParameters::EndImpl() {
    if (m_ClickReset) m_CurrentIndex = 0;
    AttackCycle::EndImpl();
    if (m_Controller && m_EndAnimID >= 0) m_Controller->AnimAutoPlay(m_EndAnimID);
}
void WeaponParameters::RefreshCachePosition() {
    AttackCycle::RefreshCachePosition();
    if (m_Controller->IsSelf())
        EventDispatcher::TriggerEvent(FisheryEvents::RefreshWeaponSight, {FishManager::IsFish(m_ClickCache.entity),
                                                                          m_ClickCache.entity, m_ClickCache.position});
}

// --- Attacks of others

void WeaponParameters::SynchronizationUnit(const AttackUnitElement& unit) {
    m_SyncQueue.push_back(unit);
    // Each arrival restarts the count of silence that CheckSyncTime compares with its limit.
    m_SyncTime = 0;
}

void WeaponParameters::HandleSyncQueue() {
    if (!m_Switcher.IsReady() || m_SyncQueue.empty()) return;
    const AttackUnitElement next = m_SyncQueue.front();
    m_SyncQueue.pop_front();
    // A speed of 0 or below counts as 1, as it divides the delays: at speed 2, a unit lasting 1
    // second holds the queue for 0.5.
    const float speed = m_Controller->ShootSpeed() > 0 ? m_Controller->ShootSpeed() : 1;
    if (next.unitID == mc_EndUnitID) {
        EndImpl();
        m_Switcher.Delay(m_EndAnimTime / speed);
        m_Syncing = false;
        return;
    }
    const auto unit = std::ranges::find(m_Units, next.unitID, &WeaponAttackUnit::uniqueID);
    // An unknown unit is already off the queue and sets no delay, so the next one follows on the
    // next update.
    if (unit == m_Units.end()) return;
    m_Syncing = true;
    ClickData target{next.uniqueID, {}, next.position, {}};
    // The target's present position is preferred, as it may have moved since the shot. If it isn't
    // found, the position sent with the unit serves.
    if (!EntityCommonManager::QueryEntity(next.uniqueID, target.entity, target.position))
        target.position = next.position;
    m_Controller->RotationSocket(target.position, unit->moment);
    if (unit->animID >= 0) m_Controller->AnimAutoPlay(unit->animID);
    Shoot(*unit, target, false, false);
    m_Switcher.Delay(unit->total / speed);
}

void WeaponParameters::CheckSyncTime(float deltaTime) {
    if (!m_CheckEnd || !m_Syncing) return;
    // The end marker goes through the queue, so it waits until the unit being played is over.
    // Queuing it also resets the time, which keeps it from being added again on each update.
    if (m_SyncTime >= m_CheckTime)
        SynchronizationUnit({mc_EndUnitID, 0, {}});
    else
        m_SyncTime += deltaTime;
}

}  // namespace Varnok
