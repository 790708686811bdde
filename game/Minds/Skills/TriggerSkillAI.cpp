/*
 * Runs the cycle of a skill that waits for a condition. When a cooldown ends, ReadyTrigger starts
 * the wait, and the condition raises mbStartCondition, which IsPriorityRun hands on. StartCD marks
 * the skill as in use, and OnSkillFinish clears that mark and counts the use.
 */
#include "game/Minds/Skills/TriggerSkillAI.h"

#include "game/Framework/LOG.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"

ENGINE_REGISTER(AI::SkillAI::TriggerSkillAI, Skill::BaseSkill);
ENGINE_REGISTER(AI::SkillAI::HpTriggerSkillAI, AI::SkillAI::TriggerSkillAI);

namespace AI::SkillAI {

void TriggerSkillAI::BeginCD() {
    mbStartCondition = false;
    Wait(mBeginCDTimer, mSkillConfig->startCd, [self = Engine::Ref(this)] {
        self->mbBeginCDFinish = true;
        self->ReadyTrigger();
    });
}

void TriggerSkillAI::StartCD() {
    m_using = true;
    if (mSkillConfig->isSharedCD) return StartSharedCD([self = Engine::Ref(this)] { return self->CDTime(); });
    mbStartCondition = _mbCDFinish = false;
    Wait(mCDTimer, CDTime(), [self = Engine::Ref(this)] {
        self->_mbCDFinish = true;
        self->ReadyTrigger();
    });
}

// Of a use that came to nothing, which doesn't count.
void TriggerSkillAI::ResetCD() {
    // With m_using cleared, a later OnSkillFinish won't count this use. The wait starts again only
    // if the opening cooldown is over; otherwise BeginCD's timer will start it.
    BaseSkill::ResetCD();
    m_using = false;
    if (mbBeginCDFinish) ReadyTrigger();
}

bool TriggerSkillAI::OnSkillFinish(Skill::BlackboardRef data) {
    BaseSkill::OnSkillFinish(data);
    // It also comes when a skill is cleared; only uses count.
    if (!std::exchange(m_using, false) || mSkillConfig->RunCount() <= 0 || ++mRunCount != mSkillConfig->RunCount())
        return true;
    AITIME::AITimer::WaitSecond(0, [self = Engine::Ref(this)] {
        if (self && self->IsValid()) AIManager::RemoveSkill(self->OwnerEntity(), *self->SkillConfig());
    });
    return true;
}

void HpTriggerSkillAI::ReadyTrigger() {
    // Stopping the old timer first keeps two waits from running side by side.
    AITIME::AITimer::Stop(mWaitStartTimer);
    mWaitStartTimer = AITIME::AITimer::StartUpdate(200, [self = Engine::Ref(this)](const auto& timer) {
        if (!self || !self->IsValid()) return timer->Stop();
        Varnok::HealthComponent health;
        if (!Varnok::EntityCommonManager::QueryComponent(self->OwnerEntity(), health) || health.current < 1) return;
        // With a rate of 0.3 and a limit of 1000, life of 300 or less triggers. A unit below 1
        // life doesn't, but its timer goes on.
        const float most = self->SkillConfig()->StartByHpRate() * static_cast<float>(health.limit());
        if (most < static_cast<float>(health.current)) return;
        self->mbStartCondition = true;
        LOG::log(Engine::Format("成功触发技能：{0}，当前mbStartCondition为：True", self->SkillConfig()->id));
        timer->Stop();
    });
}

void HpTriggerSkillAI::Clear() {
    AITIME::AITimer::Stop(mWaitStartTimer);
    TriggerSkillAI::Clear();
}

}  // namespace AI::SkillAI
