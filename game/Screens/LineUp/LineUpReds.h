#pragma once

#include "game/Screens/RedDots/RedDot.h"

namespace VK_UI::RedDots {

extern const RedDot<int32_t> LineupTitle;  // a line-up, and its rows, which can rise a level

}  // namespace VK_UI::RedDots
