#pragma once

#include <array>
#include <utility>

#include "game/Screens/Widgets/ItemWidgets.h"

class MapDesConfig;

namespace VK_UI {

// What the main city produces, as items and counts: by the last level of the story that was passed, and the talents.
using CityIncome = std::array<std::pair<int32_t, int32_t>, 4>;
CityIncome CityIncomeOf(int32_t minutes);
inline CityIncome CityIncomeADay() {
    return CityIncomeOf(24 * 60);
}

// And what it will produce once a level is won.
std::vector<ItemNumUIItemDetail> IncomeOf(const MapDesConfig& level);

}  // namespace VK_UI
