#pragma once

#include "game/World/Collision/RayClosestTagHitCollector.h"
#include "game/World/Simulation/Bakers.h"
#include "game/World/Simulation/SynchronizationEntity.h"

// Bullets that are entities, and the fish that they hit. The systems are in SwarmGroup.
namespace Varnok {

struct BulletTag {};
struct BulletComponent {
    bool vanish = false;  // it is spent
    int32_t identify = 0;
    int32_t pierce = 1;  // how many more it hits
    int32_t power = 0;
    // One hit less. False when it has none left.
    bool Spend();
};
struct BulletCollisionComponent {
    bool showEffect = false;
    int32_t collisionMode = 0;  // 1 once it has hit
    int32_t effectID = 0, critEffectID = 0, effectTime = 0;
};
struct ShootEffectComponent {
    int32_t effectID = 0, effectTime = 0;  // milliseconds
};
struct CollisionComponent {
    float radius = 0;
};
// Which bullet has hit which fish; on the entity with SynchronizationTag. Whoever reads them clears them.
struct HitIdentifyBufElement {
    static constexpr int BufferRoom = 10;
    int32_t srcID = 0, destID = 0;
};

class BulletAuthoring final : public Authoring {
public:
    bool showEffect = false;
    int32_t power = 1, pierce = 1, shootTime = 1000, hitTime = 1000;  // milliseconds
    float liveTime = 10;                                              // seconds
    std::string shootEffect, generalEffect;
    ENGINE_RECORD(BulletAuthoring, showEffect, power, pierce, shootTime, hitTime, liveTime, shootEffect, generalEffect)
};

// By their distance: a fish loses the power of each bullet.
class BulletCollisionSystem final : public Engine::System {
    void Create(Engine::World&) override;
    void Update(Engine::World& world) override;
};

// By their colliders: the hits are left for others. For after the contact steps.
class BulletPhysicsCollisionSystem final : public SynchronizationSystemBase {
    void Update(Engine::World& world) override;
};

// Those whose effects show forget that they have hit.
class BulletCollisionEffectSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};

using ColliderClosestTagHitCollector = RayClosestTagHitCollector;

}  // namespace Varnok
