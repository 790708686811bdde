#pragma once

#include "game/Framework/Timers/Timer.h"

// The timers of behaviour trees and battles: as AI::Timer, on clocks that tick after those, with calls in seconds, and
// with the list of tree nodes that are about to start.
namespace AITIME {

// Something that starts shortly, but not within the call that asks for it: a node of a behaviour tree.
class IWaitStart {
public:
    virtual void StartOnTime() = 0;

protected:
    ~IWaitStart() = default;
};

class AITimer : public AI::Timer {
public:
    using LoopFunciton = std::function<void(const Engine::Ref<AITimer>& timer)>;

    static Engine::Ref<AITimer> WaitSecond(Engine::WaitTime milSecond, WaitFunciton waitFunction,
                                           bool bRealityTime = false);
    static Engine::Ref<AITimer> StartUpdate(Engine::WaitTime milSecond, LoopFunciton loopFunction,
                                            bool bFirstRunOnce = false, bool bRealityTime = false,
                                            Engine::WaitTime overMil = 0);
    static Engine::Ref<AITimer> WaitLateSecond(Engine::WaitTime milSecond, WaitFunciton waitFunction,
                                               bool bRealityTime = false);
    static Engine::Ref<AITimer> WaitMainThread(Engine::WaitTime milSecond, WaitFunciton waitFunction);

    // In seconds, of game time. These end with the battle: ExClearAllTimer stops all of them.
    static Engine::Ref<AITimer> ExWaitSecond(float second, WaitFunciton waitFunction);
    static Engine::Ref<AITimer> ExStartUpdate(float onceSecond, LoopFunciton loopAction, bool bFirstRunOnce = false,
                                              float overSecond = -1, bool bByGameTime = true);
    // -1 times: without end.
    static Engine::Ref<AITimer> ExStartUpdateTimes(float onceSecond, LoopFunciton loopAction,
                                                   bool bFirstRunOnce = false, int32_t loopTimes = -1,
                                                   bool bByGameTime = true);
    static void ExClearAllTimer();

    // Stops the timer, if there is one, and lets go of it.
    static void Stop(Engine::Ref<AITimer>& timer);
    void Stop() override;

    // Starts come in the order of asking, at the head of both clocks, and wait while the game pauses.
    static void AppendWaitStart(const Engine::InterfaceRef<IWaitStart>& node);
    static void ProcessWaitList();
    // Forgets the waiting starts and the timers in seconds.
    static void Clear();

protected:
    AI::TimeManager& Clock(bool bRealityTime) const override;

private:
    static Engine::Ref<AITimer> Collect(const Engine::Ref<AITimer>& timer);
    bool m_collected = false;  // stopped by ExClearAllTimer
};

class AIWaitTimer final : public AI::SingleTimer<AITimer> {
public:
    using SingleTimer::SingleTimer;
};
class AIUpdateWaitTimer final : public AI::RepeatedTimer<AITimer> {
public:
    using RepeatedTimer::RepeatedTimer;
};

class AITimeManager : public AI::TimeManager {
public:
    static AITimeManager* const Instance;
    void Process() override {
        AITimer::ProcessWaitList();
        TimeManager::Process();
    }

protected:
    size_t MostLateTimers() const override { return 100; }
};

class AIRealityTimeManager final : public AITimeManager {
public:
    static AIRealityTimeManager* const Instance;
    uint64_t NowTime() const override { return RealTime(); }
};

}  // namespace AITIME
