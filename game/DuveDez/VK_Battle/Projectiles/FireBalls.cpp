/*
 * Gives the hits of fire balls two rules on top of piercing: a ball can be bound to one target,
 * and it has a rate of its own against the player's entity.
 */
#include "game/DuveDez/VK_Battle/Projectiles/FireBalls.h"

#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/Varnok/World/SystemGroups.h"
#include "game/DuveDez/VK_Battle/Hits/HitEffects.h"

namespace VK_Battle {
namespace {

struct FireBallHits : PiercingHits<FireBallComponent> {
    using PiercingHits::PiercingHits;

    bool MayHit(const HitEffect<FireBallComponent>& ball, Entity target) const {
        // A bound ball without a target may hit anybody; just a target that is set excludes the
        // others.
        return !ball.Own.isOnlyAttackTarget || ball.Own.target.IsNull() || ball.Own.target == target;
    }
    void Change(SkillDamageDataComponent& hit, const HitEffect<FireBallComponent>& ball, Entity target) const {
        if (target == Player) hit.attackerSkillDamageRate = ball.Own.damageRateForPlayer;
    }

    const Entity Player = Varnok::PlayerSelfDatabase::entity;
};
VARNOK_SYSTEM_AS("FireBallEffectSystem", HitEffectSystem<FireBallHits>);

}  // namespace
}  // namespace VK_Battle
