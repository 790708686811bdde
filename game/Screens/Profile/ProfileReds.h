#pragma once

#include "game/Screens/RedDots/RedDot.h"

namespace VK_UI::RedDots {

extern const RedDot<> Notice;     // notices that the player hasn't read
extern const RedDot<> HeadPanel;  // new heads and frames
extern const RedDot<> UserTitle;  // new titles

}  // namespace VK_UI::RedDots
