/*
 * Runs the timers of AITIME on two clocks of their own and starts queued nodes at the head of each
 * clock's pass. The static calls hand over to the AI::TimerStart templates, whose waits come back
 * through Clock to pick the game or real clock. Timers made in seconds also enter a shared set,
 * which holds them until they fire or stop, so that ExClearAllTimer can end them together. Nodes
 * gather in a second shared list that ProcessWaitList empties while game time runs.
 */
#include "game/Framework/Timers/AITimer.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"

namespace AITIME {

AITimeManager* const AITimeManager::Instance = new AITimeManager;
AIRealityTimeManager* const AIRealityTimeManager::Instance = new AIRealityTimeManager;

namespace {

using Starts = std::vector<Engine::InterfaceRef<IWaitStart>>;

// Never destroyed, so that what ends late can still leave them.
Starts& WaitingStarts() {
    static auto* starts = new Starts;
    return *starts;
}
std::unordered_set<Engine::Ref<AITimer>>& CollectedTimers() {
    static auto* timers = new std::unordered_set<Engine::Ref<AITimer>>;
    return *timers;
}

int32_t Milliseconds(float seconds) {
    return Engine::Truncate<int32_t>(seconds * 1000);
}

}  // namespace

Engine::Ref<AITimer> AITimer::WaitSecond(Engine::WaitTime milSecond, WaitFunciton waitFunction, bool bRealityTime) {
    return AI::TimerStart::Single<AIWaitTimer>(milSecond, std::move(waitFunction), bRealityTime);
}
Engine::Ref<AITimer> AITimer::StartUpdate(Engine::WaitTime milSecond, LoopFunciton loopFunction, bool bFirstRunOnce,
                                          bool bRealityTime, Engine::WaitTime overMil) {
    return AI::TimerStart::Repeated<AIUpdateWaitTimer, AIWaitTimer>(milSecond, std::move(loopFunction), bFirstRunOnce,
                                                                    bRealityTime, overMil);
}
Engine::Ref<AITimer> AITimer::WaitLateSecond(Engine::WaitTime milSecond, WaitFunciton waitFunction, bool bRealityTime) {
    return AI::TimerStart::SingleLate<AIWaitTimer>(milSecond, std::move(waitFunction), bRealityTime);
}
// This one waits on the game clock, while the call of the same name in AI::Timer takes real time
// unless told otherwise.
Engine::Ref<AITimer> AITimer::WaitMainThread(Engine::WaitTime milSecond, WaitFunciton waitFunction) {
    return AI::TimerStart::FromThread<AIWaitTimer>(milSecond, std::move(waitFunction), *AITimeManager::Instance);
}

AI::TimeManager& AITimer::Clock(bool bRealityTime) const {
    return bRealityTime ? *AIRealityTimeManager::Instance : *AITimeManager::Instance;
}

// ---- In seconds

Engine::Ref<AITimer> AITimer::Collect(const Engine::Ref<AITimer>& timer) {
    // The flag tells Stop that there is an entry in the set to take out.
    timer->m_collected = CollectedTimers().insert(timer).second;
    return timer;
}

Engine::Ref<AITimer> AITimer::ExWaitSecond(float second, WaitFunciton waitFunction) {
    auto timer = Engine::Make<AIWaitTimer>();
    // The call needs the timer's own address, so it is set after the timer is made. A bare pointer
    // will do, since the call runs only from within that timer, and it makes no cycle of
    // references.
    timer->SetCall([self = timer.Get(), call = std::move(waitFunction)] {
        CollectedTimers().erase(self);
        if (call) call();
    });
    // Waiting only queues the timer, so it cannot fire before Collect has put it into the set.
    timer->Wait(Milliseconds(second));
    return Collect(timer);
}

Engine::Ref<AITimer> AITimer::ExStartUpdate(float onceSecond, LoopFunciton loopAction, bool bFirstRunOnce,
                                            float overSecond, bool bByGameTime) {
    // The default overSecond of -1 becomes -1000 ms, and since only a positive limit sets an end,
    // the loop then runs until it is stopped.
    return Collect(StartUpdate(Milliseconds(onceSecond), std::move(loopAction), bFirstRunOnce, !bByGameTime,
                               Milliseconds(overSecond)));
}

Engine::Ref<AITimer> AITimer::ExStartUpdateTimes(float onceSecond, LoopFunciton loopAction, bool bFirstRunOnce,
                                                 int32_t loopTimes, bool bByGameTime) {
    // The counter is shared because the function is copied: the extra first run and the regular
    // loop hold a copy each. With loopTimes 3 and bFirstRunOnce, the first run counts as one and
    // two intervals follow.
    const auto counted = [loopAction = std::move(loopAction), loopTimes,
                          calls = std::make_shared<int32_t>(0)](const Engine::Ref<AITimer>& timer) {
        // The count starts at 1, so a loopTimes of 0 or -1 does not match it.
        const bool last = ++*calls == loopTimes;
        // Guarded, so that a failure in the last call does not skip the stop below. The count
        // would then pass loopTimes and the loop would go on.
        Engine::Guarded("timer", [&] {
            if (loopAction) loopAction(timer);
        });
        if (last) timer->StopLoop();
    };
    return ExStartUpdate(onceSecond, counted, bFirstRunOnce, -1, bByGameTime);
}

void AITimer::ExClearAllTimer() {
    // Stopping drops what the timers hold, which may stop others.
    for (const auto& timer : std::exchange(CollectedTimers(), {})) timer->Stop();
}

void AITimer::Stop(Engine::Ref<AITimer>& timer) {
    // The caller's handle is empty before the stop begins, so code that runs during it finds no
    // timer there.
    if (const auto stopped = std::exchange(timer, nullptr)) stopped->Stop();
}

void AITimer::Stop() {
    // The set may hold the last reference, and Timer::Stop still needs the object after the erase.
    const Engine::Ref<AITimer> keep = this;
    // During ExClearAllTimer this looks into the new, empty set and not into the one being walked.
    if (std::exchange(m_collected, false)) CollectedTimers().erase(keep);
    Timer::Stop();
}

// ---- Starts of nodes

void AITimer::AppendWaitStart(const Engine::InterfaceRef<IWaitStart>& node) {
    WaitingStarts().push_back(node);
}

void AITimer::ProcessWaitList() {
    if (WaitingStarts().empty() || Engine::Time::Scale() <= 0.001f) return;
    // What is asked for meanwhile waits for the next pass. Two lists change places, so that none is made anew.
    static auto* spare = new Starts;
    // The spare list brings its memory along, and clearing it before it goes back lets go of the
    // nodes but keeps that memory.
    Starts starting = std::exchange(*spare, {});
    starting.swap(WaitingStarts());
    for (const auto& node : starting)
        if (node) Engine::Guarded("start", [&] { node->StartOnTime(); });
    starting.clear();
    *spare = std::move(starting);
}

void AITimer::Clear() {
    // The nodes are held until the function returns, so they go only after the timers have
    // stopped.
    const Starts starts = std::exchange(WaitingStarts(), {});
    ExClearAllTimer();
}

}  // namespace AITIME
