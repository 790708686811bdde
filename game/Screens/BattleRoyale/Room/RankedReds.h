#pragma once

#include "game/Screens/RedDots/RedDot.h"

namespace VK_UI::RedDots {

extern const RedDot<> VarnokPanelRed;  // rewards for ranks that the player has reached

}  // namespace VK_UI::RedDots
