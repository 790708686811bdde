#pragma once

#include <algorithm>
#include <functional>

#include "engine/Core/Task.h"
#include "game/Framework/Actors/MainManager.h"
#include "game/Framework/Timers/TimeManager.h"

namespace AI {

// Calls in milliseconds, despite some names, of game time or, on wish, of real time. Callbacks run on the main thread
// in the order of their due times, at the earliest in the next frame; one that fails is logged and disturbs no other.
//
//     auto timer = AI::Timer::WaitSecond(500, [self = Ref(this)] { self->Open(); });
//     timer->Stop();
//
// A pending timer lives without its handle. Main thread only, except for WaitMainThread.
class Timer : public Engine::Counted {
public:
    using WaitFunciton = Engine::Action<>;
    using LoopFunciton = Engine::Action<const Engine::Ref<Timer>&>;

    static Engine::Ref<Timer> WaitSecond(Engine::WaitTime milSecond, WaitFunciton waitFunction,
                                         bool bRealityTime = false);
    // Again and again, until it is stopped or `overMil` is over; once a frame at most. An interval of 0 means every
    // frame in real time, and 10 ms of game time. `bFirstRunOnce` adds a first call in the next frame.
    static Engine::Ref<Timer> StartUpdate(Engine::WaitTime milSecond, LoopFunciton loopFunction,
                                          bool bFirstRunOnce = false, bool bRealityTime = false,
                                          Engine::WaitTime overMil = 0);
    // From any thread.
    static Engine::Ref<Timer> WaitMainThread(Engine::WaitTime milSecond, WaitFunciton waitFunction,
                                             bool bRealityTime = true);
    // In the late pass of the frame. Repeated ones go on in game time.
    static Engine::Ref<Timer> WaitLateSecond(Engine::WaitTime milSecond, WaitFunciton waitFunction,
                                             bool bRealityTime = false);
    static Engine::Ref<Timer> StartLateUpdate(Engine::WaitTime milSecond, LoopFunciton loopFunction,
                                              bool bRealityTime = false);
    // Real time, whatever the clocks do.
    static Engine::Task<> Await(Engine::WaitTime mil) { return Engine::Tasks::Delay(mil); }
    static uint64_t NowTime() { return TimeManager::Instance->NowTime(); }

    // Final for timers made above; stopping again changes nothing.
    virtual void Stop();
    virtual void StopLoop() {}                     // stops repeated ones only
    virtual bool IsStop() const { return false; }  // also true once a single call has been made
    virtual void onTimer() = 0;

    // Waits anew.
    virtual void Wait(int32_t milSecond, bool bRealityTime = false);
    virtual void WaitLate(int32_t milSecond, bool bRealityTime = false);
    uint64_t GetOverTime() const { return mOverTime; }
    void SetOverTime(uint64_t milTime) { mOverTime = milTime; }

    // A number by which TimeManager::Instance finds it, until it is stopped.
    int32_t ID();
    void FreeIndex();

protected:
    ~Timer() override { FreeIndex(); }
    // The clocks that it waits on.
    virtual TimeManager& Clock(bool bRealityTime) const;

private:
    friend class TimerQueue;
    friend class TimeManager;
    uint64_t mOverTime = 0;
    int32_t mID = 0;
    TimerQueue* m_queue = nullptr;
    size_t m_place = 0;
};

// One call. `Family` is the base of a family of timers: this one, or that of the behaviour trees.
template <class Family>
class SingleTimer : public Family {
public:
    using WaitFunciton = Timer::WaitFunciton;
    explicit SingleTimer(WaitFunciton waitFunction = {}) : mWaitFun(std::move(waitFunction)) {}
    void SetCall(WaitFunciton waitFunction) { mWaitFun = std::move(waitFunction); }

