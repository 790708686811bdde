#pragma once

#include "game/Tables/Config/Ids.h"

// What the shop means by name.
namespace ItemId {
inline constexpr int32_t PaidSoFar = 13, PaidThisMonth = 15;  // yuan; the second counts for the limits of minors
inline constexpr int32_t PassExperience = 20, WishingCoin = 12, AdvertCard = 533, SoldierCoin = 4;
}  // namespace ItemId

namespace ParamId {
inline constexpr int32_t FirstRechargeTiers = 65, ShopHasDiamonds = 136, DailyCoupons = 115;
inline constexpr int32_t PassLevelPrice = 172, PassRates = 173, PassDailyLimit = 174;
}  // namespace ParamId
