#pragma once

#include "game/DuveDez/VK_UI/RedDots/RedDot.h"

class TalentNewConfig;

namespace VK_UI::RedDots {

extern const RedDot<int32_t, const TalentNewConfig*> Talent;  // that the player can afford, by its place in the tree

}  // namespace VK_UI::RedDots
