/*
 * Applies changes that happen once, when a skill starts. The first group builds on AtOnceAI and
 * supplies only Do, which gets the owner and the config row; the second builds on ReactingBuffer,
 * reads its row itself and calls ActOnce from InitStart. Much of the effect lands in shared
 * records such as InGamingData and DamageDataRate, not on the owner. No class here overrides
 * RemoveBuffer, so these sums keep what was added.
 */
#include "game/Account/State/BattleFormData.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Skills/Definitions/AttributeBufferSkills.h"
#include "game/Tables/Skills/Definitions/LuckBufferSkills.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Records/DamageDataRate.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// Skills that do something in one moment, which nobody takes back.
namespace AI::SkillAI {
namespace {

using Engine::Format;
using VK_Base::InGamingData;

// --- They are gone afterwards

class ArrayingProbabilityIncreaseSkillAI final : public AtOnceAI<ArrayingProbabilityIncreaseSkill> {
    void Do(Entity, const ArrayingProbabilityIncreaseSkill& skill) override {
        // Skills add up in one shared number: rates of 0.1 and 0.2 give 0.3, whichever units bring
        // them.
        InGamingData::ArrayingProbabilityIncreaseRateBySkill += skill.addRate;
    }
};
ENGINE_REGISTER(ArrayingProbabilityIncreaseSkillAI, SkillBuffer);

using Trellisk::SoldierAIManager;
using Tree = SoldierAIManager::SoldierAIResourceType;
// Gives the owner another behaviour tree. The tree is fixed by the template argument and nothing
// is read from the row, so the row's type serves only to tell the skills apart.
template <class Kind, Tree Next>
class ChangeTreeAI : public AtOnceAI<Kind> {
    void Do(Entity owner, const Kind&) override { SoldierAIManager::ChangeAIResource(owner, Next, false); }
};
// A class with a plain name for registration. The template itself, written into a macro call,
// would be split at the comma between its arguments.
class ChangeSoldierToFormationSkillAI final
    : public ChangeTreeAI<ChangeSoldierToFormationSkill, Tree::main_soldier_ai> {};
ENGINE_REGISTER(ChangeSoldierToFormationSkillAI, SkillBuffer);
class ChangeSoldierToFreeSkillAI final : public ChangeTreeAI<ChangeSoldierToFreeSkill, Tree::soldier_ai> {};
ENGINE_REGISTER(ChangeSoldierToFreeSkillAI, SkillBuffer);
class ChangeSoldierToRandomSkillAI final : public ChangeTreeAI<ChangeSoldierToRandomSkill, Tree::random_soldier_ai> {};
ENGINE_REGISTER(ChangeSoldierToRandomSkillAI, SkillBuffer);

class HealingOnceSkillAI final : public AtOnceAI<HealingOnceSkill> {
    void Do(Entity owner, const HealingOnceSkill& skill) override {
        skill.DelaySound();
        Heal(owner, skill.healingPercentCount, owner);
    }
};
ENGINE_REGISTER(HealingOnceSkillAI, SkillBuffer);

// Changes the damage between occupations for the whole battle, not for the owner, who is not even
// named in Do. Several such skills add up.
class OccupationCounterSkillAI final : public AtOnceAI<OccupationCounterSkill> {
    void Do(Entity, const OccupationCounterSkill& skill) override {
        VK_Base::DamageDataRate::jobDamageIncreased += skill.increase;
        VK_Base::DamageDataRate::jobDamagereduce += skill.reduce;
        LOG::log(Format("增加职业克制伤害:克制时增加{0},被克制时增加:{1}", skill.increase, skill.reduce));
    }
};
ENGINE_REGISTER(OccupationCounterSkillAI, SkillBuffer);

class ScoutFovSkillAI final : public AtOnceAI<ScoutFovSkill> {
    void Do(Entity, const ScoutFovSkill& skill) override {
        VK_UI::BattleScreen::ShowLotOfMonsterComing(skill.cameraConfiguration);
        Manager::AddComponent(Varnok::PlayerSelfDatabase::entity, ScoutFovComponent());
        // The false means that the numbers are applied as they stand. UpgradeBuffSkillAI passes
        // true to the same call when it takes its numbers back.
        VK_UI::VKTools::ApplyAttributeConfig(skill.attribute, false);
    }
};
ENGINE_REGISTER(ScoutFovSkillAI, SkillBuffer);

// --- They stay

class EnhanceAttributesBySpecifyTypeSkillAI final : public ReactingBuffer {
    void InitStart(Entity) override {
        VK_UI::VKTools::ApplyAttributeConfig(Config<EnhanceAttributesBySpecifyTypeSkill>().attributes, false);
        ActOnce();
    }
};
ENGINE_REGISTER(EnhanceAttributesBySpecifyTypeSkillAI, SkillBuffer);

// What reviving soldiers costs comes back now and then.
class ResurrectionPointReturnSkillAI final : public ReactingBuffer {
    void InitStart(Entity) override {
        ActOnce();
        const auto& skill = Config<ResurrectionPointReturnSkill>();
        // Bound by reference, so the additions reach the shared record. Chance and count grow
        // separately: 10 with 1 and then 20 with 2 leave 30 with 3.
        auto& [chance, count] = InGamingData::resurrectionPointReturn;
        chance += skill.probability;
        count += skill.returnCount;
    }
};
ENGINE_REGISTER(ResurrectionPointReturnSkillAI, SkillBuffer);

// Raises the revive points once and then the strength and number of summoned soldiers for each
// rank listed. With an empty list only the revive points change.
class SummonLegionSkillAI final : public ReactingBuffer {
    void InitStart(Entity) override {
        ActOnce();
        const auto& skill = Config<SummonLegionSkill>();
        Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SoldierEvent::AddRevivePointByRate,
                                              skill.revivePointsRate);
        for (const Rank rank : skill.soldierRankList) {
            const auto id = static_cast<int32_t>(rank);
            InGamingData::ChangeSoldierSummonAttributeRateByRank(id,
                                                                 {.atkRate = skill.atkRate, .hpRate = skill.hpRate});
            InGamingData::SummonRankRateDurableAdd(id, skill.summonCountRate);
        }
    }
};
ENGINE_REGISTER(SummonLegionSkillAI, SkillBuffer);

// All monsters of some types lose their lives.
class CleanMonsterSkillAI final : public ReactingBuffer {
    // Does not remove the monsters itself. Each one that matches gets a health reduction as large
    // as its health limit, with the owner as attacker, and whatever handles that buffer does the
    // rest.
    void InitStart(Entity owner) override {
        static const Engine::Query Monsters =
            Engine::All<Varnok::MonsterTag, VK_Battle::AttributeDataComponent, Varnok::HealthComponent>()
                .None<Varnok::RemoveTag, VK_Battle::InvisibleTag, Varnok::FriendMonsterTag>();
        ActOnce();
        const auto& skill = Config<CleanMonsterSkill>();
        // The parameters of the callback must fit the components that the query demands, here the
        // attributes and the health.
        Varnok::EntityWorldManager::World().Each(
            Monsters, [&](Entity monster, const VK_Battle::AttributeDataComponent& numbers,
                          const Varnok::HealthComponent& health) {
                const MonsterConfig* row = MonsterConfig::Get(numbers.id);
                // Monsters without a config row are spared, and so are those whose type is not
                // listed. An empty CleanTypes spares all of them.
                if (!row || std::ranges::find(skill.CleanTypes, row->monsterType) == skill.CleanTypes.end()) return;
                // The limit is used instead of the current health, so a monster with 40 of 100
                // left gets a reduction of 100.
                Manager::AddBufferElement(
                    monster, VK_Battle::HPReductionBuffer{
                                 .attacker = owner, .skill = skill.id, .value = health.limit(), .ignore = true});
            });
    }
};
ENGINE_REGISTER(CleanMonsterSkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI
