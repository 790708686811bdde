#pragma once

#include <array>

#include "game/DuveDez/VK_Battle/Records/BattleRecords.h"

// The six numbers of a bonus on how well a unit fights. Many records hold them, by the same names.
namespace VK_Battle {

template <class T>
std::array<float, 6> BonusOf(const T& record) {
    const auto numbers = [](auto... numbers) { return std::array{static_cast<float>(numbers)...}; };
    if constexpr (requires { record.atkFixValue; })
        return numbers(record.atkFixValue, record.strikesFixValue, record.increasedDamageFixValue,
                       record.strikesDamageFixValue, record.damageReductionFixValue, record.strikesCounteractFixValue);
    else
        return numbers(record.atk, record.strikes, record.increasedDamage, record.strikesDamage, record.damageReduction,
                       record.strikesCounteract);
}

// Gives a unit the bonus of a record; -1 times takes it back.
template <class T>
void AddBonus(AttributeDataComponent& unit, const T& record, float times = 1) {
    const auto [atk, strikes, increasedDamage, strikesDamage, damageReduction, strikesCounteract] = BonusOf(record);
    unit.atkFixValue += times * atk;
    unit.strikesFixValue += times * strikes;
    unit.increasedDamageFixValue += times * increasedDamage;
    unit.strikesDamageFixValue += times * strikesDamage;
    unit.damageReductionFixValue += times * damageReduction;
    unit.strikesCounteractFixValue += times * strikesCounteract;
}

}  // namespace VK_Battle
