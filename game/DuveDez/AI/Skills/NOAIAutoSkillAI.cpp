/*
 * Builds a skill from its config row and lets timers fire it, and stops those timers when the
 * buffer is cleared.
 */
#include "game/DuveDez/AI/Skills/NOAIAutoSkillAI.h"

ENGINE_REGISTER(Skill::NOAIAutoSkillAI, AI::SkillBuffer);

namespace Skill {

void NOAIAutoSkillAI::AddDoSkillTimer(int32_t skillID, int32_t intNum, float floatNum) {
    const auto* row = SkillConfig::Get(skillID);
    const auto skill = row ? Engine::Cast<BaseSkill>(row->CreateSkill()) : nullptr;
    if (!skill) return;
    skill->SetActor(mActor);
    skill->SetConfig(*row);
    const float interval = skill->GetFireInterval();
    const auto call = [&](float seconds, float angle) {
        mTimerList.push_back(
            AITIME::AITimer::ExWaitSecond(seconds, [skill, intNum, angle] { skill->DoSkillByOther(intNum, angle); }));
    };
    // With intNum 3, floatNum 10 and an interval of 0.5 this sets 0, 0.5 and 1 second with angles
    // 10, 20 and 30.
    for (int32_t i = 0; i < intNum; ++i) call(interval * static_cast<float>(i), floatNum * static_cast<float>(i + 1));
    call(interval, floatNum);
}

void NOAIAutoSkillAI::Clear() {
    // The member is emptied first, so the loop walks a list of its own.
    for (const auto& timer : std::exchange(mTimerList, {})) timer->Stop();
    SkillBuffer::Clear();
}

}  // namespace Skill
