/*
 * Turns authored bullets into entities and finds the fish they hit, in two ways. One compares
 * distances and takes the bullet's power from the fish's health at once; the other reads trigger
 * events and records pairs of ids instead. Both ask the bullet to spend a hit first, so a spent
 * one does nothing more even while its entity still exists.
 */
#include "game/Fishery/Swarms/Bullets.h"

#include "engine/Contacts/ContactEvent.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Effects/EcsEffectManager.h"
#include "game/World/Simulation/AutoRemoval.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

using Engine::Entity, Engine::LocalToWorld, Engine::Vector3, Engine::World;

namespace {

// The baker below adds no CollisionComponent, so a bullet needs one from elsewhere to be matched
// here.
const Engine::Query Bullets =
    Engine::All<BulletTag, CollisionComponent, BulletComponent, LocalToWorld>().None<RemoveTag>();
const Engine::Query Fish = Engine::All<FishTag, CollisionComponent, HealthComponent, LocalToWorld>().None<RemoveTag>();

const Engine::Baker<BulletAuthoring> BulletBaker([](const BulletAuthoring& from, World& world, Entity to) {
    const int32_t hitEffect = EcsEffectManager::RegisterEffect(from.generalEffect);
    world.Add<BulletTag>(to);
    world.Add(to, BulletComponent{.pierce = from.pierce, .power = from.power});
    world.Add(to, ShootEffectComponent{EcsEffectManager::RegisterEffect(from.shootEffect), from.shootTime});
    world.Add(to, BulletCollisionComponent{from.showEffect, 0, hitEffect, hitEffect, from.hitTime});
    // A moment on the server clock, not a span: 10 seconds of life baked at 500 give 510.
    world.Add(to, TimeToLiveComponent{SynchronizationTimeManager::GetServerTime() + from.liveTime});
});

}  // namespace

ENGINE_REGISTER(BulletAuthoring, Authoring);

// With pierce 2, the first call leaves 1, the second leaves 0 and sets vanish, and both return
// true; the third returns false. A pierce of 0 still grants one hit.
bool BulletComponent::Spend() {
    if (vanish) return false;
    vanish = --pierce < 1;
    return true;
}

void BulletCollisionSystem::Create(World&) {
    Require(Bullets);
    Require(Fish);
}

void BulletCollisionSystem::Update(World& world) {
    struct Target {
        Vector3 Place;
        float Radius;
        HealthComponent* Health;
    };
    // Keeps pointers to the health components, so no entity may gain or lose components before the
    // second loop ends.
    std::vector<Target> fish;
    world.Each(Fish, [&](const LocalToWorld& place, const CollisionComponent& body, HealthComponent& health) {
        fish.push_back({Vector3(place.Value[3]), body.radius, &health});
    });
    world.Each(Bullets, [&](const LocalToWorld& place, const CollisionComponent& body, BulletComponent& bullet) {
        for (const Target& target : fish) {
            const Vector3 way = target.Place - Vector3(place.Value[3]);
            const float reach = body.radius + target.Radius;
            // Squares spare the root. Radii 1 and 2 reach 3, so centres exactly 3 apart (9 against
            // 9) still hit.
            if (glm::dot(way, way) > reach * reach) continue;
            // Ends the search for this bullet only; the next one starts again with the first fish.
            if (!bullet.Spend()) return;
            target.Health->current -= bullet.power;
        }
    });
}

void BulletPhysicsCollisionSystem::Update(World& world) {
    static const Engine::Query touching =
        Engine::All<BulletTag, BulletComponent, Engine::StatefulTriggerEvent>().None<RemoveTag>();
    world.Each(touching, [&](Entity entity, BulletComponent& bullet, Engine::Buffer<Engine::StatefulTriggerEvent> met) {
        for (const Engine::StatefulTriggerEvent& event : met) {
            const Entity fish = event.GetOtherEntity(entity);
            const auto* id = world.Find<UniqueIDComponent>(fish);
            // Without a UniqueIDComponent there is no destID to record, so such a fish costs the
            // bullet nothing.
            if (event.State == Engine::StatefulEventState::Exit || !id || !world.Has<FishTag>(fish)) continue;
            if (!bullet.Spend()) return;
            if (auto* collision = world.Find<BulletCollisionComponent>(entity)) collision->collisionMode = 1;
            AddIdentifyElement(HitIdentifyBufElement{bullet.identify, id->identify});
        }
    });
}

void BulletCollisionEffectSystem::Update(World& world) {
    static const Engine::Query hitting = Engine::All<Engine::LocalTransform, BulletCollisionComponent>();
    world.Each(hitting, [](Entity, BulletCollisionComponent& bullet) {
        // Without showEffect the mode stays at 1 after a hit.
        if (bullet.showEffect && bullet.collisionMode >= 1 && bullet.collisionMode <= 3) bullet.collisionMode = 0;
    });
}

VARNOK_SYSTEM(BulletCollisionEffectSystem);
VARNOK_SYSTEM(BulletCollisionSystem);
VARNOK_SYSTEM(BulletPhysicsCollisionSystem);

}  // namespace Varnok
