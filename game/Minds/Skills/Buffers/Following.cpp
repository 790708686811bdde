/*
 * Most buffers here are FollowingBuffers: Worth measures something of the battle, and Give adds
 * the change to a unit or its side, so removal takes back just what was given.
 * RangeAndAtkConversionSkillAI keeps its own accounts instead, because it turns two values into
 * each other. Two of the skills run for one unit at a time, which IsFirstWith settles by a tag.
 * The starting values are read in InitStart, and later ones are measured against them.
 */
#include <set>

#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/InGamingData.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Tables/Skills/Definitions/AttributeBufferSkills.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// Bonuses that follow something else: speed, life, defence, the soldiers that are there.
namespace AI::SkillAI {
namespace {

using namespace VK_UI::VKTools;
using VK_Base::AttributeDetailClass;
using SoldierDetail = std::shared_ptr<VK_Base::SoldierAttributeDetail>;

SoldierDetail DetailOf(int32_t id) {
    return VK_Base::Data::AccountInfo::GetInstance().FindSoldierDetail(id);
}

// Takes percent, so 25 becomes 0.25. A negative value takes back what was given before.
void StrengthenSide(Entity ofSide, float percent) {
    Bonus bonus;
    bonus.percentAtk = percent * 0.01f;
    ApplySideAttribute(ofSide, bonus);
}

// --- For one unit of a battle: the first one that has the skill

struct ExtraSpeedToAtkTag {};
struct RangeAndAtkConversionTag {};

// True for a single unit as long as it keeps the tag. The tag is set immediately, so that a second
// unit asking in the same frame already finds it. Whoever got true must remove the tag at its end,
// or no other unit can take over.
template <class Tag>
bool IsFirstWith(Entity unit) {
    static const Engine::Query Holders = Engine::All<Tag>().template None<Varnok::RemoveTag>();
    if (!Varnok::EntityWorldManager::World().IsEmpty(Holders)) return false;
    Manager::AddTagImmediate<Tag>(unit);
    return true;
}

// The faster it walks, the harder it strikes; or all of its side.
class ExtraSpeedToAtkSkillAI final : public FollowingBuffer {
    void InitStart(Entity owner) override {
        m_detail = DetailOf(AttributeData().id);
        // From here on m_detail also tells whether this unit runs the skill: null means that
        // another one does, or that there are no details.
        if (m_detail && !IsFirstWith<ExtraSpeedToAtkTag>(owner)) m_detail = nullptr;
        if (m_detail) FollowingBuffer::InitStart(owner);
    }
    void RemoveBuffer(Entity owner) override {
        // A unit that never ran must not remove the tag, as that belongs to another one. The
        // exchange also makes a second call do nothing.
        if (!std::exchange(m_detail, nullptr)) return;
        // Works although m_detail is null by now: going back to zero calls Give, not Worth.
        FollowingBuffer::RemoveBuffer(owner);
        Manager::RemoveTagImmediate<ExtraSpeedToAtkTag>(owner);
    }
    float Worth(Entity owner) override {
        Varnok::SpeedComponent speed;
        // Without a speed the bonus stays as it is, since a worth equal to Given() changes
        // nothing.
        if (!Manager::QueryComponent(owner, speed)) return Given();
        // A usual speed of 5, a present one of 8 and a rate of 2 give 6. Walking slower than usual
        // gives zero, not a loss.
        const float more = std::max(speed.currentMove - static_cast<float>(m_detail->sp), 0.0f);
        return more * Config<ExtraSpeedToAtkSkill>().speedToAtkRate;
    }
    void Give(Entity owner, float more) override {
        if (Config<ExtraSpeedToAtkSkill>().isApplyWholeTeam)
            StrengthenSide(owner, more);
        else if (auto* numbers = NumbersOf(owner))
            numbers->atkFixValue += more;
    }
    SoldierDetail m_detail;
};
ENGINE_REGISTER(ExtraSpeedToAtkSkillAI, SkillBuffer);

// Attack that the unit gains makes the skills of the player's side reach farther, and what these gain in reach makes
// its own side strike harder. Neither counts what the other has given.
class RangeAndAtkConversionSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        const auto detail = DetailOf(AttributeData().id);
        // The tag is asked for last, so a unit without details doesn't take it away from one that
        // could run.
        m_runs = detail && IsFirstWith<RangeAndAtkConversionTag>(owner);
        if (!m_runs) return;
        m_firstAttack = static_cast<float>(detail->atk);
        m_firstReach = Reach();
        Repeat(0.2f, [=, this] { Convert(owner); });
    }
    void RemoveBuffer(Entity owner) override {
        if (!std::exchange(m_runs, false)) return;
        // Takes back its own share only. Others add to the same number, so it must not be set to
        // the first value.
        Reach() -= std::exchange(m_reach, 0);
        StrengthenSide(owner, -std::exchange(m_percent, 0));
        m_attack = 0;
        Manager::RemoveTagImmediate<RangeAndAtkConversionTag>(owner);
    }

