#pragma once

#include "engine/Animation/Animator.h"
#include "engine/Core/Enum.h"
#include "engine/Core/Type.h"
#include "engine/Scene/SceneObject.h"

// Components that know how the animator of an object is told what to do. Without an animator they do nothing.
namespace Varnok {

// The speed of an animator: the object's own or the first one below it, unless the template names another.
class AnimatorUser : public Engine::Component {
public:
    const Engine::Ref<Engine::Animator>& GetAnimator() const { return m_Animator; }
    void ResetSpeed() { AnimSpeedChange(m_AnimSpeed); }  // as it was at the start
    void AnimSpeedChange(float speed);
    void AnimSpeedZoom(float multiplier);
    void Awake() override;

    Engine::Ref<Engine::Animator> m_Animator;

private:
    float m_AnimSpeed = 1;
};

// Knows the animations of its object by small numbers.
class AnimDataStorer final : public AnimatorUser {
public:
    ENGINE_NESTED_ENUM(ParameterMode, int32_t, Trigger = 0, Bool = 1, Integer = 2, Float = 3)
    // What an animation writes into the animator.
    struct AnimData {
        bool record = false;  // it becomes the current one, and isn't started again while it is
        bool paramBool = false;
        ParameterMode mode = ParameterMode::Trigger;
        int32_t animID = -1, paramInt = 0;
        float paramFloat = 0;
        std::string name;  // of the parameter
        ENGINE_RECORD(AnimData, record, paramBool, mode, animID, paramInt, paramFloat, name)
    };

    // By number. A value counts only where the animation has a parameter of its kind.
    void AnimTrigger(int32_t animID) { Apply(animID, ParameterMode::Trigger, 0); }
    void AnimTrigger(int32_t animID, bool value) { Apply(animID, ParameterMode::Bool, value); }
    void AnimTrigger(int32_t animID, int32_t value) { Apply(animID, ParameterMode::Integer, value); }
    void AnimTrigger(int32_t animID, float value) { Apply(animID, ParameterMode::Float, value); }
    void AutoTrigger(int32_t animID);  // with the value that its data holds
    void ResetTrigger();
    void ResetID() { m_CurrentID = -1; }

    // Past the numbers.
    void DirectBool(const std::string& name, bool value) { Write(name, ParameterMode::Bool, value); }
    void DirectInteger(const std::string& name, int32_t value) { Write(name, ParameterMode::Integer, value); }
    void DirectFloat(const std::string& name, float value) { Write(name, ParameterMode::Float, value); }
    void DirectTrigger(const std::string& name) { Write(name, ParameterMode::Trigger, 0); }

    void Awake() override;
    void OnDestroy() override { m_Anims.clear(); }

    std::string m_Reset = "Reset";      // a trigger
    std::vector<AnimData> m_AnimDatas;  // read at the start
    ENGINE_RECORD(AnimDataStorer, m_Animator, m_Reset, m_AnimDatas)

private:
    const AnimData* Startable(int32_t animID) const;
    void Apply(int32_t animID, ParameterMode mode, double value);
    void Write(const std::string& name, ParameterMode mode, double value);

    int32_t m_CurrentID = -1;
    std::unordered_map<int32_t, AnimData> m_Anims;
};

// Base of components that animate their object.
class AnimBaseAssistor : public Engine::Component {
public:
    void Awake() override;

    void AnimSpeedReset();
    void AnimSpeedChange(float speed);
    void AnimSpeedZoom(float multiplier);
    void AnimReset();
    template <class... A>
    void AnimPlay(int32_t animID, A... value) {
        if (m_Storer) m_Storer->AnimTrigger(animID, value...);
    }

    Engine::Ref<AnimDataStorer> m_Storer;
    ENGINE_RECORD(AnimBaseAssistor, m_Storer)
};

// The parameters that all animators have.
struct AnimParameters {
    static const int32_t Reset, Idle, Listen, Walk, Run, Welcome;
};

// Fires triggers so that only the last one waits. The animations' own events call it, too.
class AnimTriggerAssistor final : public AnimatorUser {
public:
    void AnimTrigger(int32_t hash);
    void TriggerReset() { AnimTrigger(AnimParameters::Reset); }
    void TriggerIdle() { AnimTrigger(AnimParameters::Idle); }
    void ResetLastTrigger();
    void ResetID() { m_LastID = -1; }
    ENGINE_RECORD(AnimTriggerAssistor, m_Animator)

private:
    int32_t m_LastID = -1;
};

class IAnimEvent {
public:
    virtual ~IAnimEvent() = default;
    virtual void EventFunction() = 0;
};

// Hands an event of its own animation on to another object.
class AnimEventAdapter final : public Engine::Component {
public:
    void Awake() override;
    void OnDestroy() override;
    void EventFunction();

    Engine::Ref<Engine::SceneObject> m_Go;
    ENGINE_RECORD(AnimEventAdapter, m_Go)

private:
    IAnimEvent* m_Event = nullptr;  // of m_Go
};

}  // namespace Varnok
