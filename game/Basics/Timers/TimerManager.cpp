/*
 * Forwards the script versions of adding a timer to the two static controllers, which the inline
 * functions of the class share. Handler and arguments come by value and are moved on; the returned
 * id counts only for the clock that was used.
 */
#include "game/Basics/Timers/TimerManager.h"

#include "engine/Core/Value.h"

namespace Varnok {

TimerCommonController TimerManager::ms_CommonTimer;
TimerFrameController TimerManager::ms_FrameTimer;

uint32_t TimerManager::AddLuaTimer(uint32_t start, TimerDataBase::LuaFunc handler, int32_t interval,
                                   int32_t repeatCount, bool loop, std::vector<Engine::Value> args) {
    return ms_CommonTimer.AddLuaTimer(start, std::move(handler), interval, repeatCount, loop, std::move(args));
}
uint32_t TimerManager::AddFrameLuaTimer(uint32_t start, TimerDataBase::LuaFunc handler, int32_t interval,
                                        int32_t repeatCount, bool loop, std::vector<Engine::Value> args) {
    return ms_FrameTimer.AddLuaTimer(start, std::move(handler), interval, repeatCount, loop, std::move(args));
}

}  // namespace Varnok
