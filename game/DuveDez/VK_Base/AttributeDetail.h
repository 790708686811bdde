/*
 * Holds the base values of one hero or one kind of soldier as plain data. The table rows fill a
 * new object for each request, so changing it leaves the row untouched. Every number starts at 0,
 * and bonuses are not part of it.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "game/DuveDez/Config/SerializationConfigBase.h"

namespace VK_Base {

// The attributes of a hero.
class HeroAttributeDetail {
public:
    int32_t id = 0;
    Occupation occupation = Occupation::Null;
    int32_t atk = 0, damageRate = 0;
    float moveSpeed = 0;
    int32_t criticalRate = 0, critDamage = 0;
    float hpRecover = 0;
    int32_t expAutoAdd = 0, hp = 0, defentrate = 0, resistCrit = 0;
    float pickUpDis = 0;
    int32_t expRate = 0, refreshTime = 0, luckRefreshTime = 0;
    int32_t atk_dominate = 0, hp_dominate = 0, damageRate_dominate = 0, defentRate_dominate = 0,
            criticalRate_dominate = 0, resistCrit_dominate = 0, guardian_dominate = 0;
    // Ids of those skills of the row that are marked "a".
    std::vector<int32_t> skill;
    int32_t reviveInit = 0, reviveLimit = 0, reviveStep = 0;
    float reviveGrowthTime = 0, autoReviveInterval = 0;
};

// The attributes of a kind of soldier.
class SoldierAttributeDetail {
public:
    int32_t id = 0;
    Rank rank = Rank::Default;
    Occupation occupation = Occupation::Null;
    int32_t atk = 0, damageRate = 0, criticalRate = 0, sp = 0, criticdamage = 0;
    float hpRecover = 0;
    int32_t hp = 0, defentrate = 0, resistcritrate = 0;
    float call = 0;
    int32_t taunt = 0, num = 0, enhancementMaxTime = 0;
    // Ids above 0 from the row for the soldier's star; both are empty when there is no such row.
    std::vector<int32_t> battleSkill, summonSkill;
};

}  // namespace VK_Base
