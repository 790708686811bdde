#pragma once

#include "game/World/Simulation/CurrentWorld.h"

namespace Varnok {

// Reads the battle world from outside of its systems: part of EntityWorldManager. The answers are copies and stay as
// they are when the world changes. For occasional questions; systems walk over their own queries. Main thread only.
class WorldSnapshots {
public:
    // (values..., entity) of all that have these components and none of the excluded ones. Tags give empty values.
    template <class... T>
    static std::vector<std::tuple<T..., Engine::Entity>> QueryComponent(const Engine::ComponentTypes& excludeTag = {}) {
        const Engine::World& world = Detail::CurrentWorld();
        const std::vector<Engine::Entity> entities =
            world.Entities(excludeTag.empty() ? With<T...>() : With<T...>().With({}, {}, excludeTag));
        std::vector<std::tuple<T..., Engine::Entity>> found;
        found.reserve(entities.size());
        for (const Engine::Entity entity : entities) found.emplace_back(Value<T>(world, entity)..., entity);
        return found;
    }
    template <class... T>
    static std::vector<Engine::Entity> QueryEntitiesByComponent() {
        return Detail::CurrentWorld().Entities(With<T...>());
    }
    // For a job, or for many questions in a row.
    template <class T>
    static Engine::Lookup<T> GetComponentLookup(bool /*isReadOnly*/ = true) {
        return Engine::Lookup<T>(Detail::CurrentWorld());
    }
    // False, with defaults, when the entity lacks it. Unlike the others this never makes a world.
    template <class T>
    static bool TryGetComponent(Engine::Entity entity, T& componentData) {
        const T* found = Detail::s_world ? Detail::s_world->Find<T>(entity) : nullptr;
        componentData = found ? *found : T{};
        return found != nullptr;
    }

private:
    template <class... T>
    static const Engine::Query& With() {
        static const Engine::Query query = Engine::All<T...>();
        return query;
    }
    template <class T>
    static T Value(const Engine::World& world, Engine::Entity entity) {
        if constexpr (std::is_empty_v<T>)
            return {};
        else
            return *world.Find<T>(entity);
    }
};

}  // namespace Varnok
