/*
 * Lets haters collect enemies up to a limit and drops those that have got out of reach. HateSystem
 * gathers the free enemies of the frame, sorted by x, and each hater picks from those near him. A
 * bond is kept on both sides: the enemy is in the hater's buffer, and the hater is the enemy's
 * target. HateVerifySystem undoes both sides at intervals, after which HateSystem can find the
 * enemy free again. Neither does anything while time stands still.
 */
#include "engine/Ecs/Transforms.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Presentation/Globle.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

// Soldiers draw enemies on themselves: they become their target. Haters have their turn one after the other, since two
// may want the same enemy.
namespace Varnok {
namespace {

using Engine::Entity, Engine::LocalToWorld, Engine::LocalTransform, Engine::Vector2;
using HateList = Engine::Buffer<TargetBufElement>;

const Engine::Query Enemies = Engine::All<HateTargetTag, LocalToWorld, UniqueIDComponent, TargetComponent>()
                                  .None<RemoveTag, GhostTag, IgnoreHateTag>();

bool IsNear(Vector2 a, Vector2 b, const HateComponent& hate) {
    const Vector2 way = a - b;
    // Compares squares and so needs no root; the edge belongs to the circle. With a radiusSq of
    // 25, a way of (3, 4) is still near.
    return glm::dot(way, way) <= hate.radiusSq;
}

// Takes enemies that do nothing or chase the player, the oldest first.
class HateSystem final : public Engine::System {
    struct Enemy {
        Vector2 Position;
        // Points into the enemy's component, so it is good only for the update in which FindFree
        // has collected it.
        TargetComponent* Target;  // null once it is taken
        Entity Self;
    };
    const Engine::Query m_haters =
        Engine::All<HateTag, LocalToWorld, UniqueIDComponent, HateComponent, TargetBufElement>()
            .None<RemoveTag, GhostTag>();
    std::vector<Enemy> m_free;  // in this frame, from left to right, so that a hater looks only at his surroundings
    std::vector<Enemy*> m_near;

    void Create(Engine::World&) override {
        Require(m_haters);
        Require(Enemies);
    }
    void Update(Engine::World& world) override {
        if (world.Delta() <= 0) return;
        FindFree(world);
        world.Each(m_haters, [&](Entity hater, const LocalToWorld& place, const HateComponent& hate, HateList hated) {
            if (hated.Size() >= hate.limit) return;
            FindNear(place.Value[3], hate);
            for (Enemy* enemy : m_near) {
                const auto isThis = [&](const TargetBufElement& one) { return one.entity == enemy->Self; };
                // An enemy may be in the buffer and yet be free, if its target has changed since.
                // It is not added twice, and it stays free for the haters that follow.
                if (std::any_of(hated.begin(), hated.end(), isThis)) continue;
                hated.Add({enemy->Self});
                // Does two things: it gives the enemy its new target and empties the pointer, so
                // that FindNear passes over it for later haters.
                std::exchange(enemy->Target, nullptr)->entity = hater;
                if (hated.Size() >= hate.limit) return;
            }
        });
    }

    void FindFree(Engine::World& world) {
        const auto* globals = world.Single<DotsGlobleParam>();
        const Entity player = globals ? globals->playerEntity : Entity();
        m_free.clear();
        world.Each(Enemies, [&](Entity self, TargetComponent& target) {
            // Without the globals the player is a null entity, and then only enemies without a
            // target are free.
            if (!target.entity.IsNull() && target.entity != player) return;
            if (const auto* place = world.Find<LocalTransform>(self))
                m_free.push_back({place->Position, &target, self});
        });
        // FindNear's binary search depends on this order.
        std::sort(m_free.begin(), m_free.end(),
                  [](const Enemy& a, const Enemy& b) { return a.Position.x < b.Position.x; });
    }
    void FindNear(Vector2 position, const HateComponent& hate) {
        // For a radiusSq of 25 the reach is 5.005, so a hater at x = 10 looks from 4.995 to
        // 15.005. IsNear then makes the exact choice.
        const float reach = std::sqrt(hate.radiusSq) * 1.001f;  // rounding must lose nobody at the edge
        m_near.clear();
        auto enemy = std::lower_bound(m_free.begin(), m_free.end(), position.x - reach,
                                      [](const Enemy& one, float x) { return one.Position.x < x; });
        for (; enemy != m_free.end() && enemy->Position.x <= position.x + reach; ++enemy)
            if (enemy->Target && IsNear(position, enemy->Position, hate)) m_near.push_back(&*enemy);
        // The search yields them from left to right; sorting by index makes the limit favour the
        // lowest index instead of the leftmost enemy. Only pointers are moved, so m_free keeps its
        // order.
        std::sort(m_near.begin(), m_near.end(),
                  [](const Enemy* a, const Enemy* b) { return a->Self.Index < b->Self.Index; });
    }
};
VARNOK_SYSTEM(HateSystem);

// Now and then lets go of those that are too far away by now.
class HateVerifySystem final : public Engine::System {
    const Engine::Query m_haters =
        Engine::All<HateTag, LocalToWorld, HateComponent, TargetComponent, TargetBufElement>()
            .None<RemoveTag, GhostTag>();

    void Create(Engine::World&) override {
        Require(m_haters);
        Require(Enemies);
    }
    void Update(Engine::World& world) override {
        if (world.Delta() <= 0) return;
        world.Each(m_haters, [&](Entity hater, HateComponent& hate, HateList hated) {
            hate.time += world.Delta();
            if (hate.time < hate.interval) return;
            // What went beyond the interval is dropped, so checks are at least one interval apart.
            hate.time = 0;
            const auto* own = world.Find<LocalTransform>(hater);
            const Vector2 position = own ? Vector2(own->Position) : Vector2();
            hated.RemoveIf([&](const TargetBufElement& enemy) {
                const auto* place = world.Find<LocalTransform>(enemy.entity);
                if (place && IsNear(position, place->Position, hate)) return false;
                auto* target = place ? world.Find<TargetComponent>(enemy.entity) : nullptr;
                // The target is cleared only if it is still this hater; an enemy that has turned
                // to someone else meanwhile keeps its choice. Enemies without a LocalTransform
                // just leave the buffer.
                if (target && target->entity == hater) target->entity = {};
                return true;
            });
        });
    }
};
VARNOK_SYSTEM(HateVerifySystem);

}  // namespace
}  // namespace Varnok