    bool IsStop() const override { return mbStop; }
    void onTimer() override {
        if (std::exchange(mbStop, true)) return;
        if (const auto call = std::exchange(mWaitFun, nullptr)) call();
    }
    void Stop() override {
        if (std::exchange(mbStop, true)) return;
        Family::Stop();
        mWaitFun = nullptr;
    }

private:
    WaitFunciton mWaitFun;
    bool mbStop = false;
};

// Repeated calls.
template <class Family>
class RepeatedTimer : public Family, public Logic::IProcess {
public:
    using LoopFunciton = std::function<void(const Engine::Ref<Family>& timer)>;
    explicit RepeatedTimer(LoopFunciton loopFunction = {})
        : mLoop(loopFunction ? std::make_shared<LoopFunciton>(std::move(loopFunction)) : nullptr) {}

    void Process() override { update(); }
    void Wait(int32_t milSecond, bool bRealityTime = false) override {
        mOnceTime = milSecond;
        mbRealityTime = bRealityTime;
        if (milSecond <= 0 && bRealityTime)
            Logic::MainManager::Instance->Append(this);
        else
            Family::Wait(milSecond <= 0 ? 10 : milSecond, bRealityTime);
    }
    void onTimer() override {
        if (mbStop) return;
        // It goes on after a failure.
        struct Again {
            RepeatedTimer& Self;
            ~Again() {
                if (!Self.mbStop) Self.Wait(Self.mOnceTime, Self.mbRealityTime);
            }
        } again{*this};
        update();
    }
    bool IsStop() const override { return mbStop; }
    void StopLoop() override { Stop(); }
    void Stop() override {
        if (std::exchange(mbStop, true)) return;
        Logic::MainManager::Instance->Remove(this);
        Family::Stop();
        if (const auto end = std::exchange(mWaitStopTimer, nullptr)) end->Stop();
        mLoop = nullptr;
    }
    void SetWaitOver(int32_t overMil, bool bRealityTime) {
        mWaitStopTimer = Engine::Make<SingleTimer<Family>>([weak = Engine::Weak<RepeatedTimer>(this)] {
            if (const auto self = weak.Lock()) self->Stop();
        });
        mWaitStopTimer->Wait(overMil, bRealityTime);
    }

private:
    void update() {
        if (const auto loop = mLoop) (*loop)(this);  // which may stop it
    }

    std::shared_ptr<LoopFunciton> mLoop;
    Engine::Ref<Timer> mWaitStopTimer;
    int32_t mOnceTime = 1;
    bool mbRealityTime = false;
    bool mbStop = false;
};

class WaitTimer final : public SingleTimer<Timer> {
public:
    using SingleTimer::SingleTimer;
};
class UpdateWaitTimer final : public RepeatedTimer<Timer> {
public:
    using RepeatedTimer::RepeatedTimer;
};

// The ways in which both families start their timers.
namespace TimerStart {

template <class T>
Engine::Ref<T> Single(int32_t milSecond, Timer::WaitFunciton call, bool bRealityTime) {
    auto timer = Engine::Make<T>(std::move(call));
    timer->Wait(milSecond, bRealityTime);
    return timer;
}
template <class T>
Engine::Ref<T> SingleLate(int32_t milSecond, Timer::WaitFunciton call, bool bRealityTime) {
    auto timer = Engine::Make<T>(std::move(call));
    timer->WaitLate(milSecond, bRealityTime);
    return timer;
}
template <class T>
Engine::Ref<T> FromThread(int32_t milSecond, Timer::WaitFunciton call, TimeManager& clock) {
    auto timer = Engine::Make<T>(std::move(call));
    timer->SetOverTime(static_cast<uint64_t>(std::max(milSecond, 0)));
    clock.WaitFromThread(timer);
    return timer;
}
template <class T, class First>
Engine::Ref<T> Repeated(int32_t milSecond, typename T::LoopFunciton loop, bool bFirstRunOnce, bool bRealityTime,
                        int32_t overMil) {
    auto timer = Engine::Make<T>(loop);
    if (overMil > 0) timer->SetWaitOver(overMil, bRealityTime);
    timer->Wait(milSecond, bRealityTime);
    if (bFirstRunOnce)
        Single<First>(
            0,
            [timer, loop = std::move(loop)] {
                if (!timer->IsStop()) loop(timer);
            },
            bRealityTime);
    return timer;
}

}  // namespace TimerStart
}  // namespace AI
