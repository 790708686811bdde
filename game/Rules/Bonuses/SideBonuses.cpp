/*
 * Brings bonuses to the units of a side, those on the field and those who join later. One system
 * takes requests for some units, strengthens those who match and keeps a record on the hero;
 * requests for everybody it turns into bonuses for the other system. That one gives each bonus to
 * the hero and his units and adds it to a running total. A unit still tagged as new is passed over
 * by both, until it receives the records and the total in one go and loses the tag. So each bonus
 * reaches a unit once, whichever way it comes.
 */
#include "game/Rules/Bonuses/SideBonuses.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/BattleItems.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Bonuses/Bonus.h"
#include "game/Rules/Support/UnitSkills.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/SpeedComponents.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using Engine::All, Engine::Entity, Engine::Query, Engine::World;
using namespace Varnok;
using VK_Base::BattleItemData, VK_Base::InGamingData;
using VK_UI::ArenaEnemyPlayerTag;

// A new unit comes stronger than its limit says; others only fill up. Nobody dies of a bonus that ends.
template <class T>
void Strengthen(World& world, Entity unit, const T& bonus, float ballisticSize, bool isNew) {
    auto& numbers = world.Get<AttributeDataComponent>(unit);
    AddBonus(numbers, bonus);
    numbers.ballistiSckillsScale += ballisticSize;

    auto& health = world.Get<HealthComponent>(unit);
    // The limit must be changed before it is read below, because the gain in life is a part of the
    // new limit.
    health.FixMaxHp(bonus.maxHp);
    health.heal += bonus.healFix;
    const auto limit = health.limit();
    const auto life = health.current + Engine::Truncate<int32_t>(bonus.maxHp * static_cast<float>(limit) * 0.01f);
    // With a new limit of 120, maxHp 20 and life 100, the sum is 124: a new unit keeps it, others
    // stop at 120. With maxHp -20, a limit of 80 and life 10, the sum is -6 and 1 is left. Who has
    // no life isn't brought back.
    if (health.current > 0) health.current = std::max(isNew ? life : std::min(life, limit), 1);

    if (bonus.extraSpeed > 0)
        world.Buffer<SpeedAdjustBufElement>(unit).Add(
            {SpeedAdjustMode::AccelRate, SpeedAdjustValid::Permanent, bonus.extraSpeed, 0});
}

// Those who fight for a hero.
struct Side {
    // OnField and New differ by AttributesEnhancementTag, so no unit is in both.
    Query Commanders, OnField, New;
    bool IsPlayers;
    // The tag marks a hero of the enemies, so the two values must differ: tagged for their side,
    // untagged for the player's.
    bool Has(const World& world, Entity hero) const { return world.Has<ArenaEnemyPlayerTag>(hero) != IsPlayers; }
};
// Both components are required here because Strengthen gets them without a check.
template <class... Tags>
Query Units() {
    return All<AttributeDataComponent, HealthComponent, Tags...>().template None<RemoveTag, GhostTag>();
}
template <class... Tags>
Side SideOf(Query commanders, bool isPlayers) {
    // The player's hero is kept out of OnField, as he gets each bonus as commander and would
    // otherwise have it twice.
    return {commanders.All<AttributesEnhancementBuffer, AttributesEnhancementSkillComponent>(),
            Units<Tags...>().template None<AttributesEnhancementTag, PlayerTag>(),
            Units<Tags..., AttributesEnhancementTag>().template None<SkillDamageDataComponent>(), isPlayers};
}

class AttributesEnhancementSystem final : public Engine::System {
    const Side m_friends = SideOf<FriendTag>(Units<PlayerTag>(), true);
    const Side m_enemies = SideOf<SoldierMonsterTag>(Units<ArenaEnemyPlayerTag>(), false);
    // A hero with HPZeroTag passes no records on to newcomers.
    const Query m_records = All<AttributesEnhancementLimitBuffer>().None<HPZeroTag>();

    void Update(World& world) override {
        Serve(world, m_friends);
        // Before the battle has started, bonuses of the enemies wait in their buffers.
        if (InGamingData::msBattleState == EBattleState::eStarted) Serve(world, m_enemies);
    }

    void Serve(World& world, const Side& side) const {
        // Lists first: skills that come with a bonus change the world.
        Entity commander = side.IsPlayers ? PlayerSelfDatabase::entity : Entity();
        for (const Entity hero : world.Entities(side.Commanders)) {
            // For the player's side the commander is known beforehand, even if no hero matches the
            // query. For the enemies it is the last hero of the list.
            if (!side.IsPlayers) commander = hero;
            const auto buffer = world.Buffer<AttributesEnhancementBuffer>(hero);
            if (buffer.IsEmpty()) continue;
            // Copied and cleared before anything is given: a skill may queue a new bonus, which
            // then stays in the buffer for the next update instead of being wiped.
            const std::vector<AttributesEnhancementBuffer> bonuses(buffer.begin(), buffer.end());
            buffer.Clear();
            const auto units = world.Entities(side.OnField);
            for (const AttributesEnhancementBuffer& bonus : bonuses) {
                Give(world, hero, bonus, true);
                // Must happen before the newcomers are welcomed, since they get this bonus only
                // through the total.
                AddUp(world.Get<AttributesEnhancementSkillComponent>(hero), bonus);
                if (side.IsPlayers) GiveToPlayer(world, hero, bonus);
                // The list was made before the bonuses, and a skill of an earlier one may have
                // removed a unit since.
                for (const Entity unit : units)
                    if (world.Exists(unit)) Give(world, unit, bonus, false);
            }
        }
        // Asked for last, so that tagged units which appeared through the skills above are
        // welcomed in the same update.
        for (const Entity unit : world.Entities(side.New)) Welcome(world, unit, side, commander);
    }

