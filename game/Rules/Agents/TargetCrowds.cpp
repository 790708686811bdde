/*
 * Lets crowds walk to a target and stop there. In each frame SceneCrowd calls Tick for every
 * agent, which picks a target by precedence and either sets the agent walking or stops it.
 * OrcaTargetNode makes its object the common target of OrcaEntityController while it exists.
 */
#include "game/Rules/Agents/TargetCrowds.h"

#include "engine/Ecs/Transforms.h"
#include "game/World/Movement/DestinationManager.h"

namespace Varnok {

using Engine::Vector3;

ENGINE_REGISTER(OrcaEntityController, Engine::Component);
ENGINE_REGISTER(OrcaTargetNode, Engine::Component);
ENGINE_REGISTER(OrcaSwarmer, Engine::Component);
ENGINE_REGISTER(EntityOrcaSimpleController, Engine::Component);

namespace {

float DistSq(Vector3 a, Vector3 b) {
    return glm::dot(a - b, a - b);
}

}  // namespace

void OrcaEntityController::RegisterTarget(Engine::SceneObject& target) {
    m_Target = &target;
    m_Unify = true;
}
void OrcaEntityController::UnregisterTarget(const Engine::SceneObject& target) {
    // Only the current target may reset it: if B has registered after A, the end of A leaves B in
    // place.
    if (m_Target.Get() == &target) ResetTarget();
}
void OrcaEntityController::ResetTarget() {
    m_Target = nullptr;
    m_Unify = false;
}
void OrcaEntityController::OnDestroy() {
    ResetTarget();
    SceneCrowd::OnDestroy();
}

// The target of DestinationManager goes before the common object, and that before the agent's own.
Vector3 OrcaEntityController::CheckTargetPosition(Vector3 own) const {
    if (m_TargetMgr) return DestinationManager::GetTarget();
    return m_Unify && m_Target ? m_Target->Position() : own;
}
void OrcaEntityController::Tick(TargetAgent& agent) {
    const Vector3 target = CheckTargetPosition(agent.target.position);
    // At exactly arriveDist it stops.
    if (DistSq(agent.position, target) > agent.arriveDist * agent.arriveDist)
        agent.TryMovement(target);
    else
        agent.Stop();
}

void OrcaTargetNode::Awake() {
    if (const auto crowd = OrcaEntityController::Instance()) crowd->RegisterTarget(Object());
}
void OrcaTargetNode::OnDestroy() {
    if (const auto crowd = OrcaEntityController::Instance()) crowd->UnregisterTarget(Object());
}

void OrcaSwarmer::ChangeDistance(int32_t uniqueID, float distance) {
    if (const auto agent = FindAgent(uniqueID)) agent->arriveDist = distance;
}
void OrcaSwarmer::ChangeTarget(int32_t uniqueID, const TargetElement& target) {
    if (const auto agent = FindAgent(uniqueID)) agent->target = target;
}

// The target of DestinationManager goes first. The common unit counts only for agents whose own id
// or target id isn't positive; the others use the position stored in their target, which isn't
// looked up anew here.
void OrcaSwarmer::Tick(TargetAgent& agent) {
    if (!agent.movable) return;
    Vector3 target = agent.target.position;
    if (m_DestMgr)
        target = DestinationManager::GetTarget();
    else if (const auto* unit = EntityWorldManager::World().Find<Engine::LocalTransform>(m_Target);
             unit && (agent.uniqueID <= 0 || agent.target.uniqueID <= 0))
        target = unit->Position;
    // At exactly arriveDist it still walks, unlike in OrcaEntityController.
    if (DistSq(agent.position, target) >= agent.arriveDist * agent.arriveDist) return agent.TryMovement(target);
    agent.Stop();
    // From now on Tick returns at once, so a new target alone doesn't set it walking again.
    agent.movable = false;
}

}  // namespace Varnok
