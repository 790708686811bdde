/*
 * Sends two facing rows of units through each other and measures how close they come to one
 * another and to their goals. The two systems attached here first make agents out of the units and
 * then move them, while each goal is an entity of its own that the unit targets.
 */
#include "game/Rules/Motion/Stands.h"

#include "engine/Ecs/Transforms.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

namespace {

using StandsTest = Battle;

}  // namespace

// Two rows walk at each other, each unit at the place where its opposite began.
TEST_F(StandsTest, RowsGetThroughEachOther) {
    const Engine::SystemRow rows[] = {Engine::SystemRow::Of<StandOrcaInitSystem>("FirstSystemGroup", 100),
                                      Engine::SystemRow::Of<StandOrcaSystem>("PreTransformGroup", 100)};
    EntityWorldManager::Systems().Attach(rows);
    const auto put = [](Vector3 place) {
        const Entity entity = World().Create();
        World().Add(entity, LocalTransform{place, 1, {}});
        return entity;
    };
    // The id must be unique and not zero, because a unit without one is removed.
    const auto stand = [&](Vector3 place, Vector3 goal, int32_t id) {
        const Entity entity = put(place);
        World().Add(entity, UniqueIDComponent{id});
        World().Add(entity, SpeedComponent{.currentMove = 4});
        World().Add(entity, TargetComponent{put(goal)});
        World().Add(entity, StandOrcaInitComponent{.timeHorizon = 1});
        return entity;
    };
    std::vector<Entity> all;
    // Each pass adds a facing pair with an odd and an even id, 1 and 2 up to 11 and 12, at rows
    // 1.5 apart.
    for (int i = 0; i < 6; ++i) {
        const float y = 1.5f * static_cast<float>(i);
        all.push_back(stand({-8, y, 0}, {8, y, 0}, 2 * i + 1));
        all.push_back(stand({8, y, 0}, {-8, y, 0}, 2 * i + 2));
    }
    const Entity nobody = stand({0, 50, 0}, {5, 50, 0}, 0);

    const auto at = [](Entity entity) { return World().Get<LocalTransform>(entity).Position; };
    // The smallest distance so far is kept, so a unit that is pushed off its goal later still
    // counts as arrived.
    std::vector<float> left(all.size(), 100);  // to the goal, at best
    float nearest = 100;
    for (int frame = 0; frame < 500; ++frame) {
        Frame();
        for (size_t i = 0; i < all.size(); ++i) {
            left[i] = std::min(left[i], glm::distance(at(all[i]), at(World().Get<TargetComponent>(all[i]).entity)));
            // With j below i, each pair is measured once and no unit against itself.
            for (size_t j = 0; j < i; ++j) nearest = std::min(nearest, glm::distance(at(all[i]), at(all[j])));
        }
    }
    // Two units that touch are 1 apart, so this allows an overlap of less than 0.1.
    EXPECT_GT(nearest, 0.9f) << "they have a radius of 0.5";
    EXPECT_LT(*std::ranges::max_element(left), 1.2f);
    EXPECT_FALSE(World().Exists(nobody)) << "it has no id";
}
