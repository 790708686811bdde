/*
 * Takes a swarm through its whole life: drifting straight on, flocking round a destination,
 * fighting a target and finally being left without one. Each stage is marked by a tag on the
 * units, and the times in their components decide when the next begins, so the test moves a manual
 * clock by known amounts and counts the tags. Orders to single units go through the register of
 * ids and are carried out by a playback. A second test bakes a group from templates and watches
 * its units set off.
 */
#include "game/Fishery/Swarms/Swarms.h"

#include "engine/Core/Time.h"
#include "game/Fishery/Swarms/SwarmGroups.h"
#include "game/Rules/Motion/Destinations.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

namespace {

using SwarmsTest = Battle;

}  // namespace

TEST_F(SwarmsTest, TheyDriftFlockAndFightUntilNobodyIsLeft) {
    Engine::Time::Manual clock;
    SystemGroups::Attach("SwarmGroup");
    Engine::World& world = World();
    const auto put = [&](Vector3 place, int32_t id) {
        const Entity entity = world.Create();
        world.Add(entity, LocalTransform{place, 1, {}});
        world.Add(entity, UniqueIDComponent{id});
        return entity;
    };
    // The stages are timed by the server's clock, so their ends are given relative to its present
    // value: drifting ends after 1 second and flocking after 11.
    const float start = SynchronizationTimeManager::GetServerTime();
    std::vector<Entity> swarm;
    for (int i = 0; i < 20; ++i) {
        // A grid of five columns and four rows, one apart: number 7 stands at x 2, y 1. The
        // whole-number division is intended.
        const float x = static_cast<float>(i % 5), y = static_cast<float>(i / 5);
        const Entity entity = put({x, y, 0}, i + 1);
        world.Add(entity, SpeedComponent{.currentMove = 5, .currentTurn = 20});
        world.Add(entity, SwarmGentlyComponent{start + 1});
        world.Add(entity, CellComponent{start + 11});
        world.Add(entity, SwarmMoveComponent{BoidMovementAxis::XYZ, 3, {}});
        world.Add(entity, DestinationComponent{{0, 40, 5}});
        world.Add(entity, TagIDComponent{1});
        world.Add(entity, BoidClassifyComponent{7});
        world.Add(entity, SwarmBattleComponent{.battleMode = SwarmBattleMode::Target,
                                               .attackInterval = 0.5f,
                                               .attackRangeSqr = 4,
                                               .attackTurnSpeed = 10});
        world.Add<SwarmGentlyTag>(entity);
        swarm.push_back(entity);
    }
    const Entity prey = put({30, 40, 5}, 100);
    // ClickTag is part of what makes the prey a target here, beside the tag for battles.
    world.Add(prey, Engine::TypesOf<SwarmBattleTargetTag, ClickTag>());

    const auto pass = [&](float seconds) {
        for (int i = 0; i < seconds * 50; ++i) {
            clock.Advance(0.02);
            Frame();
        }
    };
    // The largest distance of anybody from a place.
    const auto farthest = [&](Vector3 place) {
        float most = 0;
        for (const Entity entity : swarm)
            most = std::max(most, glm::distance(world.Get<LocalTransform>(entity).Position, place));
        return most;
    };
    // The argument only carries the type, so a call needs no template brackets; that works for
    // components as well as for tags.
    const auto count = [&]<class Tag>(Tag) { return world.Count(Engine::All<Tag>()); };
    pass(0.9f);
    // 0.9 seconds at a speed of 5 make 4.5, and the tolerance is about one step of 0.1. It is
    // still before the first second is over.
    EXPECT_NEAR(world.Get<LocalTransform>(swarm[0]).Position.z, 4.5f, 0.11f) << "straight on";
    EXPECT_EQ(count(SwarmGentlyTag()), 20);
    pass(9.9f);
    // 10.8 seconds have passed, just short of the 11 at which the fight begins.
    EXPECT_EQ(count(SwarmMoveTag()), 20);
    EXPECT_LT(farthest({0, 40, 5}), 25) << "they began 40 away, and circle round it";
    pass(15);
    EXPECT_EQ(count(SwarmBattleTag()), 20);
    // The attack range is 2, from its square of 4, and a little room is left for units that are
    // moving.
    EXPECT_LT(farthest({30, 40, 5}), 3);
    EXPECT_EQ(count(AnimLinkComponent()), 20) << "all have attacked";

    // One of them is sent away and back.
    ElementCommonManager::RegisterEntity(1, swarm[0], false);
    ElementCommonManager::RegisterEntity(100, prey, false);
    SwarmBattleManager::SingleAssignDestination(1, {0, 0, 0});
    // The order is only recorded until this playback, so it has to come before time moves on.
    EntityCommonManager::Playback();
    pass(5);
    // One unit far away is enough for this, as farthest takes the maximum; below, the same unit
    // has to be back.
    EXPECT_GT(farthest({30, 40, 5}), 10);
    SwarmBattleManager::SingleAssignTarget(1, 100);
    EntityCommonManager::Playback();
    pass(8);
    EXPECT_LT(farthest({30, 40, 5}), 3);
    world.Destroy(prey);
    pass(1);
    // Without prey the whole swarm has to leave the fight within a second and change to the tag
    // for leaving.
    EXPECT_EQ(count(OutsideLocateTag()), 20);
    EXPECT_EQ(count(SwarmBattleTag()), 0);
}

TEST_F(SwarmsTest, AGroupComesAsItsUnits) {
    Engine::Time::Manual clock;
    SystemGroups::Attach("SwarmGroup");
    // Parked objects serve as templates: they are baked, but take no part in the scene themselves.
    const auto cell = Engine::SceneObject::CreateParked("Cell"), group = Engine::SceneObject::CreateParked("Group");
    cell->AddComponent<SwarmBattleAuthoring>()->queryRadius = 4;
    const auto swarm = group->AddComponent<SwarmGroupAuthoring>();
    swarm->count = 30;
    swarm->initialRadius = 2;
    swarm->targetPos = {20, 0, 0};
    Engine::Bake(World(), *group);
    // The group is first baked without a cell, which has to be reported once and must not spoil
    // the second attempt.
    EXPECT_EQ(Errors().size(), 1u) << "without a template for its units";
    swarm->cellPrefab = cell;
    Engine::Bake(World(), *group);
    const Engine::Query units = Engine::All<SwarmBattleComponent, LocalTransform>();
    const auto middle = [&] {
        Vector3 sum;
        // Divides by the fixed 30, so the result is the middle only if exactly that many units
        // exist, which is checked first.
        World().Each(units, [&](const LocalTransform& place) { sum += place.Position / 30.0f; });
        return sum.x;
    };
    Frame();
    EXPECT_EQ(World().Count(units), 30);
    EXPECT_LT(std::abs(middle()), 2);
    // 250 steps are five seconds, in which the middle has to move clearly from the start towards x
    // 20.
    for (int i = 0; i < 250; ++i) {
        clock.Advance(0.02);
        Frame();
    }
    EXPECT_GT(middle(), 3);
}
