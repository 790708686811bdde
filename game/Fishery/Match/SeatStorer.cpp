/*
 * Keeps who sits at one place of the scene and has his weapon put up there. Awake enters the
 * storer in GlobalSeatData under its direction and starts listening; Register and Unregister then
 * bring and take the sitter, and RefreshWeapon mounts what he currently carries. The events reach
 * all storers, so each handler first compares the seat, player or direction with its own. The
 * derived classes decide what mounting means, and SeatDataStorer also offers its mount to swarms
 * as a target while the seat is taken.
 */
#include "game/Fishery/Match/SeatStorer.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Swarms/BoidAttack.h"
#include "game/Fishery/Weapons/WeaponFactory.h"

namespace Varnok {
namespace {

// Only the two derived classes can be registered: SeatStorer leaves MountWeapon open and can't be
// made.
ENGINE_REGISTER(SeatDataStorer, Engine::Component);
ENGINE_REGISTER(ArenaSeatStorer, Engine::Component);

}  // namespace

void SeatStorer::Awake() {
    // Before the listeners, which hand the mount on.
    if (!m_SeatMount) m_SeatMount = &Object();
    GlobalSeatData::RegisterStorer(this);
    // Virtual, so a SeatDataStorer adds its own listeners here, too.
    AddListeners();
}

void SeatStorer::OnDestroy() {
    RemoveListeners();
    Unregister();
    // Another storer may have taken this direction meanwhile, and must not be thrown out.
    if (GlobalSeatData::FindStorer(m_Direction) == this) GlobalSeatData::UnregisterStorer(m_Direction);
}

void SeatStorer::AddListeners() {
    EventDispatcher::AddEventListener(FisheryEvents::SeatLeave, {this, &SeatStorer::SeatLeave});
    EventDispatcher::AddEventListener(FisheryEvents::RefreshWeapon, {this, &SeatStorer::RefreshPlayerWeapon});
}
void SeatStorer::RemoveListeners() {
    EventDispatcher::RemoveEventListener(FisheryEvents::SeatLeave, {this, &SeatStorer::SeatLeave});
    EventDispatcher::RemoveEventListener(FisheryEvents::RefreshWeapon, {this, &SeatStorer::RefreshPlayerWeapon});
}

void SeatStorer::Register(const std::shared_ptr<SeatData>& data) {
    // Null doesn't empty the seat; that is left to Unregister. Nor is a weapon mounted here, which
    // waits for RefreshWeapon.
    if (!data || data == m_Data) return;
    m_Data = data;
    GlobalSeatData::Enter(m_Direction, data->playerID);
    LogManager::FormatDebug("SeatStorer {0} register data: {1} -> {2}", m_Direction, data->seatID, data->playerID);
}

void SeatStorer::Unregister() {
    // The data is gone before anything else happens, so a second call, even from within Leave,
    // ends here.
    if (!std::exchange(m_Data, nullptr)) return;
    m_Clone = false;
    ClearMountChildren();
    GlobalSeatData::Leave(m_Direction);
}

Engine::Vector3 SeatStorer::GetPosition() const {
    return m_SeatMount ? m_SeatMount->Position() : Object().Position();
}

void SeatStorer::RefreshWeapon(bool initAnim) {
    if (!m_SeatMount) return;
    // An empty seat is an error of the caller, while an unknown player is passed over quietly. In
    // both cases what is mounted stays.
    if (!m_Data) return LogManager::FormatError("SeatStorer{0} refresh player weapon is no seat data!", m_Direction);
    const auto player = GlobalPlayerData::GetPlayer(m_Data->playerID);
    if (!player) return;
    ClearMountChildren();
    MountWeapon(*player, initAnim);
}

void SeatStorer::CloneWeapon(bool initAnim, float) {
    if (!m_SeatMount) return;
    // Set before the refresh, as MountWeapon hands it to the factory. It holds until Unregister,
    // so later refreshes make clones as well. The time isn't used.
    m_Clone = true;
    RefreshWeapon(initAnim);
}

void SeatStorer::ClearMountChildren() {
    if (!m_SeatMount) return;
    // The weapons came from WeaponFactory and go back through it, instead of being destroyed here.
    for (const auto& weapon : m_SeatMount->Children()) WeaponFactory::ReleaseWeapon(weapon);
}

void SeatStorer::SeatLeave(int32_t seatID) {
    if (m_Data && m_Data->seatID == seatID) Unregister();
}
void SeatStorer::RefreshPlayerWeapon(int32_t playerID, bool initAnim) {
    if (m_Data && m_Data->playerID == playerID) RefreshWeapon(initAnim);
}

void SeatDataStorer::AddListeners() {
    SeatStorer::AddListeners();
    EventDispatcher::AddEventListener(FisheryEvents::SeatEnter, {this, &SeatDataStorer::SeatEnter});
    EventDispatcher::AddEventListener(FisheryEvents::SeatExit, {this, &SeatDataStorer::SeatExit});
    EventDispatcher::AddEventListener(Events::ArenaEvent::MatchEnd, {this, &SeatDataStorer::ArenaEnd});
}
void SeatDataStorer::RemoveListeners() {
    SeatStorer::RemoveListeners();
    EventDispatcher::RemoveEventListener(FisheryEvents::SeatEnter, {this, &SeatDataStorer::SeatEnter});
    EventDispatcher::RemoveEventListener(FisheryEvents::SeatExit, {this, &SeatDataStorer::SeatExit});
    EventDispatcher::RemoveEventListener(Events::ArenaEvent::MatchEnd, {this, &SeatDataStorer::ArenaEnd});
}

void SeatDataStorer::MountWeapon(const PlayerPersonalData& player, bool initAnim) {
    const WeaponData& weapon = player.currentWeapon;
    WeaponFactory::CreateBattleWeapon(weapon.weaponID, weapon.starLevel, weapon.skinID, player.playerID, m_SeatMount,
                                      initAnim, m_Clone);
}

void SeatDataStorer::SeatEnter(SeatDirection direction) {
    if (direction == m_Direction) BoidAttackManager::RegisterTargetNode(m_SeatMount);
}
void SeatDataStorer::SeatExit(SeatDirection direction) {
    if (direction == m_Direction) BoidAttackManager::UnregisterTargetNode(m_SeatMount);
}
// The base has removed the listeners by now, so a SeatExit event would no longer arrive. The
// direct call keeps swarms from holding on to a mount that goes.
void SeatDataStorer::OnDestroy() {
    SeatStorer::OnDestroy();
    SeatExit(m_Direction);
}

void SeatDataStorer::ArenaEnd() {
    // Only a clone's seat is emptied by the end of a match; the others keep their sitters.
    if (m_Clone) Unregister();
}

}  // namespace Varnok
