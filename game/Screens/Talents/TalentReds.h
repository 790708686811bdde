#pragma once

#include "game/Screens/RedDots/RedDot.h"
#include "game/Tables/Config/Growth/TalentConfig.h"

namespace VK_UI::RedDots {

extern const RedDot<int32_t, const TalentNewConfig*> Talent;  // that the player can afford, by its place in the table
// All of them from a part of the tree on; eHero stands for none.
extern const RedDot<TalentNewConfig::TalentType> TalentTree;

}  // namespace VK_UI::RedDots
