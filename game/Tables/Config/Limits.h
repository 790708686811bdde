#pragma once

#include <cstddef>
#include <cstdint>

// What the game shows and its server holds to, where no table has it.
namespace Limits {
inline constexpr uint32_t WishesADay = 3;      // that adverts earn
inline constexpr int32_t PotentialsADay = 50;  // that are drawn anew
inline constexpr uint32_t RelicsForOne = 4;    // of the next rarity
inline constexpr uint32_t TeamPlaces = 5;
inline constexpr uint32_t FirstDays = 14;  // which have goals of their own
inline constexpr uint32_t SprintRounds = 4;
inline constexpr size_t ArenaPlans = 5;
inline constexpr size_t Companies = 10;              // that a horn calls
inline constexpr size_t Letters = 50;                // without goods
inline constexpr size_t RoyaleTeams = 4;             // of a match
inline constexpr size_t RoyalePlaces = 2;            // of a team
inline constexpr uint32_t RankedRoyale = 2;          // the kind of match that counts
inline constexpr uint64_t RolesPerServer = 100'000;  // by their ids; those of server 0 are for robots
inline constexpr uint64_t LeastOutput = 60;          // seconds until the city gives out what it has made
inline constexpr uint64_t ForEver = 2'000'000'000;   // the end of cards that have none
}  // namespace Limits

// Refusals that the game answers by more than their text. server/Errors.h has all.
namespace Refused {
inline constexpr uint32_t Outbid = 182, NotLoggedIn = 1010, HelpedAlready = 1016;
}
