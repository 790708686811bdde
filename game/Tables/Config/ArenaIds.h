#pragma once

#include <cstdint>

// Rows of the tables that belong to the arena.
namespace ItemId {
inline constexpr int32_t Honour = 28, ArenaTicket = 221;
}

namespace ParamId {
inline constexpr int32_t ArenaHeroes = 226, ArenaRanks = 227;  // most heroes, and soldiers of a rank, in a line-up
inline constexpr int32_t ArenaRefresh = 231, ArenaWins = 236;
inline constexpr int32_t SpentTickets = 270, TicketPrices = 271;
inline constexpr int32_t SoldiersPerPlace = 315;
}  // namespace ParamId

namespace MapIds {
inline constexpr int32_t Arena = 40001;
}
