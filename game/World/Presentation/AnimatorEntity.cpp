/*
 * Ties an entity to the AnimatorManager that Awake creates when the object has an Animator. Most
 * commands pass through Tell, which does nothing without a manager. Callbacks gather in three
 * lists, each emptied as it is run, and two frame timers stand for the event and the end still to
 * be told.
 */
#include "game/World/Presentation/AnimatorEntity.h"

#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

void AnimatorEntity::Awake() {
    MovableEntity::Awake();
    if (const auto animator = Object().GetComponent<Engine::Animator>())
        m_AnimatorMgr = std::make_unique<AnimatorManager>(*this, animator);
    else
        LogManager::FormatError("AnimatorEntity {0} Animator component is null!", Name());
}

void AnimatorEntity::Initialize() {
    MovableEntity::Initialize();
    for (auto* list : {&m_BeginCallback, &m_EventCallback, &m_EndedCallback}) list->clear();
}

void AnimatorEntity::PostAwakeInitialize() {
    DefaultAnimatorUpdateMode();
}

void AnimatorEntity::OnDestroy() {
    // Pending timers are dropped without being run, and before Release, so neither is left to fire
    // after the manager has let go.
    StopInformAnimTimer(false);
    Tell(&AnimatorManager::Release);
    for (auto* list : {&m_BeginCallback, &m_EventCallback, &m_EndedCallback}) list->clear();
    MovableEntity::OnDestroy();
}

void AnimatorEntity::AttachObject(float) {
    LogManager::Error("AttachObject method should be invoked in the subclass of the AnimatorEntity!");
}
void AnimatorEntity::DetachObject() {
    LogManager::Error("DetachObject method should be invoked in the subclass of the AnimatorEntity!");
}

void AnimatorEntity::SetRealTime(bool on) {
    if (m_AnimatorMgr && m_AnimatorMgr->Animator()) m_AnimatorMgr->Animator()->RealTime = on;
}
void AnimatorEntity::DefaultAnimatorUpdateMode() {
    SetRealTime(false);
}
void AnimatorEntity::AnimatorNoPauseMode() {
    SetRealTime(true);
}

void AnimatorEntity::AnimatorStopMoving() {
    if (!m_AnimatorMgr) return;
    m_AnimatorMgr->Stop();
    LogManager::FormatDebug("AnimatorEntity {0} try stop moving position: {1}", Name(), Position());
}

void AnimatorEntity::AnimatorReset() {
    if (!m_AnimatorMgr) return;
    // Runs the pending timers first, so that what they tell comes before the stop and the reset.
    StopInformAnimTimer(true);
    ImmediateStop();
    m_AnimatorMgr->Reset();
}

void AnimatorEntity::StopInformAnimTimer(bool doTimer) {
    for (uint32_t* timer : {&m_EventTimerID, &m_EndedTimerID}) {
        // The ID is cleared before the timer runs, so a callback that starts the same timer again
        // keeps its new ID.
        const uint32_t id = std::exchange(*timer, 0);
        doTimer ? TimerManager::RemoveAndDoFrameTimer(id) : TimerManager::RemoveFrameTimer(id);
    }
}

void AnimatorEntity::Handle(std::vector<Callback>& list) {
    // The list is swapped out before the loop. A callback that adds another one fills the new
    // list, so the iteration isn't disturbed and the addition waits for the next call.
    for (const Callback& action : std::exchange(list, {}))
        if (action) action();
}

}  // namespace Varnok
