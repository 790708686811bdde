#pragma once

#include <functional>
#include <memory>
#include <span>
#include <typeindex>

#include "engine/Core/Record.h"
#include "engine/Ecs/World.h"

namespace Engine {

namespace Detail {
void AddBaker(std::type_index kind, std::function<void(const Record&, World&, Entity)> bake);
}

// Says how a record that describes an object becomes components. One static object per kind of record:
//     static const Baker<SpeedAuthoring> s_speed([](const SpeedAuthoring& from, World& world, Entity to) {
//         world.Add(to, SpeedComponent{from.Speed});
//     });
template <class R>
class Baker {
public:
    explicit Baker(void (*bake)(const R& from, World& world, Entity to)) {
        Detail::AddBaker(typeid(R), [bake](const Record& from, World& world, Entity to) {
            bake(static_cast<const R&>(from), world, to);
        });
    }
};

// A new entity with what the bakers of its records give it. Records without a baker add nothing; one whose baker fails
// is logged, and the others go on.
Entity Bake(World& world, std::span<const std::shared_ptr<Record>> records);

}  // namespace Engine
