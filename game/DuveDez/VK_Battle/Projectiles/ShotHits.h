#pragma once

#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/VK_Battle/Hits/HitEffects.h"

namespace VK_Battle {

// A shot hits the player's own hero at a rate of its own, if it has one, and others too, if it has a damageRate.
template <class E, bool InPlane = false>
struct ShotHits : PiercingHits<E, InPlane> {
    using PiercingHits<E, InPlane>::PiercingHits;

    void Change(SkillDamageDataComponent& hit, const HitEffect<E>& shot, Entity target) const {
        if constexpr (requires { shot.Own.damageRate; }) hit.attackerSkillDamageRate = shot.Own.damageRate;
        if constexpr (requires { shot.Own.damageRateForPlayer; })
            if (target == Player) hit.attackerSkillDamageRate = shot.Own.damageRateForPlayer;
    }

    const Entity Player = Varnok::PlayerSelfDatabase::entity;
};

}  // namespace VK_Battle
