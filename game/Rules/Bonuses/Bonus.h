#pragma once

#include <array>

#include "game/World/Damage/HealthComponents.h"
#include "game/World/Records/BattleRecords.h"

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
inline void AddBonus(AttributeDataComponent& unit, const std::array<float, 6>& numbers, float times = 1) {
    const auto [atk, strikes, increasedDamage, strikesDamage, damageReduction, strikesCounteract] = numbers;
    unit.atkFixValue += times * atk;
    unit.strikesFixValue += times * strikes;
    unit.increasedDamageFixValue += times * increasedDamage;
    unit.strikesDamageFixValue += times * strikesDamage;
    unit.damageReductionFixValue += times * damageReduction;
    unit.strikesCounteractFixValue += times * strikesCounteract;
}
template <class T>
void AddBonus(AttributeDataComponent& unit, const T& record, float times = 1) {
    AddBonus(unit, BonusOf(record), times);
}

// Another record with the same nine numbers, which skills and cards give to a side or to some of it.
template <class To, class From>
To StrengthOf(const From& record) {
    To to;
    to.atk = record.atk;
    to.strikes = record.strikes;
    to.increasedDamage = record.increasedDamage;
    to.strikesDamage = record.strikesDamage;
    to.damageReduction = record.damageReduction;
    to.strikesCounteract = record.strikesCounteract;
    to.extraSpeed = record.extraSpeed;
    to.maxHp = record.maxHp;
    to.healFix = record.healFix;
    return to;
}

// What makes this much life, with what has been added to the unit's limit in percent.
inline int32_t BaseOf(const Varnok::HealthComponent& health, int32_t life) {
    const float factor = health.limitFixValue * 0.01f + 1;
    return factor > 0 ? Engine::RoundEven<int32_t>(static_cast<float>(life) / factor) : life;
}
inline void BeginAnew(Varnok::HealthComponent& health, int32_t life) {
    health.SetLimit(BaseOf(health, life));
    health.current = health.limit();
}

// The unit's limit grows by this, whatever has been added to it in percent, and its life with it.
inline void Grow(Varnok::HealthComponent& health, int32_t life) {
    health.SetLimit(health.limitValue + BaseOf(health, life));
    health.current += life;
}

}  // namespace VK_Battle
