#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Ranks/ArenaLineup.h"

class BossBuffConfig;
class SkillConfig;

namespace VK_UI::ArenaTools {

using Skills = std::vector<const SkillConfig*>;

// What the arena's ground does for all who fight on it now; null before a visit.
const BossBuffConfig* MapBuff();
void ShowMap(UIFormBase& form, const Engine::Ref<Engine::Image>& icon, const Engine::Ref<Engine::Text>& name,
             const Engine::Ref<Engine::Text>& description);

// What the player's legends do for the others of a line-up, by their stars.
Skills HelpOf(const ArenaLineup::Units& units);
Skills SkillsOf(const std::vector<uint32_t>& ids);  // without passive ones
uint32_t PowerOf(const ArenaLineup::Units& units);

}  // namespace VK_UI::ArenaTools
