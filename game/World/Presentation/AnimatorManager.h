#pragma once
// In reserve: for the animations of an AnimatorEntity.

#include <deque>
#include <memory>
#include <set>

#include "engine/Animation/Animator.h"
#include "engine/Scene/Routine.h"
#include "game/World/Presentation/AnimatorData.h"

namespace Varnok {

class AnimatorEntity;

// What the animators of entities have to know.
struct AnimatorParameters {
    static constexpr const char* LinearSpeed = "LinearSpeed";
    static constexpr const char* TurnSpeed = "TurnSpeed";
    static constexpr const char* Defence = "Defence";
    static constexpr const char* Left = "IsLeft";
    static constexpr const char* Reset = "Reset";
};

ENGINE_ENUM(AnimatorSpeedType, int32_t, Unkown = 0, Stop = 1, Walk = 11, Jogging, Sprint, Back, Horizontal, Defence,
            MaxID = 100)
ENGINE_ENUM(AnimatorHoldType, int32_t, Unkown = 0, Idle, Horizontal, MaxID = 100)
ENGINE_ENUM(AnimatorBasicType, int32_t, Unkown = 0, Rest = 11, Talk, Play, Drink, Drunkenness, Stupefaction, Injured,
            Therapy, Build, Work, Recruit, Guard, Defence, BattleAssist = 31, BattleMelee, BattleRange, BattleUnable,
            BattleWin, BattleLose, MaxID = 100)

// Callbacks without arguments are used again.
class AnimatorDataManager {
public:
    using Data = std::shared_ptr<AnimatorData<>>;
    static Data UseAnimatorData();
    static void NonuseAnimatorData(const Data& data) { ms_Queue.push_back(data); }
    // Whether who asks for the same animation again brings new callbacks.
    static bool NeedUpdateAnimatorData(int32_t animID) { return !ms_NoUpdateAnimID.contains(animID); }
    static void ClearAnimatorData() { ms_Queue.clear(); }
    static void Clear();

    static inline std::set<int32_t> ms_NoUpdateAnimID;

private:
    static inline std::deque<Data> ms_Queue;
};

// The animator of an entity: which animation it plays, and what happens during it and at its end. The callers choose
// the numbers of animations; 0 is none. Without an animator nothing moves.
class AnimatorManager {
public:
    using Callback = Engine::Delegate<void()>;

    AnimatorManager(const AnimatorEntity& entity, Engine::Ref<Engine::Animator> animator);

    // What the animation before had still to call is called now. For the one that plays already, the new callbacks take
    // the place of the old ones, which are called.
    void AddAnimation(int32_t animID, const Callback& callEvent, const Callback& ended);
    // With arguments for the callback at the end. Nothing for the animation that plays already.
    template <class First, class... T>
    void AddAnimation(int32_t animID, const Callback& callEvent, const Engine::Delegate<void(First, T...)>& ended,
                      std::type_identity_t<First> first, std::type_identity_t<T>... arguments) {
        if (animID == m_CurrentAnim) return;
        const auto data = std::make_shared<AnimatorData<First, T...>>();
        data->Arguments = {std::move(first), std::move(arguments)...};
        data->Enter(this, animID, callEvent, ended);
        Begin(animID, data);
    }
    void AnimatorEvent();  // the animation has reached its event
    void AnimatorEnded();

    bool IsTriggering() const { return m_Triggering; }
    const Engine::Ref<Engine::Animator>& Animator() const { return m_Animator; }
    void SetBool(const std::string& parameter, bool value) { Set("Bool", parameter, value); }
    void SetFloat(const std::string& parameter, float value) { Set("Float", parameter, value); }
    void SetInteger(const std::string& parameter, int32_t value) { Set("Integer", parameter, value); }
    void SetTrigger(const std::string& parameter);

    void Reset();    // to the first animation
    void Release();  // for the end of the entity

    bool IsRootMotionOn() const { return m_Animator && m_Animator->MovesObject; }
    void RootMotionOn() { SetRootMotion(true); }
    void RootMotionOff() { SetRootMotion(false); }

    float Speed() const { return m_Animator ? m_Animator->Player.Speed : 1; }
    void ChangeAnimatorSpeed(float speed);
    void Pause() { ChangeAnimatorSpeed(0); }
    void Resume() { ChangeAnimatorSpeed(1); }
    void ImmediateSpeed(float speed);  // of walking
    void StopOnlyLinear();
    void Stop();
    void Left() { Turn(true); }
    void Right() { Turn(false); }

    // Others have made it play these.
    void InformSpeed(AnimatorSpeedType speed) { m_CurrentSpeedID = speed; }
    void InformHold(AnimatorHoldType hold);
    void InformAnimation(int32_t animID);
    void InformAnimation(AnimatorBasicType anim) { InformAnimation(static_cast<int32_t>(anim)); }
    void EndCurrentAnim() { m_CurrentAnim = 0; }

    // How far it has to turn: 1 is a right angle to the right.
    float CalculateTurnByPos(Engine::Vector3 position);
    float CalculateTurnByDir(Engine::Vector3 direction);

    void ShowAnimationDebug() const;

private:
    void Begin(int32_t animID, std::shared_ptr<AnimatorDataBase> data);
    void LeaveData();
    void Set(const char* kind, const std::string& parameter, double value);
    void SetRootMotion(bool on);
    void Turn(bool left);

    bool m_Triggering = false;
    AnimatorSpeedType m_CurrentSpeedID{};
    AnimatorHoldType m_CurrentHold{};
    int32_t m_CurrentAnim = 0;
    std::shared_ptr<AnimatorDataBase> m_CurrentData;
    const AnimatorEntity& m_Entity;
    const Engine::Ref<Engine::Animator> m_Animator;
};

// Tells when an animator plays something else. The owner runs one of these as a routine; they look at each fixed step.
class MecanimEvent final : public Engine::Counted {
public:
    explicit MecanimEvent(Engine::Ref<Engine::Animator> animator) : m_Animator(std::move(animator)) {}
    // The clip that it has left; clips follow each other at once, so that the second argument, for a fade, is false.
    Engine::Routine CheckAnimationChange(Engine::Delegate<void(std::string, bool)> changed);
    // Each time that the current clip has had its length: its number, and whether it repeats.
    Engine::Routine CheckAnimationChange(Engine::Delegate<void(int32_t, bool)> changed);

private:
    const Engine::Ref<Engine::Animator> m_Animator;
};

}  // namespace Varnok
