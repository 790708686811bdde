#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Bot {

// What somebody has in the evening of a day who plays each day and pays nothing.
struct Day {
    int32_t Number = 0;
    int32_t Story = 0, Resources = 0, Bosses = 0;  // levels passed
    int32_t City = 0, LineUp = 0, Talents = 0;     // LineUp: the levels of its five groups together
    int32_t Soldiers = 0, Stars = 0, Heroes = 0, Gear = 0;
    std::string Next;  // what he is working on, and how much of its price he has
};

// Plays so many days against the server, up to three times a day, with its clock put forward. The same each time.
std::vector<Day> PlayDays(int32_t days, size_t visits = 3);

// For docs/growth.md.
std::string TableOf(const std::vector<Day>& days);

}  // namespace Bot
