/*
 * Looks at the server's clock again and again instead of waiting a fixed span, so corrections
 * count.
 */
#include "game/Account/Tools/ServerTimer.h"

#include "game/Account/Tools/ServerTime.h"

namespace VK_UI {

Engine::Ref<AI::Timer> WaitUntil(uint64_t timeStamp, Engine::Action<> call) {
    const auto look = [timeStamp, call = std::move(call)](const Engine::Ref<AI::Timer>& timer) {
        if (ServerTime::SecondsUntil(timeStamp) > 0) return;
        // Stopped first, so that no later look repeats the call.
        timer->Stop();
        call();
    };
    return AI::Timer::StartUpdate(1000, look, true, true);
}

}  // namespace VK_UI
