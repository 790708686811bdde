#pragma once

#include "game/Screens/RedDots/RedDot.h"

namespace VK_UI::RedDots {

extern const RedDot<> RankPanel;  // rewards of the ranks

}  // namespace VK_UI::RedDots
