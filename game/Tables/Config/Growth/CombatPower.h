#pragma once

#include <span>

#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/SerializationConfigBase.h"

// How strong units and armies are, in one number: the client and the server count alike.
namespace CombatPower {

// A unit by its numbers, each worth what the row of its attribute says. Those that don't count in a fight are passed
// over. Of strikes, only what the unit has beyond its table row belongs here.
float OfUnit(std::span<const AttributeValue> numbers);
// So many times counts a soldier of that rank.
float FactorOf(Rank rank);
// All units together. The skills that help them count by the sum of their levels, as much as the table says: not at
// all, since they don't make two armies of one.
float OfArmy(float units, int32_t skillLevels);

}  // namespace CombatPower
