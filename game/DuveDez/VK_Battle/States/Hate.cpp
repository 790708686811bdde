/*
 * Two systems keep the hate lists of soldiers and the targets of enemies in step. The first
 * collects the free enemies of the frame and lets each hater add near ones to its list, up to its
 * limit, and become their target. The second looks through the lists at intervals and drops those
 * out of reach, which makes room for new ones and frees the enemies again.
 */
#include "engine/Ecs/Transforms.h"
#include "game/DuveDez/Varnok/Entities/Identity.h"
#include "game/DuveDez/Varnok/Entities/UnitTags.h"
#include "game/DuveDez/Varnok/Presentation/Globle.h"
#include "game/DuveDez/Varnok/Units/UnitComponents.h"
#include "game/DuveDez/Varnok/World/RemovalTags.h"
#include "game/DuveDez/Varnok/World/SystemGroups.h"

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
    // Compares squares to spare the root: with radiusSq 25 an enemy at distance 5 is still near.
    // Depth doesn't count.
    return glm::dot(way, way) <= hate.radiusSq;
}

// Takes enemies that do nothing or chase the player.
class HateSystem final : public Engine::System {
    struct Enemy {
        Vector2 Position;
        // Points into the component storage, so it mustn't be kept beyond the frame or across
        // changes that move components.
        TargetComponent* Target;
        Entity Self;
    };
    const Engine::Query m_haters =
        Engine::All<HateTag, LocalToWorld, UniqueIDComponent, HateComponent, TargetBufElement>()
            .None<RemoveTag, GhostTag>();
    std::vector<Enemy> m_free;  // of this frame

    void Create(Engine::World&) override {
        Require(m_haters);
        Require(Enemies);
    }
    void Update(Engine::World& world) override {
        if (world.Delta() <= 0) return;
        FindFree(world);
        world.Each(m_haters, [&](Entity hater, const LocalToWorld& place, const HateComponent& hate, HateList hated) {
            const auto take = [&](const Enemy& enemy) {
                // Checked again for each enemy, since the list grows during the pass: with limit 3
                // and two held, the first near enemy is taken and the rest are refused.
                if (hated.Size() >= hate.limit || !IsNear(place.Value[3], enemy.Position, hate)) return false;
                // An enemy can be in the list already and yet count as free, when its target was
                // cleared or became the player since. It isn't added twice.
                for (const TargetBufElement& one : hated)
                    if (one.entity == enemy.Self) return false;
                hated.Add({enemy.Self});
                enemy.Target->entity = hater;
                return true;
            };
            // The predicate does the taking, and returning true strikes the enemy off the free
            // ones. So the next hater can't take it too in this frame.
            if (hated.Size() < hate.limit) std::erase_if(m_free, take);
        });
    }

    void FindFree(Engine::World& world) {
        const auto* globals = world.Single<DotsGlobleParam>();
        // Without the globals this is the null entity, and then just the enemies without a target
        // are free.
        const Entity player = globals ? globals->playerEntity : Entity();
        m_free.clear();
        world.Each(Enemies, [&](Entity self, TargetComponent& target) {
            if (!target.entity.IsNull() && target.entity != player) return;
            if (const auto* place = world.Find<LocalTransform>(self))
                m_free.push_back({place->Position, &target, self});
        });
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
            // Starts from zero and drops the rest: at interval 1 and time 1.2, the 0.2 is lost.
            hate.time = 0;
            const auto* own = world.Find<LocalTransform>(hater);
            const Vector2 position = own ? Vector2(own->Position) : Vector2();
            hated.RemoveIf([&](const TargetBufElement& enemy) {
                const auto* place = world.Find<LocalTransform>(enemy.entity);
                // An enemy without a LocalTransform has no place to measure, so it leaves the list
                // as well, and its target isn't touched.
                if (place && IsNear(position, place->Position, hate)) return false;
                auto* target = place ? world.Find<TargetComponent>(enemy.entity) : nullptr;
                // Cleared only if it is still this hater; a target set by somebody else in the
                // meantime stays. A null target makes the enemy free for HateSystem again.
                if (target && target->entity == hater) target->entity = {};
                return true;
            });
        });
    }
};
VARNOK_SYSTEM(HateVerifySystem);

}  // namespace
}  // namespace Varnok
