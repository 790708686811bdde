#include "engine/Ecs/Baking.h"

#include "engine/Core/Log.h"

namespace Engine {
namespace {
auto& Bakers() {
    static std::unordered_map<std::type_index, std::function<void(const Record&, World&, Entity)>> bakers;
    return bakers;
}
}  // namespace

void Detail::AddBaker(std::type_index kind, std::function<void(const Record&, World&, Entity)> bake) {
    Bakers()[kind] = std::move(bake);
}

Entity Bake(World& world, std::span<const std::shared_ptr<Record>> records) {
    const Entity entity = world.Create();
    for (const auto& record : records) {
        if (!record) continue;
        const Record& from = *record;
        const auto baker = Bakers().find(typeid(from));
        if (baker != Bakers().end()) Guarded("baking", [&] { baker->second(from, world, entity); });
    }
    return entity;
}

}  // namespace Engine