    // Say attack went from 100 to 140 with rangeConversion 1: reach gains 0.4. If others added 0.2
    // and atkConversion is 50, the side gets 10 percent. If that lifts this unit to 154, m_attack
    // becomes 14, and the next round again finds 154 - 100 - 14 = 40. Without m_reach and m_attack
    // the two gains would feed each other without end.
    void Convert(Entity owner) {
        const auto& skill = Config<RangeAndAtkConversionSkill>();
        const auto attack = static_cast<float>(AttributeData().atk());
        const float reach = (attack - m_firstAttack - m_attack) * skill.rangeConversion * 0.01f;
        // Adds the difference to the last round, so an unchanged attack adds nothing.
        Reach() += reach - std::exchange(m_reach, reach);

        constexpr float Noise = 1e-3f;
        const float percent = (Reach() - m_firstReach - m_reach) * skill.atkConversion;
        // Leaving here keeps m_percent and m_attack as they were, which still fit each other.
        if (std::abs(percent - m_percent) < Noise) return;
        StrengthenSide(owner, percent - std::exchange(m_percent, percent));
        // The attack is read again after the side was strengthened; the difference is what this
        // unit got out of it.
        m_attack += static_cast<float>(AttributeData().atk()) - attack;
    }
    // One number for the whole side, which other skills change as well. Hence it is only ever
    // added to.
    static float& Reach() { return SkillExtAttributeData::msFriendExtAttribute.mDistanceRate; }

    bool m_runs = false;
    float m_firstAttack = 0, m_firstReach = 0;
    float m_reach = 0, m_percent = 0, m_attack = 0;  // given by now; the last one to the unit itself, in points
};
ENGINE_REGISTER(RangeAndAtkConversionSkillAI, SkillBuffer);

// --- For each unit

class ReduceChangeToIncreaseDamageSkillAI final : public FollowingBuffer {
    void InitStart(Entity owner) override {
        const auto detail = DetailOf(AttributeData().id);
        if (!detail) return;
        // The usual value is the soldier's own rate plus those of its outside records, 10 and 5
        // making 15. What the battle adds to that is what counts.
        m_usual = static_cast<float>(detail->defentrate);
        for (const auto& record : detail->GetOutExtraAttributes()) m_usual += record->defentrate;
        FollowingBuffer::InitStart(owner);
    }
    float Worth(Entity) override {
        // With 15 as usual, a reduction of 20 and a conversion of 2 give 10. It isn't held at
        // zero: a reduction below the usual one lowers the damage.
        return (AttributeData().damageReduction() - m_usual) * Config<ReduceChangeToIncreaseDamageSkill>().conversion;
    }
    void Give(Entity owner, float more) override {
        if (auto* numbers = NumbersOf(owner)) numbers->increasedDamageFixValue += more;
    }
    float m_usual = 0;
};
ENGINE_REGISTER(ReduceChangeToIncreaseDamageSkillAI, SkillBuffer);

// It grows with its life.
class GodBodySkillAI final : public FollowingBuffer {
    void InitStart(Entity owner) override {
        const auto detail = VK_Battle::SkillUtils::AccountDetail(owner, AttributeData().id);
        m_usual = static_cast<float>(detail ? detail->battleInitHp() : 0);
        // Worth divides by it, so without a usual life the skill doesn't start. Removal is
        // harmless then, as nothing was given.
        if (m_usual > 0) FollowingBuffer::InitStart(owner);
    }
    float Worth(Entity owner) override {
        Varnok::HealthComponent health;
        if (!Manager::QueryComponent(owner, health)) return Given();
        // A usual life of 1000 and a limit of 1500 give 0.5. It follows the limit, not the life
        // that is left.
        const float more = (static_cast<float>(health.limit()) - m_usual) / m_usual;
        // A limit that falls but stays above the usual one does lower the bonus, from 0.5 to 0.2
        // for example. At or below the usual one, the last bonus is kept.
        return more > 0 ? more : Given();  // it never shrinks to what it was
    }
    void Give(Entity owner, float more) override {
        auto* numbers = NumbersOf(owner);
        if (!numbers) return;
        const auto& skill = Config<GodBodySkill>();
        // Shots and body grow by the same amount: 0.5 more life with a scaleAdd of 0.4 adds 0.2 to
        // both.
        numbers->ballistiSckillsScale += more * skill.scaleAdd;
        numbers->atkFixValue += more * skill.atkAdd;
        if (auto* place = Varnok::EntityWorldManager::World().Find<Engine::LocalTransform>(owner))
            place->Scale += more * skill.scaleAdd;
    }
    float m_usual = 0;
};
ENGINE_REGISTER(GodBodySkillAI, SkillBuffer);

