#include "game/Rules/Projectiles/Shots.h"

#include "game/Account/Data/MonsterDataComponent.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/Hits/Nearest.h"
#include "game/Rules/Motion/Flights.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/Rules/Support/AISystem.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

using Engine::Vector3, Engine::World;

template <class Shot>
using Hits = HitEffectSystem<PiercingHits<Shot>>;
template <class Shot>
using HitsInPlane = HitEffectSystem<PiercingHits<Shot, true>>;

VARNOK_SYSTEM_AS("ArcherShotEffectSystem", Hits<ArcherShotComponent>);
VARNOK_SYSTEM_AS("JoyStickBallEffectSystem", Hits<JoyStickBallComponent>);
VARNOK_SYSTEM_AS("BladeWorldEffectSystem", Hits<BladeWorldComponent>);
VARNOK_SYSTEM_AS("FierceEffectSystem", Hits<FierceComponent>);
VARNOK_SYSTEM_AS("FierceBulletEffectSystem", HitsInPlane<FierceBulletComponent>);
VARNOK_SYSTEM_AS("KrakenBulletEffectSystem", Hits<KrakenBulletComponent>);
VARNOK_SYSTEM_AS("SurtrFireEffectSystem", Hits<SurtrFireComponent>);
VARNOK_SYSTEM_AS("GreedBulletEffectSystem", Hits<GreedBulletComponent>);
VARNOK_SYSTEM_AS("ShotgunEffectSystem", Hits<ShotgunComponent>);
VARNOK_SYSTEM_AS("ShotgunClone1EffectSystem", Hits<ShotgunClone1Component>);

struct FireBallHits : PiercingHits<FireBallComponent> {
    using PiercingHits::PiercingHits;

    bool MayHit(const HitEffect<FireBallComponent>& ball, Entity target) const {
        return !ball.Own.isOnlyAttackTarget || ball.Own.target.IsNull() || ball.Own.target == target;
    }
};
VARNOK_SYSTEM_AS("FireBallEffectSystem", HitEffectSystem<FireBallHits>);

// As large, and as far out, as the ball that it circles has come.
struct ScaleFireBallHits : HitRule<ScaleFireBallComponent> {
    static constexpr bool OncePerTarget = true;
    explicit ScaleFireBallHits(World& world) : m_world(world) {}

    bool Strikes(const HitEffect<ScaleFireBallComponent>& ball) const {
        const auto& own = ball.Own;
        const auto* centre = m_world.Find<FireBallComponent>(own.parent);
        if (!centre) {
            ball.Commands.Add<Varnok::RemoveTag>(ball.Self);
            return false;
        }
        const float way = centre->distance > 0 ? centre->moveDis / centre->distance : 1;
        const float growth = way * (own.targetScale - 1) + 1;
        m_world.Get<Engine::LocalTransform>(ball.Self).Scale = own.startScale * growth;
        if (auto* flight = m_world.Find<VK2DMoveComponent>(ball.Self)) flight->radius = own.startRadius * growth;
        return true;
    }

private:
    World& m_world;
};
VARNOK_SYSTEM_AS("ScaleFireBallEffectSystem", HitEffectSystem<ScaleFireBallHits>);

struct ChaosBulletHits : PiercingHits<ChaosBulletComponent> {
    explicit ChaosBulletHits(World& world) : PiercingHits(world) {
        static const Engine::Query Bullets =
            Engine::All<ChaosBulletComponent, VK2DMoveComponent, Engine::LocalTransform>().None<Varnok::RemoveTag>();
        const float delta = world.Delta();
        world.Each(Bullets, [&](Entity, ChaosBulletComponent& own, VK2DMoveComponent& flight,
                                const Engine::LocalTransform& place) {
            if (own.intervalTimer < own.changingInterval) {
                own.intervalTimer += delta;
                return;
            }
            own.intervalTimer = 0;
            const Vector3 from = place.Position;
            const auto target =
                Nearest(world, AI::AISystem::m_FriendLocalTransformQuery, from, static_cast<float>(own.distance));
            if (target && target->Place != from) flight.direction = target->Place - from;
        });
    }
};
VARNOK_SYSTEM_AS("ChaosBulletEffectSystem", HitEffectSystem<ChaosBulletHits>);

struct PercentBallHits : PiercingHits<PercentBallComponent> {
    explicit PercentBallHits(World& world) : PiercingHits(world), m_world(world) {}

    void Change(SkillDamageDataComponent& hit, const HitEffect<PercentBallComponent>& ball, Entity target) const {
        const auto* monster = m_world.Find<VK_Base::Data::MonsterDataComponent>(target);
        const auto* health = m_world.Find<Varnok::HealthComponent>(target);
        const auto* attributes = m_world.Find<AttributeDataComponent>(target);
        if (!ball.Own.hasExtraPercentDamage || !monster || !health || !attributes) return;
        ball.Commands.Append(target,
                             HitBuffer{Extra(hit, ball.Own, *monster, *health, *attributes), ball.Place.Position});
    }

private:
    static SkillDamageDataComponent Extra(SkillDamageDataComponent hit, const PercentBallComponent& ball,
                                          const VK_Base::Data::MonsterDataComponent& monster,
                                          const Varnok::HealthComponent& health,
                                          const AttributeDataComponent& attributes) {
        const float percent = monster.monsterType == MonsterType::Boss    ? ball.damagePercentForBoss
                              : monster.monsterType == MonsterType::Elite ? ball.damagePecentForElite
                                                                          : ball.damagePercent;
        const float most = ball.damageLimit * static_cast<float>(hit.attackerAtk);
        hit.attackerAtk = Engine::Truncate<int32_t>(std::min(percent * static_cast<float>(health.limit()), most));
        hit.attackerStrikes = 0;
        hit.attackerIncreasedDamage = attributes.damageReduction();
        hit.attackerOccupation = {};
        hit.skillDamageBuff = {};
        hit.totalTime = 0;
        hit.isKnockBack = hit.canDisable = hit.canSlow = false;
        return hit;
    }
    const World& m_world;
};
VARNOK_SYSTEM_AS("PercentBallEffectSystem", HitEffectSystem<PercentBallHits>);

struct ShurikenHits : PiercingHits<ShurikenComponent, true> {
    using PiercingHits::PiercingHits;

    void Change(SkillDamageDataComponent&, const HitEffect<ShurikenComponent>& blade, Entity target) const {
        const int32_t picture = blade.Own.particalHitId;
        if (picture < 1) return;
        Engine::Jobs::Post([target, picture, scale = blade.Own.particalScale] {
            const auto pool = Varnok::EffectPoolManager::DefaultPool();
            Vector3 place;
            if (!pool || !Varnok::EntityCommonManager::QueryPosition(target, place)) return;
            pool->Borrow(picture, [=](const auto& spark) {
                constexpr float InFront = -10;
                spark->SetPosition({place.x, place.y, InFront});
                spark->SetLocalScale(Vector3(scale));
            });
        });
    }
};
VARNOK_SYSTEM_AS("ShurikenEffectSystem", HitEffectSystem<ShurikenHits>);

}  // namespace
}  // namespace VK_Battle
