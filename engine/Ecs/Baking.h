#pragma once

#include <functional>
#include <typeindex>

#include "engine/Ecs/World.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

namespace Detail {
void AddBaker(std::type_index kind, std::function<void(const Component&, World&, Entity)> bake);
}

// Says what a component that describes an object gives to the object's entity. One static object for each class:
//     const Baker<SpeedAuthoring> SpeedBaker([](const SpeedAuthoring& from, World& world, Entity to) {
//         world.Add(to, SpeedComponent{from.Speed});
//     });
template <class C>
class Baker {
public:
    explicit Baker(void (*bake)(const C& from, World& world, Entity to)) {
        Detail::AddBaker(typeid(C), [bake](const Component& from, World& world, Entity to) {
            bake(static_cast<const C&>(from), world, to);
        });
    }
};

// An entity in the place of the object, with all that the bakers of its components give it, and one for each object
// below, linked in the same way. A component without a baker gives nothing; when a baker fails, this is logged and the
// others go on. Prototypes are marked as such before their bakers run.
Entity Bake(World& world, const SceneObject& object, bool isPrototype = false);

// A copy of a prototype that was baked, with all below it.
Entity Instantiate(World& world, Entity prototype);

// What one of these two has made, at once.
void DestroyBaked(World& world, Entity root);

}  // namespace Engine
