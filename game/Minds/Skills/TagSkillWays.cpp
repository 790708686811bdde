/*
 * Ties kinds of skill to functions that carry them out: marks and components that other rules
 * read, bonuses for kills, a shorter wait for the hero's jump, and extra soldiers. The bindings
 * are constants at namespace scope, set up during static initialisation, and nothing here calls
 * the functions they hold. What a skill leaves behind goes into tags and components on an entity,
 * except for one pointer given to the battle form and the soldiers, which go through the recruit
 * and summon managers.
 */
#include "game/Account/State/BattleUIformState.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Battle/SummonManager.h"
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Minds/Skills/SkillWays.h"
#include "game/Rules/Look/Colours.h"
#include "game/Rules/Managers/Recruits.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/ActiveSkills.h"
#include "game/Tables/Skills/Definitions/TagSkills.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Records/KillGrowth.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace AI {
namespace {

using namespace Varnok;
using Engine::Entity;
using VK_Base::InGamingData, VK_Base::SummonManager;
using Manager = EntityCommonManager;

// --- Marks that other rules read

// Those without values.
template <class Kind, class... Tags>
struct TagWay {
    TagWay() {
        // The skill's type is the key, and the pair holds what to do and how to undo it. Both
        // folds run over the same tag list, so a tag added to a binding below is also taken off
        // again without further code. Tags{} needs a type that can be made without arguments.
        SkillWays::Add(typeid(Kind), {[](const SkillConfig&, const SkillUnit& unit) { (unit.Add(Tags{}), ...); },
                                      [](const SkillConfig&, const SkillUnit& unit) { (unit.Remove<Tags>(), ...); }});
    }
};
const TagWay<IgnoreKnockBack, IgnoreKnockbackTag> s_ignorePush;
const TagWay<IgnoreKnockBackAndDirection, IgnoreKnockbackTag, IgnoreDirectionTag, IgnoreDirectionTargetTag>
    s_ignoreBoth;
const TagWay<NegativeStatesResistanceSkill, VK_Battle::NegativeStatesResistanceTag> s_resist;

const SkillComponent<DisabaleResistanceSkill> s_stun([](const DisabaleResistanceSkill& skill) {
    // The table gives hundredths and the component takes a fraction: a value of 30 becomes 0.3.
    return DizzinessDefComponent{static_cast<float>(skill.value) * 0.01f};
});
const SkillComponent<KnockbackResistanceSkill> s_push([](const KnockbackResistanceSkill& skill) {
    return KnockbackDefComponent{static_cast<float>(skill.value) * 0.01f};
});

// --- Growth by kills

const SkillWay<KillAddLayerSkill> s_layers([](const KillAddLayerSkill& skill, const SkillUnit& unit) {
    // Who has it already keeps his layers, and gets their bonuses anew.
    if (Manager::HasTag<VK_Battle::EnhancementByKillComponent>(unit.Entity))
        return unit.Add(VK_Battle::EnhancementByKillReduceTag{});
    // Reached only without the component, so for a unit that has it the numbers of the first skill
    // stay, even if a second one has other limits.
    unit.Add(VK_Battle::EnhancementByKillComponent{.maxLayers = skill.maxLayers,
                                                   .layersAffterKill = skill.layersAffterKill,
                                                   .atkFixValue = skill.atkFixValue,
                                                   .strikesFixValue = skill.strikesFixValue,
                                                   .increasedDamageFixValue = skill.increasedDamageFixValue,
                                                   .strikesDamageFixValue = skill.strikesDamageFixValue,
                                                   .damageReductionFixValue = skill.damageReductionFixValue,
                                                   .strikesCounteractFixValue = skill.strikesCounteractFixValue,
                                                   .limitFixValue = skill.limitFixValue,
                                                   .reduceAfterDeath = skill.reduceAfterDeath});
});

const SkillWay<EnhancementAfterKillSkill> s_afterKill([](const EnhancementAfterKillSkill& skill,
                                                         const SkillUnit& unit) {
    // This keeps the address and not a copy, so the skill has to outlive whoever reads it. Another
    // skill of this kind replaces it, whichever unit that one belongs to.
    VK_UI::BattleUIformState::mEnhancementAfterKillSkill = &skill;
    // The whole bonus is put together before it goes into the component beside killer and
    // killerSkillId. Its entity is the unit with the skill, while the target fields come from the
    // skill.
    VK_Battle::AttributeLimitEnhancementBuffer bonus;
    bonus.entity = unit.Entity;
    bonus.enhancementTarget = skill.enhancementTarget;
    bonus.enhancementTargetSoldierId = skill.enhancementTargetSoldierId;
    bonus.enhancementTargetOccupation = skill.enhancementTargetOccupation;
    bonus.enhancementTargetRank = skill.enhancementTargetRank;
    bonus.atk = skill.atk;
    bonus.strikes = skill.strikes;
    bonus.increasedDamage = skill.increasedDamage;
    bonus.strikesDamage = skill.strikesDamage;
    bonus.damageReduction = skill.damageReduction;
    bonus.strikesCounteract = skill.strikesCounteract;
    bonus.extraSpeed = skill.extraSpeed;
    bonus.maxHp = skill.maxHp;
    bonus.healFix = skill.healFix;
    unit.Add(EnhancementAfterKillSkillTag{});
    unit.Add(VK_Battle::AttributesEnhancementLimitSkillComponent{skill.killer, skill.killerSkillId, bonus});
});

// --- The hero jumps

const SkillWay<ShadowDanceSkill> s_dance([](const ShadowDanceSkill& skill, const SkillUnit&) {
    constexpr int32_t Flash = 401;
    const Entity hero = PlayerSelfDatabase::entity;
    VK_Battle::FlashComponent flash;
    // A hero who can jump already waits less: with a cd of 10 and a reduction of 2 he gets 8. One
    // who can't gets the jump from its row, with the full cd of the row. Without a row he stays as
    // he was.
    if (Manager::QueryComponent(hero, flash))
        flash.cd -= skill.flashCDReduce;
    else if (const auto* row = DataConfig::GetConfig<FlashSkill>(Flash))
        flash = {row->id, row->skillType, row->cd, row->distance};
    else
        return;
    // Both branches changed a local copy, so nothing reaches the hero until it is written back
    // here.
    Manager::AddComponentImmediate(hero, flash);
});

// --- More soldiers

void Tint(Entity unit, const Engine::Colour& color) {
    if (!Manager::HasTag<AFPropertyColorComponent>(unit)) return;
    Manager::SetColor(unit, color);
    // The lock takes the same red, green and blue but a fixed 1 as its last value, whatever alpha
    // the colour has.
    Manager::AddComponentImmediate(unit, LockColorComponent{{color.r, color.g, color.b, 1}});
}

const SkillWay<SummonExtraSoldierSkill> s_soldiers([](const SummonExtraSoldierSkill& skill, const SkillUnit& unit) {
    for (const auto& [id, count] : skill.extraSoldier) {
        if (!SoldierConfig::Get(id)) continue;
        // Outside a duel the soldiers are just requested, and the rest of the loop, which creates
        // them on the spot, is for duels.
        if (!InGamingData::InDuel()) {
            Recruits::Request(id, count);
            continue;
        }
        Recruits::Book(id, count);
        Engine::Vector3 place;
        // The soldiers appear where the unit stands, so without a position none are created. The
        // loop then goes on with the next id.
        if (!Manager::QueryPosition(unit.Entity, place)) continue;
        const bool isMonster = Manager::HasTag<MonsterTag>(unit.Entity);
        const auto soldiers = SummonManager::CreateSoldier({id, count, isMonster, place}, "soldier_ai", false, true);
        // Arrivals and group sizes are counted for the player's side alone, so a monster's
        // soldiers must not get in here.
        if (!isMonster) {
            VK_Base::Data::StatisticalData::AddArriveTimeStatistics(id);
            SoldierManager::GetGroup(id).CountIncrease(count);
        }
        if (!soldiers) continue;
        // The map's settings may be absent, so they are checked before the colour is read. The
        // soldiers then simply keep their own.
        if (isMonster && unit.Commands && InGamingData::mapConfig)
            for (const Entity enemy : *soldiers) Tint(enemy, InGamingData::mapConfig->arenaEnemyColor);
        Skill::SkillParts::AddExtraDelaySoldiers(*soldiers, isMonster);
    }
});

}  // namespace
}  // namespace AI
