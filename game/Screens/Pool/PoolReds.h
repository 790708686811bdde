#pragma once

#include "game/Screens/RedDots/RedDot.h"

namespace VK_UI::RedDots {

extern const RedDot<> PoolAllRed;           // something waits in one of the pools
extern const RedDot<int32_t> PoolCardRed;   // in this one
extern const RedDot<int32_t> TenButtonRed;  // the player can pay ten summonings there
extern const RedDot<> SelectShenHua;        // no wish has been chosen in the pool that grants one

}  // namespace VK_UI::RedDots
