#pragma once

#include "engine/Core/Class.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Collision/CollisionQueries.h"
#include "game/World/Entities/UnitOperations.h"
#include "game/World/Simulation/EntityWorldManager.h"

namespace Varnok {

// Through this all battle code changes entities. A deferred change is recorded in the one shared buffer and takes
// effect at the end of the frame; until then every test sees the world as it was. The ...Immediate forms act at once. A
// null or dead entity is never an error. Main thread only, but for ExistEntity.
class EntityCommonManager : public UnitOperations, public CollisionQueries {
public:
    // For direct recording. Played by the last system of the frame.
    static Engine::CommandBuffer& CmdBuffer();
    static void Playback();
    // Forgets what has been recorded.
    static void GiveUpCmd();

    // Never makes a world.
    static bool ExistEntity(Engine::Entity entity) { return Detail::s_world && Detail::s_world->Exists(entity); }
    static bool ExistEntityImpl(const Engine::World& entityMgr, Engine::Entity entity) {
        return entityMgr.Exists(entity);
    }

    // Questions. They see the world as it is, never what waits to be played. An answer of false comes with defaults in
    // all outputs: these are no data.
    template <class T>
    static bool HasTag(Engine::Entity entity) {
        return ExistEntity(entity) && World().Has<T>(entity);
    }
    // All or nothing. Copies.
    template <class... T>
    static bool QueryComponent(Engine::Entity entity, T&... data) {
        const bool found = ExistEntity(entity) && (World().Has<T>(entity) && ...);
        ((data = found ? Value<T>(entity) : T{}), ...);
        return found;
    }
    // Of the entity itself, or of the nearest one below it.
    template <class T>
    static bool QueryComponentInChildren(Engine::Entity entity, T& componentData) {
        return QueryComponent(Holder<T>(entity), componentData);
    }
    template <class T>
    static bool QuerySharedComponent(Engine::Entity entity, T& componentData) {
        return QueryComponent(entity, componentData);
    }
    template <class T>
    static bool QuerySharedComponentInChildren(Engine::Entity entity, T& componentData) {
        return QueryComponentInChildren(entity, componentData);
    }
    // The live buffer, for immediate use.
    template <class T>
    static bool QueryBuffer(Engine::Entity entity, Engine::Buffer<T>& buffer) {
        buffer = ExistEntity(entity) ? World().Buffer<T>(entity) : Engine::Buffer<T>();
        return static_cast<bool>(buffer);
    }

    static void AddComponents(Engine::Entity entity, const Engine::ComponentTypes& types);
    static void RemoveComponents(Engine::Entity entity, const Engine::ComponentTypes& types);

    // Adds the component, or overwrites it.
    template <class T>
    static void AddComponent(Engine::Entity entity, const T& componentData) {
        if (!ExistEntity(entity)) return;
        Count().Add(entity, componentData);
    }
    template <class T>
    static void AddSharedComponent(Engine::Entity entity, const T& componentData) {
        AddComponent(entity, componentData);
    }
    // Only where it is present.
    template <class T>
    static void SetComponent(Engine::Entity entity, const T& componentData) {
        if (ExistEntity(entity) && World().Has<T>(entity)) Count().Set(entity, componentData);
    }
    template <class T>
    static void RemoveComponent(Engine::Entity entity) {
        if (ExistEntity(entity) && World().Has<T>(entity)) Count().template Remove<T>(entity);
    }
    // Those that the entity lacks; one with fields starts with its defaults.
    template <class... T>
    static void AddTag(Engine::Entity entity) {
        if (ExistEntity(entity)) (AddMissing<T>(entity), ...);
    }
    template <class... T>
    static void RemoveTag(Engine::Entity entity) {
        (RemoveComponent<T>(entity), ...);
    }
    // Dropped, with a line in the log, when the buffer is full.
    template <class T>
    static void AddBufferElement(Engine::Entity entity, const T& bufElement) {
        if (!ExistEntity(entity)) return;
        const int size = World().Has<T>(entity) ? World().Buffer<T>(entity).Size() : -1;
        if (size >= FullBuffer) return Drop(entity, Engine::ComponentType::Of<T>(), size);
        if (size < 0) CmdBuffer().AddBuffer<T>(entity);
        Count().Append(entity, bufElement);
    }

    template <class T>
    static void ClearBufferElement(Engine::Entity entity) {
        if (ExistEntity(entity) && World().Has<T>(entity)) World().Buffer<T>(entity).Clear();
    }
    template <class T>
    static void AddComponentImmediate(Engine::Entity entity, const T& componentData) {
        if (ExistEntity(entity)) World().Add(entity, componentData);
    }
    template <class T>
    static void SetComponentImmediate(Engine::Entity entity, const T& componentData) {
        AddComponentImmediate(entity, componentData);
    }
    template <class T>
    static void RemoveComponentImmediate(Engine::Entity entity) {
        if (ExistEntity(entity)) World().Remove<T>(entity);
    }
    template <class T>
    static void AddTagImmediate(Engine::Entity entity) {
        if (ExistEntity(entity) && !World().Has<T>(entity)) World().Add<T>(entity);
    }
    template <class T>
    static void RemoveTagImmediate(Engine::Entity entity) {
        RemoveComponentImmediate<T>(entity);
    }

    // Where QueryComponentInChildren finds it.
    template <class T>
    static void SetComponentInChildren(Engine::Entity entity, const T& componentData) {
        SetComponent(Holder<T>(entity), componentData);
    }

    // To all below the entity, not to itself.
    template <class T>
    static void AddComponentToAllChildNoSelf(Engine::Entity entity, const T& componentData) {
        EachBelow(entity, [&](Engine::Entity below) { CmdBuffer().Add(below, componentData); });
    }
    template <class T>
    static void AddTagToAllChildNoSelf(Engine::Entity entity) {
        AddComponentToAllChildNoSelf<T>(entity, {});
    }
    template <class T>
    static void SetComponentToAllChildNoSelf(Engine::Entity entity, const T& componentData) {
        EachBelow(entity, [&](Engine::Entity below) { CmdBuffer().Set(below, componentData); });
    }
    template <class T>
    static void RemoveComponentToAllChildNoSelf(Engine::Entity entity) {
        EachBelow(entity, [](Engine::Entity below) { CmdBuffer().Remove<T>(below); });
    }

private:
    static constexpr int FullBuffer = 256;
    static Engine::World& World() { return EntityWorldManager::World(); }
    static Engine::CommandBuffer& Count() {
        ++ms_CmdCount;
        return CmdBuffer();
    }
    template <class T>
    static T Value(Engine::Entity entity) {
        if constexpr (std::is_empty_v<T>)
            return {};
        else
            return World().Get<T>(entity);
    }
    template <class T>
    static Engine::Entity Holder(Engine::Entity entity) {
        return ExistEntity(entity) ? Engine::FindHolder(World(), entity, Engine::ComponentType::Of<T>()) : entity;
    }
    template <class F>
    static void EachBelow(Engine::Entity entity, F&& record) {
        if (!ExistEntity(entity)) return;
        Engine::VisitTree(World(), entity, [&](Engine::Entity below) {
            if (below != entity) record(below);
        });
        ++ms_CmdCount;
    }
    template <class T>
    static void AddMissing(Engine::Entity entity) {
        if (!World().Has<T>(entity)) Count().template Add<T>(entity);
    }
    static void Drop(Engine::Entity entity, Engine::ComponentType buffer, int size);

    static int ms_CmdCount;  // deferred calls since the last playback, for the log
};

}  // namespace Varnok
