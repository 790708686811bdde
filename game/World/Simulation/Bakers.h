#pragma once

#include "engine/Core/Type.h"
#include "engine/Ecs/Baking.h"
#include "game/World/Simulation/RemovalTags.h"

namespace Varnok {

// A component on a scene object or template that describes its entity; an object has one of a kind.
class Authoring : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
};

// For components that only say that the entity gets a tag.
template <class From, class Tag>
class TagBaker : public Engine::Baker<From> {
public:
    TagBaker()
        : Engine::Baker<From>([](const From&, Engine::World& world, Engine::Entity to) { world.Add<Tag>(to); }) {}
};

class EntityBakerManager {
public:
    // For what turns out to have no place in the battle.
    static void DestroyEntity(Engine::World& world, Engine::Entity entity) { world.Add<RemoveTag>(entity); }
};

}  // namespace Varnok
