#pragma once
// In reserve: for scenes whose units are objects with an Animator.

#include "game/World/Presentation/AnimatorManager.h"
#include "game/World/Presentation/MovableEntity.h"

namespace Varnok {

// An entity with an Animator beside it, which its AnimatorMgr drives. Without one, nothing of it moves.
class AnimatorEntity : public MovableEntity {
public:
    using Callback = AnimatorManager::Callback;

    void Awake() override;
    void Initialize() override;
    void PostAwakeInitialize() override;
    void OnDestroy() override;
    void FreezeImpl() override { PauseAnimatorSpeed(); }
    void UnfreezeImpl() override { ResumeAnimatorSpeed(); }
    virtual void FreezeRelated(uint32_t /*resumeTime*/) {}
    // Other objects on it; the kinds that carry some say how.
    virtual void AttachObject(float lerpFactor);
    virtual void DetachObject();

    AnimatorManager* AnimatorMgr() const { return m_AnimatorMgr.get(); }
    bool AnimatorNoTriggering() const { return m_AnimatorMgr && !m_AnimatorMgr->IsTriggering(); }

    void DefaultAnimatorUpdateMode();  // stands still in a pause
    void AnimatorNoPauseMode();
    void AnimatorRight() { Tell(&AnimatorManager::Right); }
    void AnimatorLeft() { Tell(&AnimatorManager::Left); }
    void DefaultAnimatorSide() { AnimatorRight(); }
    void ResumeAnimatorSpeed() { Tell(&AnimatorManager::Resume); }
    void DefaultAnimatorSpeed() { ResumeAnimatorSpeed(); }
    void PauseAnimatorSpeed() { Tell(&AnimatorManager::Pause); }
    void ChangeAnimatorSpeed(float speed) { Tell(&AnimatorManager::ChangeAnimatorSpeed, speed); }
    void AnimatorEvent() { Tell(&AnimatorManager::AnimatorEvent); }
    void AnimatorEnded() { Tell(&AnimatorManager::AnimatorEnded); }
    void AnimatorSpeedImmediate(float speed) { Tell(&AnimatorManager::ImmediateSpeed, speed); }
    void AnimatorSpeed(AnimatorSpeedType speedID) { Tell(&AnimatorManager::InformSpeed, speedID); }
    void AnimatorInformHold(AnimatorHoldType holdAnim) { Tell(&AnimatorManager::InformHold, holdAnim); }
    void AnimatorCalculateTurnByPos(Vector3 position) { Tell(&AnimatorManager::CalculateTurnByPos, position); }
    void AnimatorCalculateTurnByDir(Vector3 direction) { Tell(&AnimatorManager::CalculateTurnByDir, direction); }
    void AnimatorStopMoving();
    // What is still to be told is told now.
    void AnimatorReset();
    // Or dropped, without `doTimer`.
    void StopInformAnimTimer(bool doTimer);

    // Called once, and only kept after Initialize.
    void AddBeginCallback(const Callback& action) { Add(m_BeginCallback, action); }
    void AddEventCallback(const Callback& action) { Add(m_EventCallback, action); }
    void AddEndedCallback(const Callback& action) { Add(m_EndedCallback, action); }

protected:
    void HandleBegin() { Handle(m_BeginCallback); }
    void HandleEvent() { Handle(m_EventCallback); }
    void HandleEnded() { Handle(m_EndedCallback); }

    uint32_t m_EventTimerID = 0, m_EndedTimerID = 0;  // frame timers that will tell of them

private:
    template <class R, class... P, class... A>
    void Tell(R (AnimatorManager::*what)(P...), A... arguments) {
        if (m_AnimatorMgr) (m_AnimatorMgr.get()->*what)(arguments...);
    }
    void SetRealTime(bool on);
    void Add(std::vector<Callback>& list, const Callback& action) const {
        if (Steering()) list.push_back(action);
    }
    static void Handle(std::vector<Callback>& list);

    std::unique_ptr<AnimatorManager> m_AnimatorMgr;
    std::vector<Callback> m_BeginCallback, m_EventCallback, m_EndedCallback;
};

}  // namespace Varnok
