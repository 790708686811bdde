/*
 * Changes numbers that a whole side shares, on behalf of one unit. Two classes add to the extra
 * attributes of the player's side and one to the healing rates kept per occupation; these three
 * subtract the same amounts in RemoveBuffer, so the skills of several units can overlap and end in
 * any order. The last two hand a bonus to the hero that HeroOf finds for the unit's side, and do
 * not take it back themselves.
 */
#include <set>
#include <variant>

#include "game/Battle/InGamingData.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Rules/Bonuses/Bonus.h"
#include "game/Tables/Skills/Definitions/AttributeBufferSkills.h"
#include "game/Tables/Skills/Definitions/LuckBufferSkills.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// Skills of one unit that are for its whole side.
namespace AI::SkillAI {
namespace {

using Varnok::PlayerSelfDatabase, VK_Base::InGamingData;

// --- The numbers of all skills of the player's side

class AffectFriendBufferSkillAI final : public SkillBuffer {
    // Remembers that the numbers were really added. The side is tested only at the start, so
    // removal does not depend on which side the unit is on by then.
    bool mbAdd = false;

    void InitStart(Entity) override {
        if (!OwnerIsFriendOrFriendMonster()) return;
        mbAdd = true;
        Add(1);
    }
    void RemoveBuffer(Entity) override {
        if (std::exchange(mbAdd, false)) Add(-1);
    }
    // Called with 1 to give and -1 to take back. A field added here is covered in both directions:
    // an mPenetration of 2 goes up by 2 and later down by 2.
    void Add(int32_t times) const {
        const auto& skill = Config<AffectFriendBufferSkill>();
        SkillExtAttribute& side = SkillExtAttributeData::msFriendExtAttribute;
        const auto rate = static_cast<float>(times);
        side.mDistanceRate += skill.mDistance * rate;
        side.mBulletSpeedRate += skill.mBulletSpeed * rate;
        side.mBulletAmount += skill.mBulletAmount * times;
        side.mDuringTimeRate += skill.mDuringTimeRate * rate;
        side.mCDRate += skill.mCDRate * rate;
        side.mKnockBackForceRate += skill.mKnockBackForceRate * rate;
        side.mPenetration += skill.mPenetration * times;
    }
};

ENGINE_REGISTER(AffectFriendBufferSkillAI, SkillBuffer);

// More of what they have most of.
class AddFriendMaxAttributeBufferAI final : public SkillBuffer {
    using Side = SkillExtAttribute;
    using Number = std::variant<float Side::*, int32_t Side::*>;

