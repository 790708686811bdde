#pragma once

#include "game/Account/Data/AccountRecords.h"

class SoldierConfig;

// What the player can do right now to make a unit stronger; red dots show it.
namespace VK_UI::VKTools {

// A place for a potential is open, and empty.
bool HasFreePotential(const VK_Base::Data::HeroInfo& hero);
bool HasFreePotential(const VK_Base::Data::SoldierInfo& soldier);

bool CanRaiseStar(const VK_Base::Data::SoldierInfo& soldier);
bool CanTakeStarTask(const VK_Base::Data::SoldierInfo& soldier);
bool CanRaiseSoulSeal(const VK_Base::Data::SoldierInfo& soldier);
// Any of these.
bool CanGrow(const VK_Base::Data::SoldierInfo& soldier);
// The player's own, as their screen shows them: those who can grow come first, and then the best.
std::vector<const SoldierConfig*> OwnSoldiers();

}  // namespace VK_UI::VKTools
