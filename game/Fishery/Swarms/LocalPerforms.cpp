/*
 * Handles what local collisions hit: fish are announced through events, then everything hit goes
 * to the hit and die managers. The element passes calls on to its assistors, picked by id where
 * one is given, and can hand its object back to the effect pool.
 */
#include "game/Fishery/Swarms/LocalPerforms.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/Rules/Managers/UnitTargets.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

using Engine::Entity;

namespace {

// The strings are the names under which these methods are registered, so renaming a method in C++
// need not change them.
ENGINE_REGISTER(LocalPerformElement, Engine::Component)
    .Method("TriggerImpact", &LocalPerformElement::TriggerImpact)
    .Method("RevertImpl", &LocalPerformElement::RevertImpl);
ENGINE_REGISTER(LocalPerformAssistor, CollisionAssistorBase);
ENGINE_REGISTER(LocalHitAssistor, CollisionAssistorBase);
ENGINE_REGISTER(PerformAuthoring, Authoring);

// Entities without FishTag or lacking one of the three components are left out, so the result can
// be shorter than the input or empty.
std::vector<LocalFishDeadParameter> FishAmong(const std::vector<Entity>& entities) {
    std::vector<LocalFishDeadParameter> fish;
    for (const Entity entity : entities) {
        UniqueIDComponent id;
        BoidClassifyComponent kind;
        Engine::LocalTransform place;
        if (EntityCommonManager::HasTag<FishTag>(entity)
            && EntityCommonManager::QueryComponent(entity, id, kind, place))
            fish.push_back({id.identify, kind.classifyID, place.Position});
    }
    return fish;
}

}  // namespace

void LocalCollisionAssistor::InitStorer(CommonCollisionStorer& storer) {
    // Targets that are already dying or being removed don't match, which keeps them from being hit
    // again.
    storer.SetQueryDesc(Engine::Any<LocalTargetTag>().None<DieTag, RemoveTag>());
}
void LocalCollisionAssistor::HandleHitEntity(const Entities& entities) {
    ElementHitManager::Hit(entities);
    ElementDieManager::Die(entities);
}

void LocalPerformAssistor::HandleHitEntity(const Entities& entities) {
    // Read before the base class handles the hit, since the events need the ids and places from
    // before the entities die.
    const std::vector<LocalFishDeadParameter> fish = FishAmong(entities);
    // One fish in single mode goes out by itself; one fish in another mode, or with no collision
    // set, goes out as a list of one. With no fish there is no event, but the entities are still
    // handled below.
    if (fish.size() == 1 && m_Collision && m_Collision->IsSingleMode())
        EventDispatcher::TriggerEvent(Events::LocalEvent::FishDead, fish.front());
    else if (!fish.empty())
        EventDispatcher::TriggerEvent(Events::LocalEvent::FishesDead, fish);
    LocalCollisionAssistor::HandleHitEntity(entities);
}

void LocalPerformElement::Start() {
    EachAssistor([](auto& assistor) { assistor.RefreshQueryLimit(); });
}
void LocalPerformElement::ChangeAssistorsQueryDesc(int32_t id, const Engine::Query& queryDesc) {
    EachAssistor([&](auto& assistor) {
        if (assistor.AssistorID() == id) assistor.SetQueryDesc(queryDesc);
    });
}
void LocalPerformElement::TriggerImpact(int32_t id) {
    // Assistors that share an id all begin; an unknown id does nothing.
    EachAssistor([&](auto& assistor) {
        if (assistor.AssistorID() == id) assistor.Begin();
    });
}
void LocalPerformElement::RevertImpl() {
    // Without a default pool the object stays as it is.
    if (const auto pool = EffectPoolManager::DefaultPool()) pool->Revert(&Object());
}

}  // namespace Varnok
