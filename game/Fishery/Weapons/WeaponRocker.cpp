/*
 * Aims the player's turret at a screen position and plays the show and hide animations of one
 * seat's turret and sword. The aiming part keeps no state of its own: the position becomes a ray,
 * the ray a hit, and the hit turns the turret and goes out in an event for the sight. The listener
 * part works between Start and OnDestroy, which have to name the same six pairs of event and
 * handler. Turret and sword events carry a seat, which Play compares with m_Direction; fight
 * events carry none.
 */
#include "game/Fishery/Weapons/WeaponRocker.h"

#include "engine/Core/Class.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Weapons/WeaponManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"

namespace Varnok {

ENGINE_REGISTER(WeaponUIListener, AnimBaseAssistor);

void WeaponRockerManager::UpdateScreenPosition(Engine::Vector3 screenPos) {
    MouseClickManager::UpdateRockerScreenPosition(screenPos);
    // One ray serves both the turret and the sight, so they get the same hit position.
    const Engine::ContactHit hit = EntityCommonManager::RaycastSingleQueryAndExist<ClickTag>(
        CameraManager::ClickRay(screenPos), EntityCommonManager::CLICK_DISTANCE);
    WeaponManager::SelfTurretRotation(hit.Position);
    EventDispatcher::TriggerEvent(FisheryEvents::RefreshWeaponSight,
                                  {FishManager::IsFish(hit.Entity), hit.Entity, hit.Position});
}

void WeaponUIListener::Start() {
    using Self = WeaponUIListener;
    EventDispatcher::AddEventListener(FisheryEvents::TurretShow, {this, &Self::Play<&Self::m_ShowTurretID>});
    EventDispatcher::AddEventListener(FisheryEvents::TurretHide, {this, &Self::Play<&Self::m_HideTurretID>});
    EventDispatcher::AddEventListener(FisheryEvents::SwordShow, {this, &Self::Play<&Self::m_ShowSwordID>});
    EventDispatcher::AddEventListener(FisheryEvents::SwordHide, {this, &Self::Play<&Self::m_HideSwordID>});
    EventDispatcher::AddEventListener(Events::FightEvent::FightBegin, {this, &Self::FightBegin});
    EventDispatcher::AddEventListener(Events::FightEvent::FightEnd, {this, &Self::FightEnd});
}
void WeaponUIListener::OnDestroy() {
    using Self = WeaponUIListener;
    // Built from the same object and method as in Start. Each animation field gives Play a
    // separate instantiation, so a handler added there needs its own line here.
    EventDispatcher::RemoveEventListener(FisheryEvents::TurretShow, {this, &Self::Play<&Self::m_ShowTurretID>});
    EventDispatcher::RemoveEventListener(FisheryEvents::TurretHide, {this, &Self::Play<&Self::m_HideTurretID>});
    EventDispatcher::RemoveEventListener(FisheryEvents::SwordShow, {this, &Self::Play<&Self::m_ShowSwordID>});
    EventDispatcher::RemoveEventListener(FisheryEvents::SwordHide, {this, &Self::Play<&Self::m_HideSwordID>});
    EventDispatcher::RemoveEventListener(Events::FightEvent::FightBegin, {this, &Self::FightBegin});
    EventDispatcher::RemoveEventListener(Events::FightEvent::FightEnd, {this, &Self::FightEnd});
}

// One listener speaks for all weapons: that of the player.
void WeaponUIListener::FightBegin() {
    // This goes past Play and its seat check, so each listener hides its own turret when a fight
    // begins.
    AnimPlay(m_HideTurretID);
    if (m_Direction == GlobalSeatData::SelfDirection())
        EventDispatcher::TriggerEvent(Events::WeaponEvent::AllWeaponOff);
}
void WeaponUIListener::FightEnd() {
    AnimPlay(m_ShowTurretID);
    if (m_Direction == GlobalSeatData::SelfDirection()) EventDispatcher::TriggerEvent(Events::WeaponEvent::AllWeaponOn);
}

}  // namespace Varnok
