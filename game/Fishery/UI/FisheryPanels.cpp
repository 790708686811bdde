/*
 * Pauses the weapon before a covering panel shows and resumes it after the panel hides, if
 * m_PausesWeapon is set.
 */
#include "game/Fishery/UI/FisheryPanels.h"

namespace Varnok {

using namespace Events;

void FisheryCover::UIEnter() {
    if (m_PausesWeapon) EventDispatcher::TriggerEvent(WeaponEvent::PauseOn);
    UIShow();
}

void FisheryCover::UIExit() {
    UIHide();
    if (m_PausesWeapon) EventDispatcher::TriggerEvent(WeaponEvent::PauseOff);
}

}  // namespace Varnok
