#pragma once
// In reserve: for units whose behaviour is an object with states, not a tree.

#include "game/Rules/Managers/UnitTargets.h"
#include "game/World/Avoidance/EntityAgent.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/EntityElement.h"
#include "game/World/Units/UnitComponents.h"

// Each of these objects runs the behaviour of one unit, frame by frame. The controllers in StateControllers.h own them.
// Main thread only.
namespace Varnok {

class IStateAgent {
public:
    virtual ~IStateAgent() = default;
    virtual void Initialize() = 0;  // it has joined its controller
    virtual void Update() = 0;
    virtual void Exit() = 0;
    virtual void ChangeState(int32_t /*id*/) {}
    virtual void RevertState(int32_t /*id*/) {}

    InfluenceMode influence = InfluenceMode::Neutrality;
    int32_t classifyID = -1;
    float arriveDist = 2;
    float GetArriveDistSq() const { return arriveDist * arriveDist; }
};

// The components of an agent's unit. Changes are there when those of EntityCommonManager are.
template <class A>
class IComponentAgent {
public:
    template <class T>
    bool QueryComponent(T& value) const {
        return EntityCommonManager::QueryComponent(Unit(), value);
    }
    template <class T>
    void AddComponent(const T& value) const {
        EntityCommonManager::AddComponent(Unit(), value);
    }
    template <class T>
    void SetComponent(const T& value) const {
        EntityCommonManager::SetComponent(Unit(), value);
    }
    template <class T>
    void RemoveComponent() const {
        EntityCommonManager::RemoveComponent<T>(Unit());
    }
    template <class T>
    bool HasTag() const {
        return EntityCommonManager::HasTag<T>(Unit());
    }
    template <class... T>
    void AddTag() const {
        EntityCommonManager::AddTag<T...>(Unit());
    }
    template <class... T>
    void RemoveTag() const {
        EntityCommonManager::RemoveTag<T...>(Unit());
    }

private:
    Engine::Entity Unit() const { return static_cast<const A*>(this)->entity; }
};

// Keeps nothing of its unit: it asks for what it needs, and changes the unit itself.
class EntityStateAgent : public IStateAgent, public IComponentAgent<EntityStateAgent> {
public:
    using Vector3 = Engine::Vector3;
    struct Parameter {
        InfluenceMode influence = InfluenceMode::Neutrality;
        int32_t uniqueID = 0, classifyID = 0;
        Engine::Entity entity{};
    };

    int32_t uniqueID = -1;
    Engine::Entity entity;

    Vector3 GetPosition() const;
    void SetPosition(Vector3 position) const;
    void SetPositionZ(float z) const;
    // Of a stand (Stands.h).
    void MovableOn() const { Change(&AgentTraits::movable, true); }
    void MovableOff() const { Change(&AgentTraits::movable, false); }
    void NavigationOn() const { Change(&AgentTraits::navigationEnabled, true); }
    void NavigationOff() const { Change(&AgentTraits::navigationEnabled, false); }

    bool ExistTarget() const { return !GetTargetEntity().IsNull(); }
    Engine::Entity GetTargetEntity() const;
    Vector3 GetTargetPosition() const;
    void SetTarget(const TargetElement& target) const { SetComponent(TargetComponent{target.entity}); }

private:
    void Change(bool AgentTraits::*field, bool value) const;
};

// Walks in a crowd of its own, and has a copy of all that this takes.
class StateAgent : public EntityAgent, public IStateAgent, public IComponentAgent<StateAgent> {
public:
    using Vector3 = Engine::Vector3;
    StateAgent();

    Vector3 GetPosition() const { return position; }
    // At full speed, however near it is.
    void TryMovement(Vector3 targetPos);

    TargetElement target;
    bool ExistTarget() const { return !target.entity.IsNull(); }
    void ResetTarget() { target = TargetElement::Null; }
    Vector3 GetTargetPosition();  // of a target that is gone, the last one
    // Also when there is nothing to walk to.
    bool IsTargetPosArrived(Vector3& targetPos) const;

    void ChangeAnim(int32_t animID, float time) const;
};

class OrcaStateAgent : public StateAgent {
public:
    void Initialize() override {}
    void Update() override {}
    void Exit() override {}
};

// Follows or guards another unit.
class PrimaryStateAgent : public StateAgent {
public:
    EntityElement primary;
    bool ExistPrimary() const { return primary != EntityElement::Null; }
    bool FindPrimaryPosition(Vector3& position) const;
    Vector3 GetPrimaryPosition() const;  // zero without one
};

}  // namespace Varnok
