#pragma once
// In reserve: for shows that hit fish for one player alone.

#include "engine/Ecs/Systems.h"
#include "game/World/Collision/CollisionAssistors.h"
#include "game/World/Simulation/Bakers.h"

// Shows whose scene objects hit what is near them, for this player alone.
namespace Varnok {

// A fish that such a show has hit: what the events LocalEvent.FishDead and FishesDead carry.
struct LocalFishDeadParameter {
    int32_t uniqueID = 0, classifyID = 0;
    Engine::Vector3 position;
};

// Kills whatever it hits. Nothing is reported.
class LocalCollisionAssistor : public CommonCollisionAssistor {
protected:
    int32_t QueryLimit() const override { return m_Parameter.validLimit; }
    bool IsValidImpactCount() const override { return false; }
    void InitStorer(CommonCollisionStorer& storer) override;
    void HandleHitEntity(const Entities& entities) override;
};
// For the owners of the fishery mode.
class LocalHitAssistor final : public LocalCollisionAssistor {};
// Tells of the fish among them.
class LocalPerformAssistor final : public LocalCollisionAssistor {
protected:
    void HandleHitEntity(const Entities& entities) override;
};

// The show: starts its assistors by their ids, of which several may be equal.
class LocalPerformElement final : public CollisionAssistorElementBase {
public:
    void Start() override;

    void ChangeAssistorsQueryDesc(int32_t id, const Engine::Query& queryDesc);
    // For the animations of the object.
    void TriggerImpact(int32_t id);
    void RevertImpl();  // gives the object back to the pool
};

// Entities that take part in a show. Nothing happens to them so far.
struct PerformTag {};
struct PerformComponent {
    float expulsionTime = 0;
};
class PerformAuthoring final : public Authoring {
public:
    float expulsionTime = 0.5f;
    ENGINE_RECORD(PerformAuthoring, expulsionTime)
};
class PerformSystem final : public Engine::System {
    const Engine::Query m_performing = Engine::All<PerformComponent, PerformTag>();
    void Create(Engine::World&) override { Require(m_performing); }
};

}  // namespace Varnok
