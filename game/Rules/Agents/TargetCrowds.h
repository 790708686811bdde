#pragma once
// In reserve: for scenes with a crowd and without a battle.

#include "game/Rules/Agents/SceneCrowd.h"
#include "game/Rules/Managers/UnitTargets.h"
#include "game/World/Avoidance/Orca.h"

// Crowds for scenes without a battle, which walk to a target and stop there. Who registers agents reads their places.
namespace Varnok {

struct TargetAgent : EntityAgent {
    float arriveDist = 0;
    TargetElement target;  // its own

    void Stop() { prefVelocity = velocity = {}; }
};

class OrcaEntityController final : public SceneCrowd<OrcaEntityController, Orca, TargetAgent> {
public:
    // All go to this object from now on.
    void RegisterTarget(Engine::SceneObject& target);
    void UnregisterTarget(const Engine::SceneObject& target);
    void ResetTarget();
    void OnDestroy() override;

    bool m_TargetMgr = false;                   // all go to the target of DestinationManager
    bool m_Unify = false;                       // all go to this one
    Engine::Ref<Engine::SceneObject> m_Target;  // of all
    ENGINE_RECORD(OrcaEntityController, m_Axis, m_TargetMgr, m_Unify, m_Target)

private:
    void Joined(TargetAgent& agent, const AgentParameter&) override { agent.movable = true; }
    void Tick(TargetAgent& agent) override;
    bool Rests() const override { return false; }
    Vector3 CheckTargetPosition(Vector3 own) const;
};

// An object that all agents of OrcaEntityController go to, as long as it is there.
class OrcaTargetNode final : public Engine::Component {
public:
    void Awake() override;
    void OnDestroy() override;
};

// Only those that are movable walk. Who has arrived isn't any more, until somebody makes it so again.
class OrcaSwarmer final : public SceneCrowd<OrcaSwarmer, Orca, TargetAgent> {
public:
    // All that have no target of their own go to this unit.
    void RegisterTarget(Engine::Entity target) { m_Target = target; }
    void ResetTarget() { m_Target = {}; }
    void ChangeDistance(int32_t uniqueID, float distance);
    void ChangeTarget(int32_t uniqueID, const TargetElement& target);

    bool m_DestMgr = false;  // all go to the target of DestinationManager
    ENGINE_RECORD(OrcaSwarmer, m_Axis, m_DestMgr)

private:
    void Tick(TargetAgent& agent) override;

    Engine::Entity m_Target;
};

// Its agents take their units along. They have no targets: whoever registered them says where they go, by
// ChangePrefVelocity.
class EntityOrcaSimpleController final : public SceneCrowd<EntityOrcaSimpleController, EntityOrca, TargetAgent> {
public:
    void ChangeData(int32_t id, const SyncData& data) { ChangeMovable(id, data.movable); }  // nothing else
    ENGINE_RECORD(EntityOrcaSimpleController, m_Axis)

private:
    void Tick(TargetAgent&) override {}
    bool Rests() const override { return false; }
};

}  // namespace Varnok
