#pragma once

#include <span>

// How strong the player's units are, in one number.
namespace VK_UI::VKTools {

// Of a hero or soldier of the player, by all that counts for him now; 0 for one whom he doesn't have.
float GetOnePoint(int32_t id);

// Of a line-up: who stands in it, each as often as he does, and the skills that help them.
float LineupPower(std::span<const int32_t> units, std::span<const int32_t> skills);
// With the skills that help them, as CombatPower::OfArmy counts these.
float WithSkills(float units, std::span<const int32_t> skills);

}  // namespace VK_UI::VKTools
