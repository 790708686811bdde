/*
 * Registers, for a number of skill types, what happens when a unit gets or loses such a skill. The
 * work is done by the constructors of static objects, which hand pairs of functions to SkillWays
 * under the typeid of the skill. Most pairs come down to AddCast and RemoveCast; the special ones
 * try a runtime first, clear away effects or touch only a button.
 */
#include "game/Minds/Skills/SkillWays.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Bonuses/Growth.h"
#include "game/Rules/Support/Auras.h"
#include "game/Rules/Support/SkillButtons.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/Tables/Skills/Definitions/TagSkills.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/World/Simulation/RemovalTags.h"

// Skills that systems use for whoever has them.
namespace AI {
namespace {

using namespace VK_Battle;

// A type listed here has no object of its own further down, so no type is registered twice in
// these lines.
const SkillCasts<AsuraRoadClone1Skill, GungnirAutoSkill, AutoHurricaneSkill, VortexSkill, ShotgunClone1Skill,
                 SpitfireClone1Skill, MainShotSkill, DeathSwampSkill, ExtinctionSkill, ExtraRainSkill, ExtraSwampSkill,
                 StarFallClone1Skill, WolfDashSkill, EnchantRoarSkill, BerserkerWrathSkill, MonsterBuffSkill,
                 CircleDanceWhenAttackSkill, RandomDebuffSkill, InfiniteGrowthSkill, SelfBoomSkill, ChangeHunDunSkill,
                 ChangeQiongQiSkill, ChangeTaoTieSkill, ChangeTaoWuSkill>
    s_casts;

const SkillComponent<GrowthHealthSkill> s_health([](const GrowthHealthSkill& skill) {
    return GrowthHealthSkillComponent{.growRate = skill.growRate, .interval = skill.interval};
});

// The cast to Kind is unchecked, so this function must be registered under the typeid of the same
// Kind.
template <class Kind>
void GiveCast(const SkillConfig& skill, const SkillUnit& unit) {
    AddCast(static_cast<const Kind&>(skill), unit);
}

// Those with a mind use these themselves.
template <class... Kinds>
struct MindOrCast {
    // The fold makes one entry for each kind. The cast is added only when GiveRuntime returns
    // false, so a unit never gets both from here.
    MindOrCast() {
        (SkillWays::Add(typeid(Kinds), {[](const SkillConfig& skill, const SkillUnit& unit) {
                                            if (!SkillWays::GiveRuntime(skill, unit)) GiveCast<Kinds>(skill, unit);
                                        },
                                        RemoveCast<Kinds>}),
         ...);
    }
};
const MindOrCast<KrakenHandSkill, MagicalCircleSkill, WitchcraftSkill> s_mindOrCast;

// What a skill has put around its owner goes with it: circles at once, the others when the caller's changes come.
enum class Ends { AtOnce, WithTheSkill };
// Effect needs a fatherEntity field, because that is how Take tells this unit's effects from those
// of others.
template <class Kind, class Effect, Ends When>
struct CastWithEffects {
    CastWithEffects() { SkillWays::Add(typeid(Kind), {GiveCast<Kind>, Take}); }

    // The cast goes first, then the effects that it has left in the world.
    static void Take(const SkillConfig& skill, const SkillUnit& unit) {
        RemoveCast<Kind>(skill, unit);
        const auto& world = Varnok::EntityWorldManager::World();
        // Goes through the effects of this type in the whole world and marks those of this unit
        // with RemoveTag. The SkillUnit serves only to reach Add: -1 fills the place of the skill
        // id, and null commands make the change immediate.
        for (const Engine::Entity effect : world.Entities(Engine::All<Effect>()))
            if (world.Get<Effect>(effect).fatherEntity == unit.Entity)
                SkillUnit{effect, -1, When == Ends::AtOnce ? nullptr : unit.Commands}.Add(Varnok::RemoveTag{});
    }
};
const CastWithEffects<AttackCircleSkill, VK_Base::AttackCircleComponent, Ends::AtOnce> s_attackCircle;
const CastWithEffects<HealingCircleSkill, HealingCircleComponent, Ends::AtOnce> s_healingCircle;
// Blades and shields pass on the caller's commands, so their RemoveTag comes together with the
// other changes queued there.
const CastWithEffects<BladeArrayClone1Skill, BladeArrayClone1Component, Ends::WithTheSkill> s_blades;
const CastWithEffects<SpiralShieldClone1Skill, SpiralShieldClone1Component, Ends::WithTheSkill> s_shields1;
const CastWithEffects<SpiralShieldClone2Skill, SpiralShieldClone2Component, Ends::WithTheSkill> s_shields2;

// It waits on its owner until there is a golden car to make better, even when the skill has gone.
const SkillWay<GoldenCarLevelUpSkill> s_betterCar([](const GoldenCarLevelUpSkill& skill,
                                                     const SkillUnit& unit) { AddCast(skill, unit); },
                                                  [](const SkillConfig& skill, const SkillUnit&) {
                                                      // There is no RemoveCast here, unlike in the ways
                                                      // above: the waiting cast must outlive the skill.
                                                      SkillButtons::Remove(skill);
                                                  });

}  // namespace
}  // namespace AI
