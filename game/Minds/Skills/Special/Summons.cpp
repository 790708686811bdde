/*
 * Brings new units into battle in three ways: soldiers drawn from the player's collection,
 * monsters made around their owner, and a single unit that rises where its owner died. A draw
 * picks a kind, multiplies its number by promised bonuses, and either places the soldiers at once
 * or hands them to the soldier manager. The monster skill watches its owner's life with a timer
 * and the deaths of its monsters with a subscription, and both are ended when the skill is
 * destroyed. The rising skill answers death events and can hold the new unit still while its
 * animation runs.
 */
#include "engine/Core/Random.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/BattleFormData.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Minds/Skills/Special/SpecialParts.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// Skills that bring new units.
namespace {

using namespace Skill;
using AITIME::AITimer;
using Engine::Vector3;
using VK_Base::InGamingData, VK_Base::SummonManager, Varnok::SoldierManager;
using Manager = Varnok::EntityCommonManager;

// --- Soldiers of the player's own collection

// A kind that he owns, of one of these ranks; null when there is none.
const SoldierConfig* Draw(const std::vector<Rank>& ranks) {
    // Each owned entry of a fitting rank has the same chance. Entries without a row in the soldier
    // table are left out.
    std::vector<const SoldierConfig*> kinds;
    for (const auto& own : VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos)
        if (const auto* kind = SoldierConfig::Get(own.id); kind && std::ranges::count(ranks, kind->rank) > 0)
            kinds.push_back(kind);
    // The empty check has to come first, as there would be no element to pick.
    return kinds.empty() ? nullptr : kinds[static_cast<size_t>(Engine::SharedRandom().Int(int32_t(kinds.size())))];
}

// What other skills have promised for the next ones.
int32_t TakeBonus(Rank rank) {
    // A promise is used up by reading it: a second call for the same rank gives 0 until something
    // new is promised.
    auto& promised = InGamingData::SummonRankRate;
    const int32_t* rate = promised.Find(rank);
    // The number is copied before the removal, because the pointer leads into the container.
    const int32_t bonus = rate ? *rate : 0;
    promised.Remove(rank);
    return bonus;
}

// The first call for a kind creates its record and fixes enhancementMaxTime. Later calls add to
// the number and leave that limit alone, whatever they pass.
void Remember(int32_t soldier, int32_t count, int32_t enhancementMaxTime) {
    auto& record = Varnok::PlayerSelfDatabase::soldiers[soldier];
    if (!record) {
        record = std::make_shared<VK_Base::SoldierInGameData>();
        record->enhancementMaxTime = enhancementMaxTime;
        record->isOnly = true;
    }
    record->num += count;
}

// At once, beside the owner: the battle may not have begun.
void AddToArmy(const SoldierConfig& kind, int32_t count, int32_t enhancementMaxTime, Entity owner) {
    // Without a position for the owner nothing is created and nothing is counted.
    const auto place = Aim::At(owner);
    if (!place) return;
    // Soldiers made by a monster's side stay out of the player's statistics, group counts and
    // records.
    const bool isMonster = Manager::HasTag<Varnok::MonsterTag>(owner);
    const auto soldiers = SummonManager::CreateSoldier({kind.id, count, isMonster, *place}, "soldier_ai", false, true);
    if (!isMonster) {
        VK_Base::Data::StatisticalData::AddArriveTimeStatistics(kind.id);
        SoldierManager::GetGroup(kind.id).CountIncrease(count);
        Remember(kind.id, count, enhancementMaxTime);
    }
    if (soldiers) SkillParts::AddExtraDelaySoldiers(*soldiers, isMonster);
}

// Returns false when no owned kind fits or its details are missing. Bonuses are taken after that
// check, so a failed draw doesn't use them up.
bool SummonAny(const RandomSummoningSkill& skill, Entity owner) {
    const SoldierConfig* kind = Draw(skill.ranks);
    const auto detail = kind ? VK_Base::Data::AccountInfo::GetInstance().FindSoldierDetail(kind->id) : nullptr;
    if (!detail) return false;
    // Two promises add up: the one for this rank and the one for any rank, kept under Default. If
    // the kind itself has the rank Default, the second call finds nothing left and adds 0.
    const int32_t bonus = TakeBonus(kind->rank) + TakeBonus(Rank::Default);
    // A base number of 3 with a bonus of 1 and a rate of 2 gives 3 * 2 * 2 = 12. Without a promise
    // the middle factor is 1.
    const int32_t count = detail->realSummonNum() * (bonus + 1) * skill.summonCountRate;
    // In a duel a buff places its soldiers directly and returns here, so the task count, the
    // screen for high ranks and the story below are passed over.
    if (skill.isAsBuff && (InGamingData::InDuel())) {
        AddToArmy(*kind, count, detail->realEnhancementMaxTime(), owner);
        return true;
    }
    SoldierManager::AddSoldier({kind->id, count, 0});
    Remember(kind->id, count, detail->realEnhancementMaxTime());
    VK_Base::Data::TaskManager::AddSummonSolider(kind->id);
    if (kind->rank == Rank::Limit || kind->rank == Rank::Legend) VK_UI::BattleScreen::SSRShow(*kind);
    // A skill that is cast plays the story on any map; one that works as a buff does so just on
    // the main level.
    if (!skill.isAsBuff || InGamingData::mMapType == MapType::MainLevel) SpecialParts::PlaySoldierStory(kind->id);
    return true;
}

}  // namespace

