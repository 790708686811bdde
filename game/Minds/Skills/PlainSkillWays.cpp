/*
 * Registers skills that do their whole work at the moment a unit gets them and give only an adding
 * function. Some hand another skill to a hero, one queues a healing, others write battle-wide
 * values into InGamingData, and one only logs. Several ignore the unit and act on the player's
 * hero or on the shared values.
 */
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/SkillWays.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/Tables/Skills/Definitions/PlainSkills.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace AI {
namespace {

using Varnok::PlayerSelfDatabase;
using VK_Base::InGamingData;

// The hero of the side on which the unit fights; none when the other side has no hero.
Engine::Entity HeroOf(Engine::Entity unit) {
    // Outside a duel even an opponent's unit is given the player's hero. In a duel an opponent's
    // unit gets the first entity with the arena tag, or a null one, which callers must check.
    const bool hasTwoHeroes = InGamingData::InDuel();
    if (!hasTwoHeroes || !Varnok::EntityCommonManager::HasTag<Varnok::OpponentTag>(unit))
        return PlayerSelfDatabase::entity;
    const auto heroes = Varnok::EntityWorldManager::World().Entities(Engine::All<VK_UI::ArenaEnemyPlayerTag>());
    return heroes.empty() ? Engine::Entity() : heroes.front();
}

// The hero gets the skill, not the unit that brought it. If the caller has commands, the change is
// queued there.
const SkillWay<AddSkillToHero> s_toHero([](const AddSkillToHero& skill, const SkillUnit& unit) {
    const SkillConfig* given = SkillConfig::Get(skill.skillId);
    const Engine::Entity hero = HeroOf(unit.Entity);
    if (!given || hero.IsNull()) return;
    if (unit.Commands)
        given->executeSkill(*unit.Commands, hero, -1);
    else
        given->executeSkill(hero, -1);
});

// The row's own values aren't used; the blades come from a fixed row and go to the player's hero,
// whoever the unit is.
const SkillWay<BladeArea> s_bladeArea([](const BladeArea&, const SkillUnit&) {
    constexpr int32_t Blades = 230052;
    if (const auto* blades = DataConfig::GetConfig<BladeArraySkill>(Blades))
        AIManager::AddSkill(PlayerSelfDatabase::entity, *blades);
});

const SkillWay<HealingOnceSkill> s_healing([](const HealingOnceSkill& skill, const SkillUnit& unit) {
    Varnok::HealthComponent health;
    if (!Varnok::EntityCommonManager::QueryComponent(unit.Entity, health)) return;
    // With 15 percent and a limit of 130 this is 19.5, queued as 19.
    const float value = skill.healingPercentCount * static_cast<float>(health.limit()) * 0.01f;
    Varnok::EntityCommonManager::AddBufferElement(
        unit.Entity, VK_Battle::HPRestoredBuffer{Engine::Truncate<int32_t>(value), false, unit.Entity});
});

const SkillWay<LeadLuckSkill> s_leadLuck([](const LeadLuckSkill& skill, const SkillUnit&) {
    // Set, not added: a later skill replaces the value of an earlier one.
    InGamingData::LuckRefreshAddTime = skill.luckAddNum;
});

const SkillWay<MiracleMagicSkill> s_miracle([](const MiracleMagicSkill& skill, const SkillUnit&) {
    InGamingData::miracleMagicBaseRate = skill.miracleMagicBaseRate;
    InGamingData::miracleMagicUperRate = skill.miracleMagicUperRate;
    // A rate that is already above zero is kept; only an unset one starts at the base.
    if (InGamingData::miracleMagicRate <= 0) InGamingData::miracleMagicRate = skill.miracleMagicBaseRate;
});

const SkillWay<StarFallClone2Skill> s_retired([](const StarFallClone2Skill&, const SkillUnit& unit) {
    LOG::logError("不再使用 StarFallClone2Skill  id : " + std::to_string(unit.Id));
});

}  // namespace
}  // namespace AI