// --- For a side, by its soldiers

// Each soldier adds something, and from a certain one on, something else. Those who come in the place of others add
// nothing.
class SoldierCountBufferAI final : public FollowingBuffer {
    using Row = SoldierCountBufferConfig;

    float Worth(Entity owner) override {
        static const Engine::Query Monsters = Engine::All<Varnok::MonsterTag>().None<Varnok::RemoveTag>();
        // An owner that is a monster counts the monsters, itself included. Any other counts the
        // player's soldiers.
        const int32_t count = Manager::HasTag<Varnok::MonsterTag>(owner)
                                  ? Varnok::EntityWorldManager::World().Count(Monsters)
                                  : static_cast<int32_t>(OccupationsOfSoldiers().size());
        // The highest count so far: when one of five falls and another comes, it stays five and
        // nothing is given twice.
        return std::max(Given(), static_cast<float>(count));
    }
    void Give(Entity owner, float more) override {
        const Row& row = Config<Row>();
        // Given() is the new count already, so the old one is found by going back: from 3 to 5,
        // now is 5 and more is 2. At the removal now is 0, and all is taken back.
        const auto now = static_cast<int32_t>(Given()), before = now - static_cast<int32_t>(more);
        const auto first = [&](int32_t count) { return std::min(count, row.useSecondAffectOverCount); };
        // With a limit of 4 and a maxCount of 3, going from 3 to 6 adds the first list once and
        // the second twice. From 7 on, nothing more comes.
        const auto second = [&](int32_t count) {
            // A negative maxCount counts as zero, because clamp needs its upper bound not to be
            // below the lower one.
            return std::clamp(count - row.useSecondAffectOverCount, 0, std::max(row.maxCount, 0));
        };
        AddAffect(owner, row.eachSoldierAffectList, first(now) - first(before));
        AddAffect(owner, row.secondEachSoldierAffectList, second(now) - second(before));
    }
    static void AddAffect(Entity owner, const Row::Attributes& each, int32_t times) {
        if (times == 0) return;
        std::vector<VK_Base::BattleBuffers::AttributeData> changes;
        // Each change carries a whole number and a fraction. The whole one is cut before it is
        // multiplied: 1.5 three times gives 3 and 4.5.
        for (const auto& [id, value] : each)
            changes.push_back({id, Engine::Truncate<int32_t>(value) * times, value * static_cast<float>(times)});
        Bonus bonus;
        VK_Base::BattleBuffers::InitAppendToExtraAttribute(bonus, changes);
        // Monsters end here, so the shared attributes below hold changes of the player's side
        // only.
        if (Manager::HasTag<Varnok::MonsterTag>(owner)) return ApplyMonsterSoldiersCurrentAttribute(bonus);
        VK_Base::BattleBuffers::InitAppendToExtraAttribute(*AttributeDetailClass::msBufferExtraAttribute, changes);
        ApplyAllFriendsCurrentAttribute(bonus);
    }
};
ENGINE_REGISTER(SoldierCountBufferAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI

namespace {

using AI::SkillBuffer;

// Each occupation that joins the player makes all of his side stronger.
class LuckNewSoldierBornBufferAI final : public AI::SkillAI::FollowingBuffer {
    void InitStart(Entity owner) override {
        // The buffer can begin again with a new life. The list must be empty before the base class
        // starts, since that asks for the worth at once.
        mAllOccupationList.clear();
        FollowingBuffer::InitStart(owner);
    }
    float Worth(Entity) override {
        // Occupations are put in and never taken out, so one still counts after its last soldier
        // is gone, and a second soldier of the same kind adds nothing.
        for (const auto occupation : AI::SkillAI::OccupationsOfSoldiers()) mAllOccupationList.insert(occupation);
        // An atkRate of 5 and three occupations give 15 percent.
        return Config<LuckNewSoldierBornBufferConfig>().atkRate * static_cast<float>(mAllOccupationList.size());
    }
    // The hero stands for his side here, whoever owns the skill.
    void Give(Entity, float more) override { AI::SkillAI::StrengthenSide(Varnok::PlayerSelfDatabase::entity, more); }
    std::set<VK_Base::Occupation> mAllOccupationList;
};
ENGINE_REGISTER(LuckNewSoldierBornBufferAI, SkillBuffer);

}  // namespace
