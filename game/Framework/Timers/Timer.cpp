/*
 * Provides the timers of AI::Timer and the waiting that both families share. The static calls make
 * a timer and start it; Wait and WaitLate then turn the delay into a due time on the clock that
 * Clock picks, and put the timer into that clock's normal or late queue. When it is due, the clock
 * calls onTimer, and repeated timers wait again from there. A late repeated timer without an
 * interval registers with MainManager instead of waiting in a queue.
 */
#include "game/Framework/Timers/Timer.h"

namespace AI {
namespace {

// Repeated calls in the late pass.
class LateUpdateWaitTimer final : public Timer, public Logic::ILateUpdate {
public:
    explicit LateUpdateWaitTimer(LoopFunciton loopFunction) : mLoop(std::move(loopFunction)) {}

    void LateUpdate() override {
        // The argument is a temporary reference, which keeps the timer alive even if the loop
        // drops all others.
        if (mLoop) mLoop(this);
    }
    void Wait(int32_t milSecond, bool bRealityTime) override {
        mOnceTime = milSecond;
        if (milSecond <= 0 && bRealityTime)
            Logic::MainManager::Instance->AppendLateUpdate(this);
        else
            Timer::WaitLate(milSecond <= 0 ? 10 : milSecond, bRealityTime);
    }
    void WaitLate(int32_t milSecond, bool bRealityTime) override {
        mOnceTime = milSecond;
        if (milSecond <= 0)
            Logic::MainManager::Instance->AppendLateUpdate(this);
        else
            Timer::WaitLate(milSecond, bRealityTime);
    }
    void onTimer() override {
        // It may have been stopped after the clock had already taken it out for this pass.
        if (mbStop) return;
        Engine::Guarded("late timer", [this] { LateUpdate(); });
        // Waits on in game time whatever the first wait was: an interval of 200 started in real
        // time has 200 ms of real time first, then 200 ms of game time each. Wait is overridden
        // above, so it stays in the late pass.
        if (!mbStop) Wait(mOnceTime, false);
    }
    bool IsStop() const override { return mbStop; }
    void StopLoop() override { Stop(); }
    void Stop() override {
        // Set first, so that an onTimer under way does not wait again. The timer may be with
        // MainManager or in a queue, so it leaves both.
        mbStop = true;
        Logic::MainManager::Instance->RemoveLateUpdate(this);
        Timer::Stop();
    }

private:
    // Const, so Stop leaves it in place, and a loop that stops its own timer is not destroyed
    // while it runs.
    const LoopFunciton mLoop;
    int32_t mOnceTime = 1;
    bool mbStop = false;
};

}  // namespace

Engine::Ref<Timer> Timer::WaitSecond(Engine::WaitTime milSecond, WaitFunciton waitFunction, bool bRealityTime) {
    return TimerStart::Single<WaitTimer>(milSecond, std::move(waitFunction), bRealityTime);
}
Engine::Ref<Timer> Timer::StartUpdate(Engine::WaitTime milSecond, LoopFunciton loopFunction, bool bFirstRunOnce,
                                      bool bRealityTime, Engine::WaitTime overMil) {
    return TimerStart::Repeated<UpdateWaitTimer, WaitTimer>(milSecond, std::move(loopFunction), bFirstRunOnce,
                                                            bRealityTime, overMil);
}
Engine::Ref<Timer> Timer::WaitMainThread(Engine::WaitTime milSecond, WaitFunciton waitFunction, bool bRealityTime) {
    return TimerStart::FromThread<WaitTimer>(milSecond, std::move(waitFunction),
                                             bRealityTime ? *RealityTimeManager::Instance : *TimeManager::Instance);
}
Engine::Ref<Timer> Timer::WaitLateSecond(Engine::WaitTime milSecond, WaitFunciton waitFunction, bool bRealityTime) {
    return TimerStart::SingleLate<WaitTimer>(milSecond, std::move(waitFunction), bRealityTime);
}
Engine::Ref<Timer> Timer::StartLateUpdate(Engine::WaitTime milSecond, LoopFunciton loopFunction, bool bRealityTime) {
    auto timer = Engine::Make<LateUpdateWaitTimer>(std::move(loopFunction));
    timer->WaitLate(milSecond, bRealityTime);
    return timer;
}

TimeManager& Timer::Clock(bool bRealityTime) const {
    return bRealityTime ? *RealityTimeManager::Instance : *TimeManager::Instance;
}

void Timer::Wait(int32_t milSecond, bool bRealityTime) {
    TimeManager& clock = Clock(bRealityTime);
    // A negative delay counts as 0. At 12000, a wait of 500 is due at 12500 and one of -5 at
    // 12000.
    mOverTime = clock.NowTime() + static_cast<uint64_t>(std::max(milSecond, 0));
    clock.WaitTime(this);
}
void Timer::WaitLate(int32_t milSecond, bool bRealityTime) {
    TimeManager& clock = Clock(bRealityTime);
    mOverTime = clock.NowTime() + static_cast<uint64_t>(std::max(milSecond, 0));
    clock.WaitLateTime(this);
}
void Timer::Stop() {
    FreeIndex();
    // The queue may hold the last reference, so nothing here touches the timer afterwards.
    TimerQueue::Remove(*this);
}

int32_t Timer::ID() {
    // Registered on first request, and with TimeManager::Instance whatever clock the timer waits
    // on, so that numbers are unique across clocks. Asking after a stop registers it again.
    if (mID < 1) mID = TimeManager::Instance->IndexTimer(*this);
    return mID;
}
void Timer::FreeIndex() {
    // The number is reset as it is handed back, so the destructor after a Stop does nothing more.
    if (mID > 0) TimeManager::Instance->FreeIndex(std::exchange(mID, 0), *this);
}

}  // namespace AI
