#pragma once

#include <cstdint>

// Rows of the tables that belong to the trial island, and to the power of units.
namespace ItemId {
inline constexpr int32_t IslandHonour = 223, IslandCoins = 224, IslandStamina = 225, IslandProgress = 230;
inline constexpr int32_t ChoiceOfSoldiers = 226, ChoiceOfLuck = 227;
}  // namespace ItemId

namespace ParamId {
inline constexpr int32_t IslandSize = 285, IslandStamina = 286, StepCost = 299;
inline constexpr int32_t IslandScale = 301, IslandWalkScale = 323, IslandHint = 320;
inline constexpr int32_t NotTraded = 281, HonourRefresh = 303, DiamondRefresh = 304;
inline constexpr int32_t StarHealth = 274, StarAttack = 275, LegendStarHealth = 289, LegendStarAttack = 290;
inline constexpr int32_t IslandLuck = 321, IslandHero = 324;
inline constexpr int32_t RarePower = 291, EpicPower = 292, LegendPower = 293, HelpPower = 297;
}  // namespace ParamId
