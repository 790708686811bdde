#pragma once

#include "game/DuveDez/VK_UI/RedDots/RedDot.h"

class TaskAwardConfig;

namespace VK_UI::RedDots {

extern const RedDot<const TaskAwardConfig*> RechargeSignBar;  // a reward for a number of days of the sign-in

}  // namespace VK_UI::RedDots
