/*
 * Keeps the last reported energy of units by their ID and passes it on as events. A Charge event
 * reaches the manager, which finds or makes the element, and the element decides between a charge
 * and a burst. Initialize and Exit belong together as a pair.
 */
#include "game/Rules/States/Energy.h"

#include "game/Basics/Events/EventDispatcher.h"

namespace Varnok {

void ElementEnergyManager::EnergyElement::Charge(int32_t verifyID, int32_t currentEnergy, int32_t limitEnergy) {
    m_VerifyID = verifyID;
    m_Current = currentEnergy;
    m_Limit = limitEnergy;
    if (m_UniqueID < 1 || m_Current < 1 || m_Limit < 1) return;
    const int32_t id = m_UniqueID;  // a listener may unregister the unit
    // With a limit of 5, a charge of 3 triggers ChargeEffect, while 5 or more triggers Blast and
    // then BlastEffect.
    if (m_Current < m_Limit) {
        EventDispatcher::TriggerEvent(Events::EnergyEvent::ChargeEffect, id, currentEnergy);
    } else {
        EventDispatcher::TriggerEvent(Events::EnergyEvent::Blast, id, verifyID);
        EventDispatcher::TriggerEvent(Events::EnergyEvent::BlastEffect, id);
    }
}

void ElementEnergyManager::Initialize() {
    EventDispatcher::AddEventListener(Events::EnergyEvent::Charge, &Charge);
}
void ElementEnergyManager::Exit() {
    EventDispatcher::RemoveEventListener(Events::EnergyEvent::Charge, &Charge);
    ms_Elements.clear();
}

void ElementEnergyManager::Charge(int32_t uniqueID, int32_t verifyID, int32_t currentEnergy, int32_t limitEnergy) {
    if (uniqueID > 0 && limitEnergy > 0) GetElement(uniqueID).Charge(verifyID, currentEnergy, limitEnergy);
}

}  // namespace Varnok
