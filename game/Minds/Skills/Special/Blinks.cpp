/*
 * Two skills that move their unit with Put and strike from the new place. The first works in
 * stages: OnSkillReady remembers the old place, jumps and readies another skill of the unit, the
 * attack calls are passed on to that skill, and BlinkBack, registered by name, returns the unit
 * and counts the use. The second does its strike in one call, leaves a mark on the target and
 * waits for news of a death to decide whether to burst.
 */
#include "engine/Core/Random.h"
#include "engine/Core/Time.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Records/LifeMarks.h"

// Skills that take their unit somewhere at once.
using namespace Skill;
using AITIME::AITimer;
using Engine::Vector3;
using Manager = Varnok::EntityCommonManager;

// Jumps to a place, lets another skill of the unit attack from there, and jumps back. Who does so too often in a row is
// dizzy for a while.
class BlinkShurikenSkillAI final : public BaseSkill {
public:
    // Returns the unit and punishes it once the count exceeds punishmentCounter. With a counter of
    // 2, the first two returns pass; the third makes mUseCount 3, sets it back to 0 and brings the
    // dizziness. An immune unit is spared, but its count starts anew too.
    bool BlinkBack(BlackboardRef data, EventData, NodeRef) {
        const BlinkShurikenSkill& row = Row();
        const Entity owner = OwnerEntity();
        // The cooldown is started here again, so it counts from the return and not from the jump.
        StartCD();
        Put(owner, originalPos);
        if (++mUseCount <= row.punishmentCounter) return true;
        mUseCount = 0;
        if (row.dizzyTime > 0 && !Manager::HasTag<Varnok::IgnoreDizzinessTag>(owner)) Punish(owner, data);
        return true;
    }

private:
    const BlinkShurikenSkill& Row() const { return Config<BlinkShurikenSkill>(); }
    bool IsNeedPriorityRun() const override { return true; }
    bool NeedTarget() const override { return false; }
    std::string AIResourceName() const override { return "skill_ai_mengpoblink"; }
    int32_t GetAmount() const override { return skill ? skill->GetAmount() : 0; }

    void OnInit() override {
        // A locked place is taken once, at init, and later uses return there wherever the unit has
        // been since. Otherwise OnSkillReady takes a new one before the jump.
        if (Row().isLockOriginalPos) originalPos = Position();
    }
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        const BlinkShurikenSkill& row = Row();
        data->SetDataValue("COUNT", 0);
        data->SetDataValue("FIRE_TIME", 0);
        // Dropped before the lookup, so that a failed search can't leave the skill of an earlier
        // use in place.
        skill = nullptr;
        if (row.excuseSkillId > 0) {
            const auto mind = MainData();
            const auto* other = mind ? mind->mSkillList.Find(row.excuseSkillId) : nullptr;
            if (!other) return LOG::logError("AI上未找到指定技能:" + std::to_string(row.excuseSkillId));
            skill = *other;
        }
        if (!row.isLockOriginalPos) originalPos = Position();
        // originalPos must be settled by now, since Position() would give the new place after the
        // jump.
        Put(owner, originalPos + Vector3(row.posOffset.x, row.posOffset.y, 0));
        Sender by(*this, owner);
        by.Scale = 1;
        if (row.effectId > 0) by.Show(row.effectId, originalPos + row.effectOffset, Once(row.effectId));
        if (row.tagEffectID > 0)
            by.Show(row.tagEffectID, originalPos, VK_Battle::LifeTimeComponent{.lifeTime = row.skillDuringTime});
        if (skill) skill->OnSkillReady(owner, data);
    }
    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        if (skill) skill->OnAttackBegin(owner, data);
    }
    bool DoSkill(Entity owner, BlackboardRef data, NodeRef node) override {
        if (skill) skill->DoSkill(owner, data, node);
        return true;
    }

    void Punish(Entity owner, const BlackboardRef& data) {
        const BlinkShurikenSkill& row = Row();
        const auto mind = MainData();
        mind->StopAI();
        Varnok::DamageResult stun;
        stun.options = Varnok::DamageOptions::Dizziness;
        stun.dizzinessData.duration = row.dizzyTime;
        Manager::AddBufferElement(owner, Varnok::DamageBufElement{stun});
        Manager::AddBufferElement(owner, VK_Battle::StatisticalBuffer{.disAbleControl = row.dizzyTime});
        if (row.dizzyAnimId > 0) Varnok::AnimFrameManager::ChangeRow(owner, row.dizzyAnimId, row.dizzyTime);
        // Stops the timer of an earlier punishment, which could otherwise restart the mind in the
        // middle of this one.
        AITimer::Stop(mDizzyTimer);
        mDizzyTimer = AITimer::ExWaitSecond(WholeSeconds(row.dizzyTime), [mind] {
            mind->RestartAI();
            AI::AIManager::RestartSkills(*mind, false);
        });
        // The blackboard gets milliseconds: a dizzyTime of 1.5 is stored as 1500.
        data->SetDataValue("RECOVERY_TIME", Engine::Truncate<int32_t>(row.dizzyTime * 1000));
    }
    void Clear() override {
        AITimer::Stop(mDizzyTimer);
        mUseCount = 0;
        skill = nullptr;
        BaseSkill::Clear();
    }

    Vector3 originalPos{};
    int32_t mUseCount = 0;
    Engine::Ref<BaseSkill> skill;  // that attacks
    Engine::Ref<AITimer> mDizzyTimer;
};
ENGINE_REGISTER(BlinkShurikenSkillAI, BaseSkill).Method("BlinkBack", &BlinkShurikenSkillAI::BlinkBack);

