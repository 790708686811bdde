#pragma once

#include "game/DuveDez/VK_UI/RedDots/RedDot.h"

namespace VK_UI::RedDots {

extern const RedDot<> SelectShenHua;  // no wish has been chosen in the pool that grants one

}  // namespace VK_UI::RedDots
