#pragma once

#include "engine/Ecs/Systems.h"
#include "engine/Ecs/Transforms.h"
#include "game/DuveDez/Varnok/World/Bakers.h"

// Bullets that are entities. The weapons shoot scene objects (WeaponBulletElement.h).
namespace Varnok {

struct BulletTag {};
struct BulletComponent {
    bool vanish = false;  // it has hit as many as it can
    int32_t identify = 0;
    int32_t pierce = 0;  // hits left
    int32_t power = 0;
};
struct ShootEffectComponent {
    int32_t effectID = 0, effectTime = 0;  // milliseconds
};
struct BulletCollisionComponent {
    bool showEffect = false;
    int32_t collisionMode = 0;  // 1 after it has hit a fish
    int32_t effectID = 0, critEffectID = 0, effectTime = 0;
};

class BulletAuthoring final : public Authoring {
public:
    bool showEffect = false;
    int32_t power = 1, pierce = 1, shootTime = 1000, hitTime = 1000;  // milliseconds
    float liveTime = 10;                                              // seconds
    std::string shootEffect, generalEffect;
    ENGINE_RECORD(BulletAuthoring, showEffect, power, pierce, shootTime, hitTime, liveTime, shootEffect, generalEffect)
};

// Bullets whose effects show forget that they have hit. No list has it: attach it to OtherSystemGroup.
class BulletCollisionEffectSystem final : public Engine::System {
    const Engine::Query m_bullets = Engine::All<Engine::LocalTransform, BulletCollisionComponent>();
    void Create(Engine::World&) override { Require(m_bullets); }
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
