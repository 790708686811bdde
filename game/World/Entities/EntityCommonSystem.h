#pragma once
// In reserve: for systems that change entities by their unique ids.

#include "engine/Ecs/Systems.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

// The facade as a system of the world, which also finds entities by unique id. What it changes later takes effect at
// the begin of the simulation. No list has it: attach it to FirstSystemGroup.
class EntityCommonSystem : public Engine::System, public EntityCommonManager {
    using Entity = Engine::Entity;

public:
    void Create(Engine::World& world) override { m_world = &world; }

    // As the facade's functions without "Data".
    template <class T>
    void AddComponentData(Entity entity, const T& componentData) {
        if (m_world->Exists(entity)) Later().Add(entity, componentData);
    }
    template <class T>
    void AddTag(Entity entity) {
        if (m_world->Exists(entity) && !m_world->Has<T>(entity)) Later().template Add<T>(entity);
    }
    template <class T>
    void SetComponentData(Entity entity, const T& componentData) {
        if (m_world->Has<T>(entity)) Later().Set(entity, componentData);
    }
    template <class T>
    void RemoveComponentData(Entity entity) {
        if (m_world->Has<T>(entity)) Later().template Remove<T>(entity);
    }
    template <class T>
    void SetComponentDataInChildren(Entity entity, const T& componentData) {
        SetComponentData(Engine::FindHolder(*m_world, entity, Engine::ComponentType::Of<T>()), componentData);
    }
    template <class T>
    void AddComponentDataToAllChildNoSelf(Entity entity, const T& componentData) {
        EachBelow(entity, [&](Engine::CommandBuffer& later, Entity below) { later.Add(below, componentData); });
    }
    template <class T>
    void AddTagToAllChildNoSelf(Entity entity) {
        AddComponentDataToAllChildNoSelf<T>(entity, {});
    }
    template <class T>
    void SetComponentDataToAllChildNoSelf(Entity entity, const T& componentData) {
        EachBelow(entity, [&](Engine::CommandBuffer& later, Entity below) { later.Set(below, componentData); });
    }
    template <class T>
    void RemoveComponentDataToAllChildNoSelf(Entity entity) {
        EachBelow(entity, [](Engine::CommandBuffer& later, Entity below) { later.Remove<T>(below); });
    }
    // At once, and without a limit.
    template <class T>
    void AddBufferElement(Entity entity, const T& bufElement) {
        if (m_world->Exists(entity)) m_world->AddBuffer<T>(entity).Add(bufElement);
    }

    template <class T>
    static bool QueryComponentData(Entity entity, T& componentData) {
        return QueryComponent(entity, componentData);
    }
    template <class T>
    static bool QueryComponentDataInChildren(Entity entity, T& componentData) {
        return QueryComponentInChildren(entity, componentData);
    }
    template <class T>
    static bool QuerySharedComponentData(Entity entity, T& componentData) {
        return QueryComponent(entity, componentData);
    }
    template <class T>
    static bool QuerySharedComponentDataInChildren(Entity entity, T& componentData) {
        return QueryComponentInChildren(entity, componentData);
    }

    void AddComponents(Engine::Entity entity, const Engine::ComponentTypes& types);
    void RemoveComponents(Engine::Entity entity, const Engine::ComponentTypes& types);

    // The last one of that id, and where it stands.
    bool QueryEntity(int32_t uniqueID, Engine::Entity& resultEntity, Engine::Vector3& resultPos) const;
    // All that have one of these ids. The lists stay as they are when no id is given.
    bool QueryEntities(const std::vector<int32_t>& uniqueIDs, std::vector<Engine::Entity>& entities,
                       std::vector<Engine::Vector3>& positions) const;

private:
    Engine::CommandBuffer& Later() { return m_world->Commands(Engine::Playback::BeginSimulation); }
    template <class F>
    void EachBelow(Entity entity, F&& record) {
        if (!m_world->Exists(entity)) return;
        Engine::CommandBuffer& later = Later();
        Engine::VisitTree(*m_world, entity, [&](Entity below) {
            if (below != entity) record(later, below);
        });
    }

    Engine::World* m_world = nullptr;
};

}  // namespace Varnok
