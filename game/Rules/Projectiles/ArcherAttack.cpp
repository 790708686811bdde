#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/Projectiles/ShotCasts.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Rules/Support/Friends.h"
#include "game/Rules/Support/SkillButtons.h"
#include "game/Tables/Skills/Definitions/ActiveSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// All assassins of the player shoot for his hero, at the point that he has touched.
namespace VK_Battle {
namespace {

using Engine::Vector3;

struct ArcherAttackCast : VolleyCast<ArcherAttackSkill> {
    static constexpr bool NeedsAsking = true, IsAttack = false;

    static void Prepare(const Caster<ArcherAttackSkill>& by) { by.Cast.SinceStrike = 0; }  // they take aim first
    static void Strike(const Caster<ArcherAttackSkill>& by) {
        by.Cast.IsAsked = false;  // another touch meanwhile only moves the point
        const auto archers = Friends<HPZeroTag, Varnok::GhostTag>(
            [](const AttributeDataComponent& unit) { return unit.occupation == VK_Base::Occupation::Assassin; });
        for (const Entity archer : archers) ShootFrom(archer, by, by.Skill);
        if (!archers.empty()) return;
        NobodyCan();
        AI::TriggerBus::PostTrigger(AI::SkillButtons::Ready, by.Skill.id);
    }

private:
    // The hit is the hero's, as strong as the archer.
    static void ShootFrom(Entity archer, Sender arrows, const ArcherAttackSkill& skill) {
        constexpr int32_t Picture = 203, Stays = 2000;
        const Vector3 from = Aim::At(archer).value_or(arrows.At);
        arrows.PushFrom = Varnok::PlayerSelfDatabase::touchPos;
        arrows.Attributes = Varnok::EntityWorldManager::World().Get<AttributeDataComponent>(archer);
        arrows.Scale = arrows.Attributes.ballistiSckillsScale;
        const Entity arrow =
            Shoot(arrows, skill, Along(arrows.PushFrom - from), ShotOf<ArcherAttackComponent>(from, skill));
        Sender::Trail(Picture, arrow, {from.x, from.y, 0}, skill.trailOffset, Stays);
    }
};
VARNOK_SYSTEM_AS("ArcherAttackSystem", CasterSystem<ArcherAttackCast>);
VARNOK_SYSTEM_AS("ArcherAttackEffectSystem", HitEffectSystem<PiercingHits<ArcherAttackComponent>>);

}  // namespace
}  // namespace VK_Battle
