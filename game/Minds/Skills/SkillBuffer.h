#pragma once

#include "game/Minds/Skills/BaseSkill.h"

namespace AI {

// A skill that changes something for as long as the unit has it, or for a time. What InitStart does, RemoveBuffer takes
// back, once:
//
//     class FlyBufferSkillAI : public SkillBuffer {
//         void InitStart(Entity owner) override { Manager::AddTag<FlyTag>(owner); }
//         void RemoveBuffer(Entity owner) override { Manager::RemoveTag<FlyTag>(owner); }
//     };
class SkillBuffer : public Skill::BaseSkill {
public:
    using Entity = Engine::Entity;

    virtual void InitStart(Entity owner) = 0;
    virtual void RemoveBuffer(Entity /*owner*/) {}
    virtual int32_t LifeTime() const { return 0; }  // milliseconds; 0 without end

    bool IsPassiveTriggering() const override { return true; }
    std::string AIResourceName() const override { return "skill_ai_empty"; }
    void OnInit() override;
    void StartCD() override { _mbCDFinish = false; }  // it is never used like others
    void Clear() override;

protected:
    Engine::Ref<Timer> mLoopUpdateTimer;  // for what it does again and again

private:
    Engine::Ref<Timer> mClearTimer;
    bool mbStarted = false;
    Entity m_owner;  // whom it has changed
};

}  // namespace AI