    // Picks the largest of the side's numbers at this moment and raises it. Rates and whole counts
    // are compared as plain floats, so a bullet amount of 2 beats a distance rate of 0.5.
    void InitStart(Entity) override {
        static constexpr Number Numbers[] = {
            &Side::mDistanceRate, &Side::mBulletSpeedRate,    &Side::mBulletAmount, &Side::mDuringTimeRate,
            &Side::mCDRate,       &Side::mKnockBackForceRate, &Side::mPenetration};
        // Starting at 0 leaves out fields that are zero or negative. If none is above 0, m_most
        // stays empty and Add does nothing. Of equal values the one listed first wins.
        float most = 0;
        for (const Number& number : Numbers)
            std::visit(
                [&](auto field) {
                    const auto value = static_cast<float>(SkillExtAttributeData::msFriendExtAttribute.*field);
                    if (value <= most) return;
                    most = value;
                    m_most = number;
                },
                number);
        Add(1);
    }
    // Uses the field chosen at the start, even if another one is the largest by now, and forgets
    // it only after subtracting.
    void RemoveBuffer(Entity) override {
        Add(-1);
        m_most.reset();
    }
    void Add(int32_t times) const {
        if (!m_most) return;
        std::visit(
            [&]<class T>(T Side::*field) {
                const float value = Config<AddFriendMaxAttributeBufferConfig>().addValue;
                // The value is converted to the type of the field first, so 1.5 adds 1 to a whole
                // count and 1.5 to a rate. Taking back converts in the same way and removes
                // exactly as much.
                SkillExtAttributeData::msFriendExtAttribute.*field += static_cast<T>(value) * static_cast<T>(times);
            },
            *m_most);
    }
    std::optional<Number> m_most;
};
ENGINE_REGISTER(AddFriendMaxAttributeBufferAI, SkillBuffer);

// Those of some occupations heal themselves whenever they use a skill.
class UseSkillToRestoreSkillAI final : public SkillBuffer {
    void InitStart(Entity) override { Add(Config<UseSkillToRestoreSkill>().restoreRate); }
    void RemoveBuffer(Entity) override { Add(-Config<UseSkillToRestoreSkill>().restoreRate); }
    void Add(int32_t percent) const {
        auto& rates = InGamingData::soldierUseSkillRestoreHpDict;
        // Several skills share one entry per occupation, which disappears once nothing is left: 5
        // and 3 make 8, without the 5 there remain 3, and without the 3 the entry goes.
        for (const auto occupation : Config<UseSkillToRestoreSkill>().occupationsList)
            if ((rates[occupation] += percent) < 1) rates.Remove(occupation);
    }
};
ENGINE_REGISTER(UseSkillToRestoreSkillAI, SkillBuffer);

// --- How well all of them fight

// The hero of the unit's side; null where monsters have none.
Entity HeroOf(Entity unit) {
    // Whatever does not carry the monster tag counts as the player's side. For monsters the first
    // arena opponent found is taken.
    if (!Manager::HasTag<Varnok::MonsterTag>(unit)) return PlayerSelfDatabase::entity;
    static const Engine::Query Heroes = Engine::All<VK_UI::ArenaEnemyPlayerTag>().None<Varnok::RemoveTag>();
    const auto heroes = Varnok::EntityWorldManager::World().Entities(Heroes);
    return heroes.empty() ? Entity() : heroes.front();
}

// Those of one kind of soldiers, when this unit comes.
class AttributeEnhancementIDWhenSummonSkillBufferAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        const auto& skill = Config<AttributeEnhancementIDWhenSummonSkill>();
        ActOnce();
        auto bonus = VK_Battle::StrengthOf<VK_Battle::AttributeLimitEnhancementBuffer>(skill);
        bonus.enhancementTarget = KillEnhancementType::Soldier;
        bonus.enhancementTargetSoldierId = skill.soldierId;
        // The row gives the speed in percent, the bonus wants a fraction: 15 becomes 0.15.
        bonus.extraSpeed *= 0.01f;
        Manager::AddBufferElement(HeroOf(owner), bonus);
    }
};
ENGINE_REGISTER(AttributeEnhancementIDWhenSummonSkillBufferAI, SkillBuffer);

// All of them, when this unit comes.
class AttributesEnhancementWhenSummonSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        const auto& skill = Config<AttributesEnhancementWhenSummonSkill>();
        const Entity hero = HeroOf(owner);
        // Checked before ActOnce and the sound, so a unit whose side has no hero leaves no trace
        // of the skill.
        if (!Manager::ExistEntity(hero)) return;
        ActOnce();
        skill.DelaySound();
        auto bonus = VK_Battle::StrengthOf<VK_Battle::AttributesEnhancementBuffer>(skill);
        // Names the unit and the skill that the bonus comes from, since the element itself sits on
        // the hero.
        bonus.entity = owner;
        bonus.id = skill.id;
        bonus.maxTime = skill.maxTime;
        bonus.extraSpeed *= 0.01f;
        bonus.itemPickDis = skill.itemPickDis;
        bonus.expRate = skill.expRate;
        bonus.godBless = skill.godBless;
        bonus.godBlessHero = skill.godBlessHero;
        bonus.godBlessSoilder = skill.godBlessSoilder;
        bonus.ballisticSize = skill.ballisticSize;
        bonus.refreshTime = skill.refreshTime;
        bonus.refreshLevelStep = skill.refreshLevelStep;
        bonus.growthStep = skill.growthStep;
        Manager::AddBufferElement(hero, bonus);
    }
};
ENGINE_REGISTER(AttributesEnhancementWhenSummonSkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI
