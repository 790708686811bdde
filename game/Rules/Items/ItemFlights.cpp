/*
 * Moves things on the field: out of their holder in an arc, and later to the hero. Each kind of
 * movement lasts as long as its marker, ItemDropMoveComponent or ItemMoveTag, is on the item, and
 * the system that ends the movement takes the marker off. Both loops run in parallel, so markers
 * are removed through a command buffer and the arrival is posted as a job.
 */
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/Battle/BattleItems.h"
#include "game/Rules/Items/ItemPickUp.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

using Engine::Entity, Engine::LocalTransform, Engine::Vector2, Engine::Vector3, Engine::World;
using Varnok::EntityWorldManager;
using VK_Base::BattleItemData;

// Things jump out of whoever held them, in a small arc to one side, and land beside what stands there.
class ItemDropMoveSystem final : public Engine::System {
    const Engine::Query m_items =
        Engine::All<LocalTransform, ItemDropMoveComponent>().None<Varnok::RemoveTag, Varnok::GhostTag>();

    void Create(World&) override { Require(m_items); }
    void Update(World& world) override {
        if (!HeroPlace()) return;
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        const auto& obstacles = EntityWorldManager::m_MainRectObstacles;
        world.EachParallel(m_items, [&](Entity item, LocalTransform& place, ItemDropMoveComponent& drop) {
            // The place is worked out anew from the starting point and the way covered so far. The
            // height is 2 * way + a * way * way, so a has to be negative for the thing to come
            // down: with a = -2 it is 0.5 high at way 0.5 and lands at way 1.
            const float way = drop.totalTime += world.Delta() * drop.moveSpeed;
            const float height = std::max(2 * way + drop.a * way * way, 0.0f);
            const Vector3 offset = drop.rotate * Vector3(way, height, 0);
            place.Position = Vector3(drop.position + Vector2(offset), place.Position.z);
            if (height > 0) return;
            // Without this component the item can be found by itemMoveTagSystem, which passes over
            // things that are still in their arc.
            commands.Remove<ItemDropMoveComponent>(item);
            for (const Varnok::RectObstacle& obstacle : obstacles) obstacle.PushOut(place.Position, 1);
        });
    }
};
VARNOK_SYSTEM(ItemDropMoveSystem);

// They fly to the hero, faster and faster.
class ItemMoveSystem final : public Engine::System {
    const Engine::Query m_items =
        Engine::All<ItemMoveTag, LocalTransform, ItemMoveComponment>().None<Varnok::RemoveTag, Varnok::GhostTag>();

    void Create(World&) override { Require(m_items); }
    void Update(World& world) override {
        const auto hero = HeroPlace();
        if (!hero) return;
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_items, [&](Entity item, LocalTransform& place, ItemMoveComponment& move) {
            const Vector3 way = *hero - place.Position;
            if (glm::length(Vector2(way)) <= BattleItemData::itemOffsetDis) {
                commands.Remove<ItemMoveTag>(item);
                // OnMoveToPlayer belongs on the main thread, and this loop doesn't run there.
                // False leads it to Arrive, which counts sparks and potions.
                return Engine::Jobs::Post([item] { ItemMoveTool::OnMoveToPlayer(item, false); });
            }
            move.time += world.Delta();
            // Speed grows evenly with the time in flight: with a base of 5, a speed-up time of 0.5
            // and an acceleration of 4, it is 5 + 1 / 0.5 * 4 = 13 after one second.
            move.nowSpeed =
                BattleItemData::itemMoveSpeed
                + move.time / BattleItemData::itemMoveSpeedUpTime * BattleItemData::itemMoveAccelerationSpeed;
            // Never beyond him: the fastest would fly to and fro for ever.
            const float distance = glm::length(way);
            // At distance 0.3, speed 20 and a delta of 0.02 the step of 0.4 is cut to 0.3, and he
            // is met exactly. The next update then finds the item within itemOffsetDis.
            place.Position += way * (std::min(distance, move.nowSpeed * world.Delta()) / distance);
        });
    }
};
VARNOK_SYSTEM(ItemMoveSystem);

}  // namespace
}  // namespace VK_Battle
