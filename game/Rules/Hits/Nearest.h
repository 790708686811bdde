#pragma once

#include <limits>
#include <optional>

#include "engine/Ecs/Transforms.h"
#include "engine/Ecs/World.h"
#include "game/World/Records/BattleRecords.h"

namespace VK_Battle {

struct Spot {
    Engine::Entity Unit;
    Engine::Vector3 Place{};
};

// Who of the query is nearest, and no farther than that; the first of those that are equally near. Effects have sides,
// too, and don't count.
inline std::optional<Spot> Nearest(const Engine::World& world, const Engine::Query& units, Engine::Vector3 from,
                                   float reach = std::numeric_limits<float>::infinity()) {
    std::optional<Spot> nearest;
    float best = reach * reach;
    world.Each(units, [&](Engine::Entity unit, const Engine::LocalTransform& place) {
        const Engine::Vector3 way = place.Position - from;
        const float square = glm::dot(way, way);
        if (square > best || (square == best && nearest) || world.Has<SkillDamageDataComponent>(unit)) return;
        best = square;
        nearest = {unit, place.Position};
    });
    return nearest;
}

}  // namespace VK_Battle
