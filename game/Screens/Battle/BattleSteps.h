#pragma once

#include <cstdint>
#include <vector>

#include "engine/Core/Task.h"
#include "game/Screens/Battle/BattleKind.h"

// What kinds of battle have in common.
namespace VK_UI::BattleSteps {

// On the hero, for as long as the battle lasts. `hero` is his id where a skill is his own, else -1.
void UseSkills(const std::vector<int32_t>& skills, int32_t hero = -1);
void UseOwnSkills();
void CallBorrowedSoldier();

// --- Battles of the hero and his soldiers against monsters
Engine::Task<> TellBegin();               // and lists what reveals hidden levels
void PrepareLevel(const MapConfig& map);  // what lies on the ground
void FillLevel(const MapConfig& map);     // the clock, the monsters and the soldiers
void ReadyLevel(const MapConfig& map);    // all have their skills

// --- Battles of two sides
void PrepareDuel(const MapConfig& map);

}  // namespace VK_UI::BattleSteps
