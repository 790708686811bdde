#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Core/Enum.h"
#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/IdRanges.h"

namespace VK_Base {

// Whom a bonus is for. Instead of a group, an attribute text can name one unit by its id. The groups of an
// occupation are 10 + Occupation.
ENGINE_ENUM(AffectAttributeTargetType, int32_t, eAllHero = 0, eSoldierXiYouR = 1, eSoldierShiSiSR = 2,
            eSoldierChuanQiSSR = 3, eSoldierAll = 4, eAllHeroAndAllSoldier = 5, eLimitSoldier = 6, eAllQiShi = 11,
            eAllZanShi = 12, eAllSheSou = 13, eAllQiangShi = 14, eAllJianShi = 15, eAllChiKe = 16, eAllFaShi = 17,
            eMax = 18)

constexpr bool IsHeroId(int32_t id) {
    return IdRanges::Heroes.Has(id);
}
constexpr bool IsSoldierId(int32_t id) {
    return IdRanges::Soldiers.Has(id);
}

}  // namespace VK_Base

namespace VK_Base::Data {

// What one source (a talent, the equipment, a battle's luck card ...) adds to a unit's numbers. Records are shared: a
// unit lists them and adds them up when asked, so what is written here counts at once. "Fraction" means 0.1 for 10%,
// "points" are whole percents.
struct ExtraAttribute {
    explicit ExtraAttribute(std::string_view label = {}) : debugName(label) {}

    std::string debugName;  // names the source, for people
    AffectAttributeTargetType targetType = AffectAttributeTargetType::eAllHero;

    float atk = 0;
    float percentAtk = 0;    // fraction
    float damageRate = 0;    // points
    float moveSpeed = 0;     // fraction
    float criticalRate = 0;  // points, like the next two
    float critDamage = 0;
    float hpRecover = 0;
    int32_t expAutoAdd = 0;
    float hp = 0;
    float percentHp = 0;   // fraction
    float defentrate = 0;  // points
    float resistCrit = 0;  // points
    float pickUpDis = 0;
    float expRate = 0;
    float refreshTime = 0;
    float luckRefreshTime = 0;

    float call = 0;
    int32_t taunt = 0;  // more units that draw the enemies
    int32_t num = 0;    // more units in a summoning
    int32_t extraReviveStep = 0;
    float ballistiSckillsScale = 0;  // size of skill effects, fraction
    int32_t talentExtraLuckRefresh = 0;
    int32_t talentExtraEnhancementRefreshTime = 0;
    int32_t talentEliteExtraLuck = 0;
    int32_t enhancementMaxTime = 0;
    float autoReviveIntervalEfficiency = 0;  // points
    float treasureOpenEfficiency = 0;        // fraction
    std::vector<int32_t> battleSkill;
    std::vector<int32_t> summonSkill;

    float mBulletDistanceRate = 0;  // points, like all rates below
    float mBulletSpeedRate = 0;
    int32_t mBulletAmount = 0;
    float mDuringTimeRate = 0;
    float mSkillCDRate = 0;
    float mKnockBackForceRate = 0;
    int32_t mPenetration = 0;
    float percentBodyScale = 0;
    float percentHpRestoreBuffer = 0;
    int32_t lockWeightSR = 0;
    int32_t lockWeightSSR = 0;

    float addRestoreHpRateByHeroLevel = 0;
    float addDamageRateToBoss = 0;
    float addChuangQiCardWeightRate = 0;
    float talentRestoreHeroHpRateAtLevelUp = 0;  // fraction
    float talentAddWeightSSRSoliderRate = 0;
    float talentAddBossDamageRate = 0;  // fraction
    float addFollowDistance = 0;
    int32_t addRevivePoint = 0;
};
using ExtraAttributes = std::vector<std::shared_ptr<ExtraAttribute>>;

// The same for monsters; each kind of monster shares one record.
struct MonsterExtraAttribute {
    float atk = 0;
    float percentAtk = 0;
    float damageRate = 0;
    float moveSpeed = 1;  // a factor
    float criticalRate = 0;
    float critDamage = 0;
    float hpRecover = 0;
    float hp = 0;
    float percentHp = 0;
    float defentrate = 0;
    float resistCrit = 0;
    float ballistiSckillsScale = 0;
    float extraSummonRate = 0;
    float extraDropRate = 0;
};

// Adds the value of an attribute id to the record as the sources outside battles count it. False for an id that these
// don't know.
bool AddAttribute(ExtraAttribute& record, int32_t id, float value);

// The same as bonuses of a battle count it. Their texts are read twice, as whole numbers and as decimals; the id
// decides which of the two counts.
bool AddBattleAttribute(ExtraAttribute& record, int32_t id, int32_t whole, float decimal);

}  // namespace VK_Base::Data
