#pragma once

#include "game/Minds/Skills/BaseSkill.h"

namespace AI::SkillAI {

// A skill that waits for something. When it has come, the unit uses the skill before all others.
class TriggerSkillAI : public Skill::BaseSkill {
public:
    // Waits for it anew: sets mbStartCondition when it comes.
    virtual void ReadyTrigger() = 0;

    bool IsTriggerSkill() const override { return true; }
    bool IsPassiveTriggering() const override { return true; }
    bool IsPriorityRun() const override { return mbStartCondition; }
    void BeginCD() override;
    void StartCD() override;
    void ResetCD() override;
    bool OnSkillFinish(Skill::BlackboardRef data) override;

protected:
    bool mbStartCondition = false;

private:
    int32_t mRunCount = 0;
    bool m_using = false;
};

// Waits until its unit has lost enough life.
class HpTriggerSkillAI : public TriggerSkillAI {
public:
    bool IsHpTriggerAutoSkill() const override { return true; }
    void ReadyTrigger() override;
    void Clear() override;

private:
    Engine::Ref<AITIME::AITimer> mWaitStartTimer;
};

}  // namespace AI::SkillAI
