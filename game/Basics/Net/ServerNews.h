#pragma once

#include "game/Framework/Triggers/TriggerBus.h"

namespace Varnok {

// The server has answered or told something, so that the account may have changed. Signs of life don't count.
inline constexpr AI::Event<> ServerTold{"SERVER_TOLD"};

}  // namespace Varnok