namespace AI::SkillAI {
namespace {

// On whom it has struck.
struct AssassinDomainTag {
    Entity attacker{};
    Vector3 attackPos{};
    double markTime = 0;
};

// Appears beside its target and strikes. When that one dies of it, it bursts, and the skill is ready again.
class AssassinDomainSkillAI final : public BaseSkill {
    const AssassinDomainSkill& Row() const { return Config<AssassinDomainSkill>(); }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const Entity target = GetTarget();
        const auto place = Aim::At(target);
        Sender by(*this, owner);
        if (!by || !place) return true;
        auto& chance = Engine::SharedRandom();
        // Drawn in a statement of its own because C++ doesn't fix the order in which arguments are
        // evaluated. This way x takes the first random number and y the second.
        const float x = chance.Float(-1, 1);
        Put(owner, *place + Vector3(x, chance.Float(-1, 1), 0));
        by.Scale = 1;
        by.Show(by.Effect, *place, Once(by.Effect), VK_Battle::FakeParentComponent{target, true, {}});
        Manager::AddBufferElement(
            target, VK_Battle::HitBuffer{VK_Battle::SkillUtils::CreateSkillDamageData(by.Attributes, by.Data, owner, {},
                                                                                      by.Against, *place),
                                         *place});
        if (!Row().extra) return true;
        // Set at once and not queued, so the mark can be found when the death caused by this
        // strike is reported.
        Manager::AddComponentImmediate(target, AssassinDomainTag{owner, *place, Engine::Time::Game()});
        // Opened with the first strike that needs it and then kept, so further strikes don't
        // subscribe again.
        if (!m_deaths)
            m_deaths.Open(VK_Battle::OnMonsterDie, [this](const VK_Battle::DeadEventData& death) { Burst(death); });
        return true;
    }
    // Hears of deaths that may have nothing to do with this skill, so the mark must exist, name
    // this owner and be at most half a second old. Marked at 10.0, a target that dies at 10.4
    // bursts; one that dies at 10.6 doesn't, and the cooldown stays as it is.
    void Burst(const VK_Battle::DeadEventData& death) {
        constexpr double OfTheStrike = 0.5;
        AssassinDomainTag mark;
        const Entity owner = OwnerEntity();
        if (!Manager::QueryComponent(death.mTarget, mark) || mark.attacker != owner
            || Engine::Time::Game() - mark.markTime > OfTheStrike)
            return;
        ResetCD();
        const Sender by(*this, owner);
        // The burst takes the place stored with the mark, where the target stood when it was
        // struck, even if it has moved since.
        Blast(by, Row().boomEffectId, mark.attackPos, by.Scale, Row().boomDamageRate);
    }
    // The callback holds a bare this, so the subscription must be closed before the skill goes
    // away.
    void OnDestroy() override {
        m_deaths.Close();
        BaseSkill::OnDestroy();
    }
    Subscription m_deaths;
};
ENGINE_REGISTER(AssassinDomainSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
