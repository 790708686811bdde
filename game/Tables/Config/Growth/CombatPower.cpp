/*
 * Turns a unit's attributes into one score, weighs soldiers by rank and raises an army's total by
 * the levels of its helping skills. The points and factors come from the tables at each call, so
 * nothing is kept here.
 */
#include "game/Tables/Config/Growth/CombatPower.h"

#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"

namespace CombatPower {

float OfUnit(std::span<const AttributeValue> numbers) {
    using enum EAttributeIDType;
    // An attribute outside this list adds nothing, even if its row has points.
    constexpr EAttributeIDType Counts[] = {
        eAddAttack,       eAddHp,       eAddDamage,          eSubtractionDamage,      eBoJi,
        eKangBo,          eBoJiDamage,  eLifeRestore,        ePercentHpRestoreBuffer, eBulletAmount,
        eBulletSpeedRate, ePenetration, eBulletDistanceRate, eBallistiSckillsScale,   eKnockBackForceRate,
        eDuringTimeRate,  eSkillCDRate};
    float sum = 0;
    for (const auto& [attribute, value] : numbers) {
        // Find may yield no row; such an attribute is left out of the sum.
        const auto* row = std::ranges::count(Counts, EAttributeIDType(attribute))
                              ? DataConfig::Get<AttributeDataConfig>().Find(attribute, false)
                              : nullptr;
        if (row) sum += value * static_cast<float>(row->pt);
    }
    return sum;
}

float FactorOf(Rank rank) {
    switch (rank) {
        case Rank::Rare: return static_cast<float>(ParamConfig::GetInt(ParamId::RarePower));
        case Rank::Epic: return static_cast<float>(ParamConfig::GetInt(ParamId::EpicPower));
        case Rank::Legend: return static_cast<float>(ParamConfig::GetInt(ParamId::LegendPower));
        default: return 1;
    }
}

float OfArmy(float units, int32_t skillLevels) {
    // With a parameter of 0 the factor stays 1; with 1, three skill levels would make it 4.
    return units * static_cast<float>(1 + skillLevels * ParamConfig::GetInt(ParamId::HelpPower));
}

}  // namespace CombatPower
