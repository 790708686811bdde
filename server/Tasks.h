#pragma once

#include "server/Player.h"

namespace Server {

// What the tasks of the day and of the week ask for, as the table of tasks numbers it.
enum class Deed : int32_t { Victory = 1, MonsterBeaten = 2, Summoning = 3, CityIncome = 5, GearForged = 12 };

// Counts for all tasks that ask for it, and tells the client.
void Count(Player& player, Deed deed, uint32_t times = 1);

// A victory in any battle counts, also for the soldiers who were there.
void CountVictory(Player& player, const std::vector<uint32_t>& soldiers);

void PushTasks(Player& player);

}  // namespace Server