    static void Give(World& world, Entity unit, const AttributesEnhancementBuffer& bonus, bool isCommander) {
        Strengthen(world, unit, bonus, static_cast<float>(bonus.ballisticSize) * 0.01f, false);
        if (bonus.godBless) {
            const int32_t percent = isCommander ? bonus.godBlessHero : bonus.godBlessSoilder;
            // Taken after Strengthen, so a higher limit from the same bonus already counts. The
            // life is queued as a restore request rather than written directly.
            const int32_t life = world.Get<HealthComponent>(unit).PartOfLimit(percent);
            world.Buffer<HPRestoredBuffer>(unit).Add({life, false, bonus.entity});
        }
        const SkillConfig* skill = bonus.skillId >= 1 ? SkillConfig::Get(bonus.skillId) : nullptr;
        if (!skill) return;
        // Times up to 0.1 count as none, and the skill is then given to stay.
        const bool isForATime = bonus.skillKeepTime > 0.1f;
        if (isCommander) {
            UnitSkills::Add(unit, *skill, true, isForATime);
            return;
        }
        skill->executeSkill(unit, -1);
        // The skill itself is started without an end; this entry holds the time after which it is
        // to go.
        if (isForATime) world.Buffer<RemoveComponentWhenTimeBuffer>(unit).Add({skill->id, bonus.skillKeepTime});
    }

    // Called once per bonus and not per unit, because these values belong to the player and would
    // otherwise be added for each soldier.
    static void GiveToPlayer(World& world, Entity hero, const AttributesEnhancementBuffer& bonus) {
        BattleItemData::itemPickDisFixValue += bonus.itemPickDis;
        if (auto* level = world.Find<LevelComponent>(hero)) level->expRate += static_cast<float>(bonus.expRate);
        BattleItemData::refreshTimeAddWhenLevelUp += bonus.refreshTime;
        // The times add up, but the step is replaced, and only by a bonus that brings both.
        if (bonus.refreshTime >= 1 && bonus.refreshLevelStep >= 1)
            BattleItemData::refreshLevelStep = bonus.refreshLevelStep;
        EventDispatcher::TriggerEvent(Events::SoldierEvent::AddGrowthStep, bonus.growthStep);
    }

    static void AddUp(AttributesEnhancementSkillComponent& total, const AttributesEnhancementBuffer& bonus) {
        using T = AttributesEnhancementSkillComponent;
        using B = AttributesEnhancementBuffer;
        // A new float value needs a row here, or units that come later will miss it. Only numbers
        // are kept: a bonus's skill and its godBless don't reach newcomers through the total.
        constexpr std::pair<float T::*, float B::*> Sums[] = {{&T::atk, &B::atk},
                                                              {&T::strikes, &B::strikes},
                                                              {&T::increasedDamage, &B::increasedDamage},
                                                              {&T::strikesDamage, &B::strikesDamage},
                                                              {&T::damageReduction, &B::damageReduction},
                                                              {&T::strikesCounteract, &B::strikesCounteract},
                                                              {&T::extraSpeed, &B::extraSpeed},
                                                              {&T::maxHp, &B::maxHp},
                                                              {&T::healFix, &B::healFix},
                                                              {&T::itemPickDis, &B::itemPickDis}};
        for (const auto& [sum, value] : Sums) total.*sum += bonus.*value;
        total.expRate += bonus.expRate;
        // Turned into a fraction here, so Welcome passes the total on as it is: 25 and 15 make
        // 0.4. The records still hold percent and are converted there.
        total.ballisticSize += static_cast<float>(bonus.ballisticSize) * 0.01f;
    }

    // All that its side has got before.
    void Welcome(World& world, Entity unit, const Side& side, Entity commander) const {
        const auto& numbers = world.Get<AttributeDataComponent>(unit);
        // Records lie on the heroes, so those of the other side must be sorted out before the
        // match by kind, occupation and rank.
        for (const Entity hero : world.Entities(m_records)) {
            if (!side.Has(world, hero)) continue;
            for (const auto& record : world.Buffer<AttributesEnhancementLimitBuffer>(hero))
                if (IsFor(record, numbers.id, numbers.occupation, numbers.rank))
                    Strengthen(world, unit, record, record.ballisticSize * 0.01f, true);
        }
        if (const auto* total = world.Find<AttributesEnhancementSkillComponent>(commander))
            Strengthen(world, unit, *total, total->ballisticSize, true);
        // Moves the unit from New to OnField. If the tag stayed, all of it would be added again at
        // the next update, and new bonuses would pass the unit by.
        world.Remove<AttributesEnhancementTag>(unit);
    }
};
VARNOK_SYSTEM(AttributesEnhancementSystem);

