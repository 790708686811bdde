/*
 * Sends borrowed effects back to the default pool when a timer ends, a pointer is let go or the
 * server's clock reaches a moment. The pool's OnBorrow message starts the waiting; when the moment
 * comes, Return hands the copy to the pool, whose OnRevert message ends the waiting.
 */
#include "game/World/Effects/EffectReverts.h"

#include "engine/App/Application.h"
#include "engine/Input/Input.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {
namespace {

using Clock = SynchronizationTimeManager;

// Does nothing without a default pool. Several components of one copy may call it, since a second
// return changes nothing.
void Return(Engine::Component& effect) {
    if (const auto pool = EffectPoolManager::DefaultPool()) pool->Revert(&effect.Object());
}

// The messages of the pools.
template <class T, class Base>
bool Register() {
    // The pool's messages are matched by these names, so a new component of this kind needs an
    // entry in the list below.
    Engine::Register<T, Base>().Method("OnBorrow", &T::OnBorrow).Method("OnRevert", &T::OnRevert);
    return true;
}
[[maybe_unused]] const bool s_registered[] = {
    Register<EffectRevert, Engine::Component>(),         Register<EffectMouseUpRevert, Engine::Component>(),
    Register<EffectServerSyncBase, Engine::Component>(), Register<EffectServerSyncRevert, EffectServerSyncBase>(),
    Register<EffectAnimRevert, EffectServerSyncBase>(),
};

}  // namespace

void EffectRevert::SetRevertDelay(uint32_t delay) {
    if (delay > 0) m_RevertDelay = delay;
}
// Stops a timer left from an earlier borrow, so that at most one is pending. The callback holds a
// reference to the component, which keeps it alive until then.
void EffectRevert::OnBorrow() {
    OnRevert();
    mWaitRevertTimer =
        AI::Timer::WaitSecond(static_cast<int32_t>(m_RevertDelay), [self = Engine::Ref(this)] { Return(*self); });
}
// The member is emptied before Stop, so a repeated call, say from OnDisable after the message,
// finds no timer.
void EffectRevert::OnRevert() {
    if (const auto timer = std::exchange(mWaitRevertTimer, nullptr)) timer->Stop();
}

// Only tags above 0 listen to the event; tag 0 is handled in Update, and a negative tag by
// neither.
void EffectMouseUpRevert::OnBorrow() {
    if (m_Tag > 0)
        EventDispatcher::AddEventListener(Events::EffectEvent::MouseUpRevert, {this, &EffectMouseUpRevert::MouseUp});
}
void EffectMouseUpRevert::OnRevert() {
    EventDispatcher::RemoveEventListener(Events::EffectEvent::MouseUpRevert, {this, &EffectMouseUpRevert::MouseUp});
}
void EffectMouseUpRevert::MouseUp(int32_t playerTag) {
    if (playerTag == m_Tag) Return(*this);
}
void EffectMouseUpRevert::Update() {
    if (m_Tag != 0 || !Engine::Application::Player()[Engine::PointerButton::Left].Up) return;
    Return(*this);
    NetworkMessageManager::SendEffectRevert();
}

void EffectServerSyncBase::RevertImpl() {
    Return(*this);
}

// A server time that has already passed ends the effect in its first Update.
void EffectServerSyncRevert::UpdateImpl() {
    if (Clock::GetServerTime() >= m_ServerTime) RevertImpl();
}

// m_ServerTime must be set by now, as the start of the end animation is computed here once: with
// m_ServerTime 100 and m_RevertAnimTime 1.5 it is 98.5. A m_BorrowAnimDelay of 0.5 becomes a timer
// of 500.
void EffectAnimRevert::OnBorrow() {
    EffectServerSyncBase::OnBorrow();
    m_CheckRevertAnim = m_RevertAnim >= 0 && m_RevertAnimTime > 0;
    m_RevertAnimServerTime = m_ServerTime - m_RevertAnimTime;
    if (m_BorrowAnim >= 0 && m_BorrowAnimDelay > 0)
        TimerManager::AddTimer<int32_t>(static_cast<uint32_t>(m_BorrowAnimDelay * 1000),
                                        {this, &EffectAnimRevert::AnimPlay}, m_BorrowAnim);
    else
        AnimPlay(m_BorrowAnim);
}
void EffectAnimRevert::OnRevert() {
    EffectServerSyncBase::OnRevert();
    m_CheckRevertAnim = false;
}
void EffectAnimRevert::UpdateImpl() {
    const float now = Clock::GetServerTime();
    // The flag lets the animation start once per borrow. If a long frame jumps past both moments,
    // it is triggered and the copy goes back in the same Update.
    if (m_CheckRevertAnim && now >= m_RevertAnimServerTime) {
        m_CheckRevertAnim = false;
        AnimPlay(m_RevertAnim);
    }
    if (now >= m_ServerTime) RevertImpl();
}
// A negative id stands for no animation, so callers needn't check it.
void EffectAnimRevert::AnimPlay(int32_t animID) {
    if (m_AnimStorer && animID >= 0) m_AnimStorer->AnimTrigger(animID);
}

}  // namespace Varnok