class RandomSummoningSkillAI final : public BaseSkill {
    bool NeedTarget() const override { return false; }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        return SummonAny(Config<RandomSummoningSkill>(), owner);
    }
};
ENGINE_REGISTER(RandomSummoningSkillAI, BaseSkill);

class RandomSummoningBuffSkillAI final : public AI::SkillAI::ReactingBuffer {
    void InitStart(Entity owner) override {
        // The result of the draw is ignored, so a buff that finds no fitting kind brings nobody
        // and doesn't try again here.
        ActOnce();
        SummonAny(Config<RandomSummoningSkill>(), owner);
    }
};
ENGINE_REGISTER(RandomSummoningBuffSkillAI, AI::SkillBuffer);

// --- Monsters around their maker

struct SlimeSummoningTag {};

// With little life left it does so by itself, once. Those who die may fly back to it, and heal it.
class SlimeSummoningSkillAI final : public BaseSkill {
    const SlimeSummoningSkill& Row() const { return Config<SlimeSummoningSkill>(); }
    bool NeedTarget() const override { return false; }

    void OnInit() override {
        // A threshold below 1 starts no watch; the monsters then come through DoSkill alone.
        if (Row().triggerHp < 1) return;
        constexpr int32_t Often = 200;
        // AIRestart comes through here again, so an earlier watch is stopped before the new one
        // replaces it.
        AITimer::Stop(mLoopTimer);
        mLoopTimer = AITimer::StartUpdate(Often, [self = Engine::Ref(this)](const auto& timer) {
            if (self->IsStop()) return timer->Stop();
            Varnok::HealthComponent health;
            const Entity owner = self->OwnerEntity();
            // Waits while life is above the threshold. If the part of the limit is 300, a unit
            // with 301 waits and one with 300 summons. An owner whose health can't be read waits
            // too.
            if (!Manager::QueryComponent(owner, health) || health.PartOfLimit(self->Row().triggerHp) < health.current)
                return;
            self->Summon(owner);
            timer->Stop();
        });
    }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        Summon(owner);
        return true;
    }

    // Both the watch and a normal cast end here, so one skill may summon several times, and its
    // monsters gather in one list.
    void Summon(Entity owner) {
        const SlimeSummoningSkill& skill = Row();
        Sender by(*this, owner);
        if (!by) return;
        by.Scale = 1;
        Varnok::MonsterCreateElement order;
        order.monsterID = skill.summonId;
        order.bornCount = skill.summonCount;
        order.bornRadius = skill.summonRadio;
        order.bornPos = by.At;
        order.parameter = skill.summonMonsterParameter;
        std::vector<Entity> slimes;
        SummonManager::CreateMonster(order, &slimes);
        for (const Entity slime : slimes) {
            // The list decides whose death counts: a monster that isn't in it sets off no flight
            // and no healing.
            mSlimeList.push_back(slime);
            Manager::AddTag<SlimeSummoningTag>(slime);
            if (skill.effectId > 0)
                by.Show(skill.effectId, Aim::At(slime).value_or(by.At) + skill.offset, Once(skill.effectId),
                        VK_Battle::FakeParentComponent{slime, true, skill.offset});
        }
        // One subscription serves later summonings as well, so it is opened just once. Its
        // callback holds a bare pointer to the skill, which is why it must be closed before the
        // skill goes.
        if (skill.extra && !m_deaths)
            m_deaths.Open(VK_Battle::OnMonsterDie, [this](const VK_Battle::DeadEventData& death) {
                if (std::erase(mSlimeList, death.mTarget) > 0) FlyHome(death.mTarget);
            });
    }

    // The healing is timed to the flight and doesn't depend on the picture: with no effect set,
    // the owner is still healed after the same delay.
    void FlyHome(Entity slime) const {
        const SlimeSummoningSkill& skill = Row();
        const Entity owner = OwnerEntity();
        Sender by(*this, owner);
        const auto from = Aim::At(slime);
        // A speed of 0 or less ends here, before it could be a divisor; there is then no healing
        // either.
        if (!by || !from || skill.speed <= 0) return;
        by.Scale = 1;
        // A distance of 12 at a speed of 4 takes 3 seconds. The picture lives 3.1, so it doesn't
        // vanish before it arrives.
        const float seconds = glm::distance(*from, by.At) / skill.speed;
        if (skill.effectId > 0)
            by.Show(skill.effectId, *from, VK_Battle::LifeTimeComponent{.lifeTime = seconds + 0.1f},
                    VK_Battle::VK2DMoveComponent{.speed = skill.speed, .targetEntity = owner});
        // The callback carries the owner and the percentage by value and needs nothing of the
        // skill. Health is read on arrival, so the amount follows the limit of that moment, and an
        // owner without health gets nothing.
        AITimer::ExWaitSecond(seconds, [owner, percent = skill.healHp] {
            Varnok::HealthComponent health;
            if (Manager::QueryComponent(owner, health))
                Manager::AddBufferElement(owner, VK_Battle::HPRestoredBuffer{.value = health.PartOfLimit(percent)});
        });
    }
    // In another monster of the kind.
    void AIRestart() override {
        BaseSkill::AIRestart();
        // Monsters of the former owner are forgotten, so their deaths don't heal the new one.
        // OnInit then starts the watch afresh.
        mSlimeList.clear();
        OnInit();
    }
    void OnDestroy() override {
        // The timer and the subscription both call into this object, so they end before the base
        // cleans up.
        AITimer::Stop(mLoopTimer);
        m_deaths.Close();
        BaseSkill::OnDestroy();
    }

    // Those whose death hasn't been handled yet.
    std::vector<Entity> mSlimeList;
    Engine::Ref<AITimer> mLoopTimer;
    Subscription m_deaths;
};
ENGINE_REGISTER(SlimeSummoningSkillAI, BaseSkill);

