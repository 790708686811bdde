#pragma once

#include "game/Framework/Timers/Timer.h"

namespace Varnok {

// The clock of the battle, by which monsters and items come. It stands still before the battle starts and in pauses,
// and runs as fast as monsters are to come. Main thread only.
class BattleTimerManger final : public AI::TimeManager, public Logic::IProcess {
public:
    static BattleTimerManger* const Instance;

    // The frame moves it as long as the scene of a battle is open.
    static void Join();
    static void Leave();

    static bool IsStartBattle() { return mbStartBattle; }
    static void StartBattle() { mbStartBattle = true; }
    static void StopAll();  // forgets who waits, too
    static void Clear() { Instance->TimeManager::Clear(); }
    static void ResetBattleTime() { Instance->mBattleTime = 0; }

    // At that time of the battle, which isn't a delay; in the next frame when it is over already.
    static Engine::Ref<AI::Timer> Wait(float gameSecondTime, AI::Timer::WaitFunciton waitFunciton);

    uint64_t NowTime() const override;
    void Process() override;

private:
    static inline bool mbStartBattle = false;
    double mBattleTime = 0;  // seconds
};

// What one part of the battle waits for, so that it can give up all of it at once.
class BattleWaits {
public:
    void At(float gameSecondTime, AI::Timer::WaitFunciton call) {
        std::erase_if(m_timers, [](const auto& timer) { return timer->IsStop(); });
        m_timers.push_back(BattleTimerManger::Wait(gameSecondTime, std::move(call)));
    }
    void Stop() {
        for (const auto& timer : std::exchange(m_timers, {})) timer->Stop();
    }

private:
    std::vector<Engine::Ref<AI::Timer>> m_timers;
};

}  // namespace Varnok
