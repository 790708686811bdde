#pragma once

#include "game/Basics/Timers/TimerController.h"

namespace Varnok {

// The timers of the game, on two clocks: real time, and frame time, which advances with the fixed steps. An id belongs
// to the clock that gave it; 0 is no timer, and removing it does nothing.
//     m_timer = TimerManager::AddTimer(500, {this, &Panel::Hide});
//     TimerManager::AddTimer<int>(1000, StopSound, soundID);
// A timer that starts after 0 ms runs on the main thread in the next frame.
class TimerManager {
public:
    template <class... T>
    static uint32_t AddTimer(uint32_t start, typename TimerData<T...>::Action handler,
                             std::type_identity_t<T>... arguments, int32_t interval = 0, int32_t repeatCount = 0,
                             bool loop = false) {
        return ms_CommonTimer.AddTimer<T...>(start, std::move(handler), std::move(arguments)..., interval, repeatCount,
                                             loop);
    }
    template <class... T>
    static uint32_t AddFrameTimer(uint32_t start, typename TimerData<T...>::Action handler,
                                  std::type_identity_t<T>... arguments, int32_t interval = 0, int32_t repeatCount = 0,
                                  bool loop = false) {
        return ms_FrameTimer.AddTimer<T...>(start, std::move(handler), std::move(arguments)..., interval, repeatCount,
                                            loop);
    }
    static uint32_t AddLuaTimer(uint32_t start, TimerDataBase::LuaFunc handler, int32_t interval = 0,
                                int32_t repeatCount = 0, bool loop = false, std::vector<Engine::Value> args = {});
    static uint32_t AddFrameLuaTimer(uint32_t start, TimerDataBase::LuaFunc handler, int32_t interval = 0,
                                     int32_t repeatCount = 0, bool loop = false, std::vector<Engine::Value> args = {});

    static void RemoveTimer(uint32_t timerID) { ms_CommonTimer.RemoveTimer(timerID); }
    static void RemoveFrameTimer(uint32_t timerID) { ms_FrameTimer.RemoveTimer(timerID); }
    // Calls it once, now.
    static void RemoveAndDoTimer(uint32_t timerID) { ms_CommonTimer.RemoveAndDoTimer(timerID); }
    static void RemoveAndDoFrameTimer(uint32_t timerID) { ms_FrameTimer.RemoveAndDoTimer(timerID); }

    // Called by the driver: in every frame, and every 0.02 s of game time.
    static void Tick() { ms_CommonTimer.Tick(); }
    static void FrameTick() { ms_FrameTimer.Tick(); }

    // Without calling them.
    static void ClearCommonTimer() { ms_CommonTimer.Clear(); }
    static void ClearFrameTimer() { ms_FrameTimer.Clear(); }
    static void Clear() {
        ClearCommonTimer();
        ClearFrameTimer();
    }
    static void ResetCommonTimer() { ms_CommonTimer.Reset(); }
    static void ResetFrameTimer() { ms_FrameTimer.Reset(); }

private:
    static TimerCommonController ms_CommonTimer;
    static TimerFrameController ms_FrameTimer;
};

}  // namespace Varnok
