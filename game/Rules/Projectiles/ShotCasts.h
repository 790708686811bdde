#pragma once

#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"

// What the skills share that shoot for units without a mind.
namespace VK_Battle {

// The shot that a row describes, as it starts.
template <class Shot>
Shot ShotOf(Engine::Vector3 from, const ShotSkill& skill) {
    return Flight<Shot>(from, skill.penetration, static_cast<float>(skill.distance));
}

// Sends it. Without a direction there is none: it would stand there for good.
template <class Shot>
Entity Shoot(const Sender& by, const ShotSkill& skill, Engine::Vector3 way, const Shot& shot) {
    if (IsZero(Engine::Vector2(way))) return {};
    return by.Send(shot.lastPos, Straight(way, skill.speed, skill.banRotate), shot);
}

template <class Kind>
struct VolleyCast : CastRule<Kind> {
    static int32_t Amount(const Caster<Kind>& by) { return by.Skill.amount; }
    static float Interval(const Kind& skill) { return skill.fireInterval; }
};

// Only while there is an enemy in reach. Those shots are lost for which there is none any more.
template <class Kind>
struct AimedCast : VolleyCast<Kind> {
    static std::optional<Spot> Enemy(const Caster<Kind>& by) {
        return Aim::Nearest(Aim::EnemiesOf(by.Owner), by.At, static_cast<float>(by.Skill.distance));
    }
    static bool MayBegin(const Caster<Kind>& by) { return Enemy(by).has_value(); }
};

}  // namespace VK_Battle
