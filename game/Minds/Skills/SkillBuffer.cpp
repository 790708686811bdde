/*
 * Starts a buffer skill from a timer callback after its init and undoes it in Clear, with
 * mbStarted making sure that RemoveBuffer runs only after a start.
 */
#include "game/Minds/Skills/SkillBuffer.h"

ENGINE_REGISTER(AI::SkillBuffer, Skill::BaseSkill);

namespace AI {

void SkillBuffer::OnInit() {
    BaseSkill::OnInit();
    _mbCDFinish = false;
    const Engine::Ref self(this);
    AITIME::AITimer::ExWaitSecond(0, [self] {
        // The exchange stands last, so a stopped skill stays unmarked and Clear won't undo what
        // never began.
        if (!self || !self->IsValid() || self->IsStop() || std::exchange(self->mbStarted, true)) return;
        self->m_owner = self->OwnerEntity();
        self->InitStart(self->m_owner);
    });
    if (LifeTime() < 1) return;
    if (mClearTimer) mClearTimer->Stop();
    mClearTimer = Timer::WaitSecond(LifeTime(), [self] { self->Clear(); });
}

void SkillBuffer::Clear() {
    BaseSkill::Clear();
    for (auto* timer : {&mClearTimer, &mLoopUpdateTimer})
        if (const auto running = std::exchange(*timer, nullptr)) running->Stop();
    if (std::exchange(mbStarted, false)) RemoveBuffer(m_owner);
}

}  // namespace AI
