/*
 * Bakes bullet templates into entities and resets the collision state of those that show effects.
 * The baker starts each bullet with collision mode 0; the system puts modes 1 to 3 back to 0 in
 * each update.
 */
#include "game/DuveDez/Varnok/Fishery/Weapons/BulletEntities.h"

#include "game/DuveDez/Varnok/Effects/EcsEffectManager.h"
#include "game/DuveDez/Varnok/World/AutoRemoval.h"
#include "game/DuveDez/Varnok/World/SynchronizationTimeManager.h"

namespace Varnok {

ENGINE_REGISTER(BulletAuthoring, Authoring);

namespace {

const Engine::Baker<BulletAuthoring> BulletBaker([](const BulletAuthoring& from, Engine::World& world,
                                                    Engine::Entity to) {
    // Registered once and used for both the normal and the critical hit.
    const int32_t hitEffect = EcsEffectManager::RegisterEffect(from.generalEffect);
    world.Add<BulletTag>(to);
    world.Add(to, BulletComponent{.pierce = from.pierce, .power = from.power});
    world.Add(to, ShootEffectComponent{EcsEffectManager::RegisterEffect(from.shootEffect), from.shootTime});
    world.Add(to, BulletCollisionComponent{from.showEffect, 0, hitEffect, hitEffect, from.hitTime});
    // The end is a point in server time, not a duration: baked at 100 with a life of 10, it is
    // 110.
    world.Add(to, TimeToLiveComponent{SynchronizationTimeManager::GetServerTime() + from.liveTime});
});

}  // namespace

void BulletCollisionEffectSystem::Update(Engine::World& world) {
    world.Each(m_bullets, [](Engine::Entity, BulletCollisionComponent& bullet) {
        if (bullet.showEffect && bullet.collisionMode >= 1 && bullet.collisionMode <= 3) bullet.collisionMode = 0;
    });
}

}  // namespace Varnok