// Skills that aren't given to soldiers: the hero calls, and all of an occupation use them.
struct Volleys {
    static constexpr int32_t OfArchers = 2032;
    static bool Has(const SkillConfig& skill) {
        return skill.id == OfArchers || skill.id == BladeWorldSkill::OfSwordsmen;
    }

    // The amount stands in the skill's own class, so the type has to be found first. Shots have no
    // angle and pass 0; a skill of neither type calls nothing.
    static void Call(Entity hero, const SkillConfig& skill) {
        if (const auto* shots = dynamic_cast<const ShotgunSkill*>(&skill))
            UnitSkills::CallVolleys(hero, skill, shots->amount, 0);
        else if (const auto* blades = dynamic_cast<const BladeWorldSkill*>(&skill))
            UnitSkills::CallVolleys(hero, skill, blades->amount, blades->angle);
    }
};

// Bonuses for some of a side. Those for all of it are passed on to the other system.
class AttributeLimitEnhancementSystem final : public Engine::System {
    const Query m_holders = All<AttributeLimitEnhancementBuffer>().None<RemoveTag>();
    const Query m_friends = Units<FriendTag>();
    const Query m_enemies = Units<>().Any<SoldierMonsterTag, ArenaEnemyPlayerTag>();

    void Create(World&) override { Require(m_holders); }

    void Update(World& world) override {
        for (const Entity holder : world.Entities(m_holders)) {
            const auto buffer = world.Buffer<AttributeLimitEnhancementBuffer>(holder);
            if (buffer.IsEmpty()) continue;
            // The same order as in Serve: copy, clear, then act, so requests made by skills wait
            // for the next update.
            const std::vector<AttributeLimitEnhancementBuffer> requests(buffer.begin(), buffer.end());
            buffer.Clear();
            const bool isEnemy = world.Has<ArenaEnemyPlayerTag>(holder);
            // Whoever holds a request on the player's side, the record and the volleys go to the
            // player's own hero.
            const Entity hero = isEnemy ? holder : PlayerSelfDatabase::entity;
            const auto units = world.Entities(isEnemy ? m_enemies : m_friends);
            for (const auto& request : requests) {
                if (request.enhancementTarget == KillEnhancementType::AllFriend)
                    PassOn(world, hero, request);
                else if (!units.empty())
                    Apply(world, hero, units, request);
            }
        }
    }

    static void PassOn(World& world, Entity hero, const AttributeLimitEnhancementBuffer& request) {
        // Target fields are dropped, since the other system gives to all. The skill and its time
        // are carried over by hand.
        auto bonus = StrengthOf<AttributesEnhancementBuffer>(request);
        bonus.entity = request.entity;
        bonus.id = -7;
        bonus.maxTime = 255;
        bonus.skillId = request.skillId;
        bonus.skillKeepTime = request.skillKeepTime;
        world.Buffer<AttributesEnhancementBuffer>(hero).Add(bonus);
    }

    static void Apply(World& world, Entity hero, const std::vector<Entity>& units,
                      const AttributeLimitEnhancementBuffer& request) {
        using enum KillEnhancementType;
        // Relies on the order of the enum: targets outside Soldier to Rank are dropped, without a
        // record.
        if (request.enhancementTarget < Soldier || request.enhancementTarget > Rank) return;
        const SkillConfig* skill = request.skillId >= 1 ? SkillConfig::Get(request.skillId) : nullptr;
        bool isCalled = false;
        for (const Entity unit : units) {
            // New ones get it from the record, once.
            if (!world.Exists(unit) || world.Has<AttributesEnhancementTag>(unit)) continue;
            const auto& numbers = world.Get<AttributeDataComponent>(unit);
            if (!IsFor(request, numbers.id, numbers.occupation, numbers.rank)) continue;
            Strengthen(world, unit, request, 0, false);
            if (!skill) continue;
            if (!Volleys::Has(*skill))
                UnitSkills::Add(unit, *skill, true, request.skillKeepTime > 0);
            else if (!std::exchange(isCalled, true))
                Volleys::Call(hero, *skill);
        }
        // Written even if nobody matched, for those who come later. It holds strength and target
        // but no skill.
        auto record = StrengthOf<AttributesEnhancementLimitBuffer>(request);
        record.enhancementTarget = request.enhancementTarget;
        record.enhancementTargetSoldierId = request.enhancementTargetSoldierId;
        record.enhancementTargetOccupation = request.enhancementTargetOccupation;
        record.enhancementTargetRank = request.enhancementTargetRank;
        world.Buffer<AttributesEnhancementLimitBuffer>(hero).Add(record);
    }
};
VARNOK_SYSTEM(AttributeLimitEnhancementSystem);

}  // namespace
}  // namespace VK_Battle
