#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/Core/Enum.h"

ENGINE_ENUM(EAttributeIDType, int32_t, eAddAttack = 1, eAttack = 2, eAddHp = 3, eLife = 4, eAddDamage = 5,
            eSubtractionDamage = 6, eBoJi = 7, eKangBo = 8, eSpeed = 10, eBoJiDamage = 11, eLifeRestore = 12,
            ePickItemRange = 13, eExpRate = 15, eCaoFeng = 18, eSummonCount = 19, eReviveStep = 20,
            eReviveGrowthTime = 21, eEnhancementMaxTime = 22, eRefreshTime = 23, eLuckRefreshTime = 24,
            ePercentHpRestoreBuffer = 25, ePercentBodyScale = 26, eFollowDistance = 27, eRevivePoint = 28,
            eBulletAmount = 102, eBulletSpeedRate = 104, ePenetration = 105, eBulletDistanceRate = 107,
            eBallistiSckillsScale = 109, eKnockBackForceRate = 111, eDuringTimeRate = 113, eSkillCDRate = 115,
            eLuckWeightSR = 310, eLuckWeightSSR = 311)

// A bonus as the tables write it, "2:15:4": attribute 2 (an EAttributeIDType or a further id of the attribute code)
// grows by 15 for target 4, a kind of target or the id of a unit.
struct AttributeBonus {
    int32_t Id = 0;
    float Value = 0;
    int32_t Target = 0;
    bool operator==(const AttributeBonus&) const = default;
};

// "2:15", for bonuses whose target is understood.
struct AttributeValue {
    int32_t Id = 0;
    float Value = 0;
    bool operator==(const AttributeValue&) const = default;
};

// "3:2:15:4": the same as a bonus, for what is worn in slot 3.
struct SlotBonus {
    int32_t Slot = 0;
    int32_t Id = 0;
    float Value = 0;
    int32_t Target = 0;
    bool operator==(const SlotBonus&) const = default;
};

bool FromText(std::string_view text, AttributeBonus& bonus);
bool FromText(std::string_view text, AttributeValue& bonus);
bool FromText(std::string_view text, SlotBonus& bonus);
std::string ToText(const AttributeBonus& bonus);
std::string ToText(const AttributeValue& bonus);
std::string ToText(const SlotBonus& bonus);
