#pragma once

#include "game/DuveDez/VK_UI/RedDots/RedDot.h"

namespace VK_UI::RedDots {

extern const RedDot<> SmallTeam;  // the player's team: rewards to take, and the newest message unread

}  // namespace VK_UI::RedDots
