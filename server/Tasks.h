#pragma once

#include "server/Player.h"

namespace Server {

// What the tasks of the day and of the week ask for, as the table of tasks numbers it.
enum class Deed : int32_t { Victory = 1, MonsterBeaten = 2, CityIncome = 5, GearForged = 12 };

// Counts for all tasks that ask for it, and tells the client.
void Count(Player& player, Deed deed, uint32_t times = 1);

void PushTasks(Player& player);

}  // namespace Server
