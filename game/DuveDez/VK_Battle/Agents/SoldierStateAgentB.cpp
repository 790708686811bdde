/*
 * Runs a soldier's state machine, which Initialize makes and starts in Idle, Update ticks and Exit
 * drops. States come in as plain numbers and are cast to SoldierStateID. The controller at the end
 * ties the removal of units to that of their agents.
 */
#include "game/DuveDez/VK_Battle/Agents/SoldierStateAgentB.h"

#include "game/DuveDez/Varnok/World/ElementRemoveManager.h"

namespace Varnok {

ENGINE_REGISTER(OrcaSimpleStateController, Engine::Component);
ENGINE_REGISTER(SoldierStateController, Engine::Component);

void SoldierStateAgentB::Initialize() {
    m_Machine = Engine::Make<AgentStateMachine<SoldierStateID, SoldierStateAgentB*>>(this);
    m_Machine->ChangeState(SoldierStateID::Idle);
}
void SoldierStateAgentB::Update() {
    if (m_Machine) m_Machine->Tick();
}
void SoldierStateAgentB::ChangeState(int32_t id) {
    // Before Initialize and after Exit a request is dropped, and not logged either.
    if (!m_Machine) return;
    m_Machine->ChangeState(static_cast<SoldierStateID>(id));
    Log("change state: " + Engine::ToText(static_cast<SoldierStateID>(id)));
}
void SoldierStateAgentB::RevertState(int32_t id) {
    if (!m_Machine) return;
    m_Machine->RevertState(static_cast<SoldierStateID>(id));
    Log("revert state: " + Engine::ToText(static_cast<SoldierStateID>(id)));
}
void SoldierStateAgentB::SetDutyMode(DutyMode mode) {
    m_Mode = mode;
    Log("set duty mode.");
}
void SoldierStateAgentB::Log(std::string_view what) const {
    LogManager::FormatDebug("Soldier( {0}-{1}-{2} ) {3}", m_Mode, uniqueID, entity.Index, what);
}

bool SoldierStateAgentB::IsArrivedFollowPosition() const {
    // Squares are compared, which saves the root: an offset of (0.6, 0.7) gives 0.85 and has
    // arrived, (1, 1) gives 2 and hasn't.
    const Engine::Vector2 way = Engine::Vector2(GetPosition()) - Engine::Vector2(m_FollowPos);
    return glm::dot(way, way) <= 1;
}

void SoldierStateController::InitInstance() {
    // Looks the controller up at each call, since it may be gone by then.
    RemovalRegistrations::Get().StandAgent = [](int32_t uniqueID) {
        if (const auto instance = Instance()) instance->UnregisterAgent(uniqueID);
    };
}

}  // namespace Varnok
