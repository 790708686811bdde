#pragma once

#include "game/Screens/RedDots/RedDot.h"

class RechargeFirstConfig;
class TaskAwardConfig;

namespace VK_UI::RedDots {

extern const RedDot<const TaskAwardConfig*> RechargeSignBar;  // a reward for a number of days of the sign-in
extern const RedDot<> RechargeRed;                            // something for the first payments

// Enough is paid, and its day has come.
bool IsReached(const RechargeFirstConfig& reward);

}  // namespace VK_UI::RedDots