// --- Another one in its owner's place

namespace AI::SkillAI {
namespace {

class AnimateDeadSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        Listen(Config<AnimateDeadSkill>().isSoldier ? VK_Battle::SoldierDie : VK_Battle::MonsterDieBefore,
               [=, this](Entity dead) {
                   // The exchange lets one owner rise once, even if its death is reported again. A
                   // different owner passes the test, which lets the skill work on in the next
                   // monster.
                   if (dead == owner && std::exchange(m_last, owner) != owner) Rise(owner);
               });
    }

    void Rise(Entity owner) {
        const auto& skill = Config<AnimateDeadSkill>();
        if (skill.isSoldier) ActOnce();  // he may come back; the mind of a monster goes on in another one
        Sender by(*this, owner);
        if (!by) return;
        by.Scale = 1;
        if (skill.effectId > 0) by.Show(skill.effectId, by.At, Once(skill.effectId));
        // Without a new unit, an animation or a time for it, nothing needs to be held still, and
        // the unit may act at once.
        const Entity risen = Summon(skill, by.At);
        if (risen.IsNull() || skill.animId <= 0 || skill.animDuringTime <= 0) return;

        Manager::AddBufferElement(risen, Varnok::AnimBufElement{false, skill.animId, skill.animDuringTime, true});
        // While it rises, the unit neither walks nor is pushed. The timer below must take off both
        // tags, or it would stay that way.
        Manager::AddTagImmediate<Varnok::IgnoreMoveTag>(risen);
        Manager::AddTagImmediate<Varnok::IgnoreKnockbackTag>(risen);
        Protect(risen, skill.animDuringTime);
        // The time is cut to whole seconds: with 2.7 the tags go after 2, while the protection was
        // given the full 2.7.
        AITimer::ExWaitSecond(WholeSeconds(skill.animDuringTime), [risen] {
            Manager::AddBufferElement(risen, Varnok::AnimBufElement{false, 1, 1, true});
            Manager::RemoveTagImmediate<Varnok::IgnoreMoveTag>(risen);
            Manager::RemoveTagImmediate<Varnok::IgnoreKnockbackTag>(risen);
        });
    }
    // Returns a null entity when nothing was created, which Rise checks before it touches the
    // unit.
    static Entity Summon(const AnimateDeadSkill& skill, Vector3 place) {
        if (skill.isSoldier) {
            const auto soldiers = SummonManager::CreateSoldier({skill.summonId, 1, false, place}, "", false, false);
            if (!soldiers || soldiers->empty()) return {};
            SoldierManager::GetGroup(skill.summonId).CountIncrease(1);
            const auto& known = Varnok::PlayerSelfDatabase::soldiers;
            // The number grows if the kind already has a record; none is created here.
            if (const auto own = known.find(skill.summonId); own != known.end()) ++own->second->num;
            return soldiers->front();
        }
        Varnok::MonsterCreateElement order;
        order.fillMode = Spawn::EBornPositionType::eSetPosition;
        order.monsterID = skill.summonId;
        order.bornCount = 1;
        order.bornPos = place;
        order.parameter = skill.summonMonsterParameter;
        std::vector<Entity> monsters;
        SummonManager::CreateMonster(order, &monsters);
        return monsters.empty() ? Entity() : monsters.front();
    }
    Entity m_last;  // who has died
};
ENGINE_REGISTER(AnimateDeadSkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI
