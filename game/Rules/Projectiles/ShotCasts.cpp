#include "game/Rules/Projectiles/ShotCasts.h"

#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// Units without a mind shoot at who is nearest.
namespace VK_Battle {
namespace {

using Engine::Vector2, Engine::Vector3;

struct ShotgunCast : AimedCast<ShotgunClone1Skill> {
    static void Strike(const Caster<ShotgunClone1Skill>& by) {
        const ShotgunClone1Skill& skill = by.Skill;
        const auto enemy = Enemy(by);
        if (!enemy) return;
        const auto pellet = ShotOf<ShotgunClone1Component>(by.At, skill);
        for (const Vector3& way :
             Fan(Along(enemy->Place - by.At), skill.amountOneSide, static_cast<float>(skill.angle)))
            Shoot(by, skill, way, pellet);
    }
};
VARNOK_SYSTEM_AS("ShotgunClone1System", CasterSystem<ShotgunCast>);

// A spear each time, while the owner does something else.
struct GungnirCast : CastRule<GungnirAutoSkill> {
    static constexpr bool IsAttack = false;

    // Zero when there is nobody to throw it at.
    static Vector3 Way(const Caster<GungnirAutoSkill>& by) {
        if (by.Skill.isCtrledByJoyStick && by.Against == Camp::Enemy) return Varnok::PlayerSelfDatabase::joystickLast;
        const auto enemy = AimedCast<GungnirAutoSkill>::Enemy(by);
        return enemy ? enemy->Place - by.At : Vector3(0);
    }
    static bool MayBegin(const Caster<GungnirAutoSkill>& by) { return !IsZero(Vector2(Way(by))); }
    static void Strike(const Caster<GungnirAutoSkill>& by) {
        const GungnirAutoSkill& skill = by.Skill;
        const Vector3 way = Way(by);
        if (IsZero(Vector2(way))) return;
        by.Send(by.At, Straight(way, skill.speed, skill.banRotate), GungnirComponent{.penetration = skill.penetration});
    }
};
VARNOK_SYSTEM_AS("AutoGungnirSystem", CasterSystem<GungnirCast>);

}  // namespace
}  // namespace VK_Battle
