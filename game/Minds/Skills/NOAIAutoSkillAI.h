#pragma once

#include "game/Minds/Skills/SkillBuffer.h"

namespace Skill {

// Calls volleys: each time, all soldiers of an occupation use the same skill, whatever their minds are about.
class NOAIAutoSkillAI final : public AI::SkillBuffer {
public:
    // At once and after each of the skill's fire intervals, turning by an angle; one more goes with the second.
    void AddDoSkillTimer(int32_t skillID, int32_t intNum, float floatNum);
    void Clear() override;

private:
    void InitStart(Entity) override {}
    std::vector<Engine::Ref<AITIME::AITimer>> mTimerList;
};

}  // namespace Skill
