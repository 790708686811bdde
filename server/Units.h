#pragma once

#include "server/Gear.h"

namespace Server {

// Whether one of his heroes or soldiers has this id.
template <class List>
bool Owns(const List& units, uint32_t id) {
    return std::ranges::any_of(units, [&](const auto& unit) { return unit->Id() == id; });
}

// What the player gets in place of a hero, a soldier or a portrait that he has already: pieces, or diamonds. Empty for
// all others.
Amounts DoubleOf(Player& player, int32_t id);

// Such a skill of a legend helps nobody who fights beside him.
bool IsPassive(int32_t skill);

}  // namespace Server
