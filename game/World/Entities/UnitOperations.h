#pragma once

#include <vector>

#include "engine/Core/Math.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Simulation/CurrentWorld.h"

namespace Varnok {

// What battle code does to single units and asks about them: part of EntityCommonManager, whose rules hold here too.
class UnitOperations {
public:
    // Colour, children and the unit itself change at once, its tag with the other deferred changes. Hiding disables the
    // unit only if asked to; its children always go.
    static void SetShow(Engine::Entity entity, bool bShow, bool bSetDisable);
    // With the skeleton that shows the unit.
    static void HideActor(Engine::Entity entity, bool bDisable);
    static void ShowActor(Engine::Entity entity);
    // The unit keeps its opacity.
    static void SetColor(Engine::Entity entity, const Engine::Colour& color);

    // A unit that flies passes obstacles. It can't be hit by what stays on the ground, except "with all attack".
    static void SetCanFly(Engine::Entity entity);
    static void SetCanFlyWithAllAttack(Engine::Entity entity);
    static void SetFly(Engine::Entity entity, Engine::Vector2 dir, float flySpeed, bool bWithAllAttack);
    // False when it has no avoidance agent that could take it there.
    static bool FlyToTargetPositon(Engine::Entity entity, Engine::Vector2 targetPostion, float flySpeed,
                                   bool bWithAllAttack);
    static void RemoveFly(Engine::Entity entity);
    // Drops the lasting changes of its speed, at once.
    static void ClearSpeed(Engine::Entity entity);

    // By the lists alone: whether the entity exists or is disabled doesn't matter.
    static bool IsSatisfyEntity(Engine::Entity entity, const Engine::Query& desc);
    static bool IsClickEntity(Engine::Entity entity);
    static bool IsNoOutsideClickEntity(Engine::Entity entity);

    // False, with an empty buffer, zero or -1, when there is no answer.
    static bool QueryChildren(Engine::Entity entity, Engine::Buffer<Engine::Child>& children);
    static bool QueryPosition(Engine::Entity entity, Engine::Vector3& position);
    static bool QueryUniqueID(Engine::Entity entity, int32_t& uniqueID);
    // One id for each entity, or -1. False when none has one.
    static bool QueryUniqueID(const std::vector<Engine::Entity>& entities, std::vector<int32_t>& uniqueIDs);
    // Only the ids that there are, and the places in the list of those without. Nothing changes for an empty list.
    static bool QueryValidUniqueID(const std::vector<Engine::Entity>& entities, std::vector<int32_t>& uniqueIDs,
                                   std::vector<int32_t>* invalidIndexes = nullptr);
    // These two never find anything: EntityCommonSystem and ElementCommonManager know entities by id.
    static bool QueryEntity(int32_t uniqueID, Engine::Entity& resultEntity, Engine::Vector3& resultPos);
    static bool QueryEntities(const std::vector<int32_t>& uniqueIDs, std::vector<Engine::Entity>& entities,
                              std::vector<Engine::Vector3>& positions);

    static int32_t QueryFilterCount(const std::vector<Engine::Entity>& entities, const Engine::Query& filterDesc);
    // Keeps those that satisfy the filter, in their order.
    static void FilterEntities(std::vector<Engine::Entity>& entities, const Engine::Query& filterDesc);

    template <class T>
    static bool HasComponent(Engine::Entity entity) {
        return World().Has<T>(entity);
    }
    template <class T>
    static bool ExistTag(Engine::Entity entity) {
        return World().Has<T>(entity);
    }
    template <class T>
    static bool ExistComponent(Engine::Entity entity) {
        return World().Has<T>(entity);
    }
    template <class... T>
    static bool ExistAndComponent(Engine::Entity entity) {
        return (World().Has<T>(entity) && ...);
    }
    template <class... T>
    static bool ExistOrComponent(Engine::Entity entity) {
        return (World().Has<T>(entity) || ...);
    }

private:
    static Engine::World& World() { return Detail::CurrentWorld(); }
};

}  // namespace Varnok
