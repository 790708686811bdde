/*
 * Turns the current attributes of the player's units into a single number of strength. GetOnePoint
 * rates one unit, LineupPower adds up those of a line-up, and WithSkills brings in the levels of
 * the helping skills. The formulas themselves are in CombatPower; here their input is gathered.
 */
#include "game/Account/Tools/CombatPower.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Growth/CombatPower.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI::VKTools {
namespace {

// What heroes and soldiers have in common.
std::vector<AttributeValue> NumbersOf(const VK_Base::AttributeDetailClass& unit) {
    const auto number = [](int32_t value) { return static_cast<float>(value); };
    // Each pair is an attribute's number and its value. Attributes whose getters differ between
    // heroes and soldiers are left to GetOnePoint.
    return {{1, number(unit.realAtk())},
            {3, number(unit.realHp())},
            {5, number(unit.realDamageRate())},
            {6, number(unit.realDefentrate())},
            {7, number(unit.realCriticalRateNo())},
            {11, number(unit.realCritDamageNo())},
            {12, unit.realHpRecover()},
            {102, number(unit.realBulletAmount())},
            {104, unit.realBulletSpeed()},
            {105, number(unit.realPenetration())},
            {107, unit.realDistance()},
            {111, unit.realKnockBackForceRate()},
            {113, unit.realDuringTimeRate()},
            {115, unit.realSkillCDRate()}};
}

}  // namespace

float GetOnePoint(int32_t id) {
    const auto& account = VK_Base::Data::AccountInfo::GetInstance();
    const auto points = [](const auto& unit, std::initializer_list<AttributeValue> others) {
        std::vector<AttributeValue> numbers = NumbersOf(unit);
        numbers.insert(numbers.end(), others);
        numbers.push_back({8, static_cast<float>(unit.realResistCrit())});
        return CombatPower::OfUnit(numbers);
    };
    // Ids below the first soldier are taken for heroes; 0 and negative ones, such as an empty
    // place, give 0 without a search.
    if (id < IdRanges::Soldiers.First) {
        const auto hero = id > 0 ? account.FindHeroDetail(id) : nullptr;
        return hero ? points(*hero, {{109, hero->realBallistiSckillsScaleNo()}}) : 0;
    }
    const auto soldier = account.FindSoldierDetail(id);
    if (!soldier) return 0;
    const SoldierConfig* row = SoldierConfig::Get(id);
    // Only soldiers are scaled by rank. Without a table row the factor of the default rank
    // applies.
    return points(*soldier,
                  {{25, soldier->realPercentHpRestoreBuffer()}, {109, soldier->realBallistiSckillsScale_Def()}})
           * CombatPower::FactorOf(row ? row->rank : Rank::Default);
}

float WithSkills(float units, std::span<const int32_t> skills) {
    // Skills of levels 2 and 3 count as 5. One given twice counts twice, and unknown ids are left
    // out.
    int32_t levels = 0;
    for (const int32_t id : skills)
        if (const SkillConfig* skill = SkillConfig::Get(id)) levels += skill->level;
    const float power = CombatPower::OfArmy(units, levels);
    LOG::log(Engine::Format("防守战力：{0}", power));
    return power;
}

float LineupPower(std::span<const int32_t> units, std::span<const int32_t> skills) {
    std::map<int32_t, float> known;
    float sum = 0;
    for (const int32_t id : units) {
        const auto [one, isNew] = known.try_emplace(id);
        // A unit is rated once, however often it stands in the line-up: for 5, 5, 9 there are two
        // ratings, but that of 5 is added twice.
        if (isNew) one->second = GetOnePoint(id);
        sum += one->second;
    }
    return WithSkills(sum, skills);
}

}  // namespace VK_UI::VKTools
