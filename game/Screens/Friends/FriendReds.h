#pragma once

#include "game/Screens/RedDots/RedDot.h"

namespace VK_UI::RedDots {

extern const RedDot<> FriendPanel;     // gifts of friends
extern const RedDot<> AddFriendPanel;  // players who want to be friends

}  // namespace VK_UI::RedDots
