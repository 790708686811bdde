#pragma once

#include <cstdint>
#include <string>

#include "engine/Core/Date.h"

namespace VK_UI {

// When a player may play, by his age: those under 16 never, those of 16 and 17 from 20:00 to 21:00 before and on free
// days, all others always.
struct PlayTime {
    bool Allowed = true;
    std::string Notice;       // for the player; may be empty
    int64_t SecondsLeft = 0;  // until he has to stop; 0 for no end

    // `now` is the server's clock.
    static PlayTime For(int32_t age, Engine::DateTime now);
    static bool NowIsJiaQi(Engine::DateTime now);  // a holiday of the game's parameters
};

}  // namespace VK_UI
