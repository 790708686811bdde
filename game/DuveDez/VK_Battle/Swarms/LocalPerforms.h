#pragma once

#include "engine/Ecs/Systems.h"
#include "game/DuveDez/Varnok/Collision/CollisionQueries.h"
#include "game/DuveDez/Varnok/Entities/UnitTags.h"
#include "game/DuveDez/Varnok/World/Bakers.h"
#include "game/DuveDez/VK_Battle/Managers/UnitTargets.h"

// Shows whose scene objects hit what is near them, for this player alone.
namespace Varnok {

// A fish that such a show has hit: what the events LocalEvent.FishDead and FishesDead carry.
struct LocalFishDeadParameter {
    int32_t uniqueID = 0, classifyID = 0;
    Engine::Vector3 position;
};

// Kills the entities that a sphere around its object touches.
class LocalCollisionAssistor : public Engine::Component {
public:
    void Awake() override;
    void OnDestroy() override;
    void OnRevert() { End(); }  // the pool has it back

    void SetQueryDesc(const Engine::Query& queryDesc) { m_QueryDesc = queryDesc; }
    void RefreshQueryLimit() { m_QueryLimit = std::max(1, validLimit); }
    // Once now, or impactCount - 1 times, so many milliseconds apart.
    void Begin();
    void End();

    float sphereRadius = 1;
    int32_t validLimit = 1;  // how many it hits each time
    int32_t impactCount = 1, impactInterval = 0;

protected:
    virtual void AttachOwner() {}
    virtual void DetachOwner() {}
    virtual void HandleHitEntity(const std::vector<Engine::Entity>& entities);

private:
    void Collision();

    int32_t m_QueryLimit = 5;
    uint32_t m_TimerID = 0;
    Engine::Query m_QueryDesc = Engine::All<ClickTag>().None<DieTag, RemoveTag>();
};

class LocalPerformAssistor;

// The show: starts its assistors by their ids.
class LocalPerformElement final : public Engine::Component {
public:
    using Assistors = std::vector<LocalPerformAssistor*>;

    void Start() override { RefreshAssistors(); }
    void OnDestroy() override { m_Assistors.clear(); }

    void RegisterAssistor(LocalPerformAssistor& assistor);
    void UnregisterAssistor(LocalPerformAssistor& assistor);
    const Assistors* FindAssistors(int32_t id) const;  // null when it has none
    void ChangeAssistorsQueryDesc(int32_t id, const Engine::Query& queryDesc);
    void RefreshAssistors();
    // For the animations of the object.
    void TriggerImpact(int32_t id);
    void RevertImpl();  // gives the object back to the pool

private:
    std::map<int32_t, Assistors> m_Assistors;
};

class LocalPerformAssistor final : public LocalCollisionAssistor {
public:
    LocalPerformAssistor() { SetQueryDesc(Engine::All<LocalTargetTag>().None<DieTag, RemoveTag>()); }
    int32_t ID() const { return m_ID; }

    int32_t m_ID = 0;
    Engine::Ref<LocalPerformElement> m_Owner;
    ENGINE_RECORD(LocalPerformAssistor, m_ID, m_Owner, sphereRadius, validLimit, impactCount, impactInterval)

private:
    void AttachOwner() override;
    void DetachOwner() override;
    void HandleHitEntity(const std::vector<Engine::Entity>& entities) override;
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
