/*
 * Turns one authored group into many single units. Baking stores the group's settings together
 * with an absolute end time and a baked prototype. On its update the system copies the prototype
 * once per unit, gives each copy its id, place, target and deadlines, and destroys the group
 * entity. From then on the tag set last in AddCell decides which phase a unit starts in: drifting
 * if the group is gentle, moving otherwise.
 */
#include "game/Fishery/Swarms/SwarmGroups.h"

#include "engine/Ecs/Transforms.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Swarms/Swarms.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Simulation/AutoRemoval.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::LocalTransform, Engine::Vector3, Engine::World;

ENGINE_REGISTER(SwarmGroupAuthoring, Authoring);
const Engine::Baker<SwarmGroupAuthoring> SwarmGroupBaker([](const SwarmGroupAuthoring& from, World& world, Entity to) {
    if (!from.cellPrefab) {
        LogManager::Error("Swarm group bake cell prefab is null!");
        return EntityBakerManager::DestroyEntity(world, to);
    }
    // The values go by position, so they must follow the order of the fields in
    // SwarmGroupComponent; ownsCell and classifyID keep their defaults. The life span becomes a
    // point in time: baked at 100 with a liveTime of 60, the units end at 160.
    world.Add(to, SwarmGroupComponent{from.disperse, from.gently, from.playerTag, from.uniqueID, from.count,
                                      SynchronizationTimeManager::GetServerTime() + from.liveTime, from.initialRadius,
                                      from.gentlyTime, from.Object().Position(), from.targetPos,
                                      Engine::Bake(world, *from.cellPrefab, true)});
});

class SwarmGroupSystem final : public Engine::System {
    const Engine::Query m_groups = Engine::All<SwarmGroupComponent>().None<RemoveTag>();
    void Create(World&) override { Require(m_groups); }
    void Update(World& world) override {
        for (const Entity entity : world.Entities(m_groups)) {
            // A copy, so that it stays valid while AddCell creates entities and until the group is
            // gone.
            const auto group = world.Get<SwarmGroupComponent>(entity);
            // The ids are consecutive: 100000 with a count of 100 takes 100000 to 100099, so
            // another group must start outside that range.
            for (int32_t i = 0; i < group.cellCount; ++i) AddCell(world, group, group.uniqueID + i);
            if (group.ownsCell) Engine::DestroyBaked(world, group.cellEntity);
            world.Destroy(entity);
        }
    }

    static void AddCell(World& world, const SwarmGroupComponent& group, int32_t id) {
        constexpr float Near = 3;  // to whom they adapt
        const Entity cell = Engine::Instantiate(world, group.cellEntity);
        const Vector3 away = Engine::SharedRandom().InsideUnitSphere() * group.initialRadius;
        const Vector3 place = group.initialPosition + away, way = group.targetPos - place;
        world.Add(cell, LocalTransform{place, 1, Engine::LookRotation(group.disperse ? away : way)});
        // What the prototype brings wins; this value and the kind and battle settings below only
        // fill gaps.
        if (!world.Has<SpeedComponent>(cell)) world.Add(cell, SpeedComponent{.currentMove = 1, .currentTurn = 1});
        world.Add(cell, TagIDComponent{group.playerTag});
        world.Add(cell, UniqueIDComponent{id});
        ElementCommonManager::RegisterEntity(id, cell, true);
        if (!world.Has<BoidClassifyComponent>(cell)) world.Add(cell, BoidClassifyComponent{group.classifyID});
        if (!world.Has<SwarmBattleComponent>(cell)) world.Add<SwarmBattleComponent>(cell);
        // No target is set yet. In this mode the unit looks for one itself once it fights, whereas
        // in Unknown it would stand idle.
        world.Get<SwarmBattleComponent>(cell).battleMode = SwarmBattleMode::Target;
        // Takes the group's centre, not the unit's own place: units form one swarm only while
        // these values are equal.
        world.Add(cell, SwarmMoveComponent{BoidMovementAxis::XYZ, Near, group.initialPosition});
        world.Add(cell, DestinationComponent{group.targetPos});
        world.Add(cell, TimeToLiveComponent{group.overTime});

        // It begins to fight when it can be there.
        const float drifts = group.gently ? RandomUtils::GetRandomFloat(group.gentlyTime) : 0;
        // The lower bound keeps a unit that stands still from dividing by zero below.
        const float speed = std::max(world.Get<SpeedComponent>(cell).currentMove, 0.1f);
        const float now = SynchronizationTimeManager::GetServerTime();
        // At time 100, with 2 seconds of drifting, 30 to go and a speed of 3, the drifting ends at
        // 102 and the fight begins at 112.
        world.Add(cell, CellComponent{.moveTimeLimit = now + drifts + glm::length(way) / speed});
        world.Add(cell, SwarmGentlyComponent{now + drifts});
        group.gently ? world.Add<SwarmGentlyTag>(cell) : world.Add<SwarmMoveTag>(cell);
    }
};
VARNOK_SYSTEM(SwarmGroupSystem);

}  // namespace
}  // namespace Varnok
