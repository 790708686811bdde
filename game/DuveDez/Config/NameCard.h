/*
 * Gives one item id a name for use in code.
 */
#pragma once
#include "game/DuveDez/Config/Ids.h"
namespace ItemId {
inline constexpr int32_t NameCard = 11;
}
