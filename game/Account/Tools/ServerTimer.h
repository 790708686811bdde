#pragma once

#include "game/Framework/Timers/Timer.h"

namespace VK_UI {

// Calls when that time, as messages give it, has come on the server's clock, however that is corrected meanwhile. Other
// timers stand still while the machine sleeps.
Engine::Ref<AI::Timer> WaitUntil(uint64_t timeStamp, Engine::Action<> call);

}  // namespace VK_UI
