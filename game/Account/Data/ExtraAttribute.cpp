/*
 * Turns a bonus, given as an attribute id and a value, into an addition to the record field it is
 * meant for. One table names for each id the field and two conversions, one for sources outside
 * battles and one for the running battle. AddAttribute and AddBattleAttribute look the id up,
 * convert by their own column and add to what the record already holds. An id that is not in the
 * table, or has None in the column asked for, leaves the record unchanged and gives false.
 */
#include "game/Account/Data/ExtraAttribute.h"

#include "engine/Core/Numbers.h"

namespace VK_Base::Data {
namespace {

// How the sources outside battles turn a value into what the record holds.
enum class Outside : uint8_t {
    None,
    Add,
    Hundredth,
    Whole,  // the whole part of the value and a little, which mends 2.9999
    Plain,  // the whole part as it is
};
// Whole and Decimal choose which of the two readings counts; the Hundredth forms also scale the
// chosen one by 0.01.
enum class InBattle : uint8_t { None, Whole, WholeHundredth, Decimal, DecimalHundredth };

// The variant lets float and integer fields stand in one table; Add() and AddBattleAttribute() ask
// which kind it holds.
struct Rule {
    int32_t Id;
    std::variant<float ExtraAttribute::*, int32_t ExtraAttribute::*> Field;
    Outside Out;
    InBattle Battle;
};

using E = ExtraAttribute;
// Must stay sorted by ascending Id without duplicates, because Find() does a binary search. None
// in one column makes an id count on the other side only: 25 works in battles, 16 only outside
// them.
constexpr Rule Rules[] = {
    {1, &E::atk, Outside::Add, InBattle::Whole},
    {2, &E::percentAtk, Outside::Hundredth, InBattle::DecimalHundredth},
    {3, &E::hp, Outside::Add, InBattle::Whole},
    {4, &E::percentHp, Outside::Hundredth, InBattle::DecimalHundredth},
    {5, &E::damageRate, Outside::Add, InBattle::Decimal},
    {6, &E::defentrate, Outside::Add, InBattle::Decimal},
    {7, &E::criticalRate, Outside::Add, InBattle::Decimal},
    {8, &E::resistCrit, Outside::Add, InBattle::Decimal},
    {10, &E::moveSpeed, Outside::Hundredth, InBattle::DecimalHundredth},
    {11, &E::critDamage, Outside::Add, InBattle::Decimal},
    {12, &E::hpRecover, Outside::Add, InBattle::Decimal},
    {13, &E::pickUpDis, Outside::Add, InBattle::Decimal},
    {15, &E::expRate, Outside::Add, InBattle::WholeHundredth},
    {16, &E::call, Outside::Add, InBattle::None},
    {18, &E::taunt, Outside::Whole, InBattle::Whole},
    {19, &E::num, Outside::Whole, InBattle::Whole},
    {20, &E::extraReviveStep, Outside::Whole, InBattle::Whole},
    {21, &E::autoReviveIntervalEfficiency, Outside::Whole, InBattle::Whole},
    {22, &E::enhancementMaxTime, Outside::Whole, InBattle::Whole},
    {23, &E::talentExtraEnhancementRefreshTime, Outside::Whole, InBattle::Whole},
    {24, &E::talentExtraLuckRefresh, Outside::Whole, InBattle::Whole},
    {25, &E::percentHpRestoreBuffer, Outside::None, InBattle::Decimal},
    {26, &E::percentBodyScale, Outside::Add, InBattle::Whole},
    {27, &E::addFollowDistance, Outside::Add, InBattle::Decimal},
    {28, &E::addRevivePoint, Outside::Plain, InBattle::Whole},
    {51, &E::addDamageRateToBoss, Outside::Hundredth, InBattle::None},
    {102, &E::mBulletAmount, Outside::Plain, InBattle::Whole},
    {104, &E::mBulletSpeedRate, Outside::Add, InBattle::Decimal},
    {105, &E::mPenetration, Outside::Plain, InBattle::Whole},
    {107, &E::mBulletDistanceRate, Outside::Add, InBattle::Decimal},
    {109, &E::ballistiSckillsScale, Outside::Hundredth, InBattle::DecimalHundredth},
    {111, &E::mKnockBackForceRate, Outside::Add, InBattle::Decimal},
    {113, &E::mDuringTimeRate, Outside::Add, InBattle::Decimal},
    {115, &E::mSkillCDRate, Outside::Add, InBattle::Decimal},
    {308, &E::treasureOpenEfficiency, Outside::Hundredth, InBattle::None},
    {309, &E::expAutoAdd, Outside::Whole, InBattle::None},
    {310, &E::lockWeightSR, Outside::None, InBattle::Whole},
    {311, &E::lockWeightSSR, Outside::None, InBattle::Whole},
};

// The search stops at the first rule whose Id is not below the one wanted, so the match has to be
// checked: 9 lands on the rule for 10 and gives null, as does 400, which lands past the end.
const Rule* Find(int32_t id) {
    const auto found = std::ranges::lower_bound(Rules, id, {}, &Rule::Id);
    return found != std::end(Rules) && found->Id == id ? found : nullptr;
}

// Expects a value that is already converted. An integer field takes it through Truncate, so
// fractions are not gathered over several calls.
void Add(ExtraAttribute& record, const Rule& rule, float value) {
    if (const auto* real = std::get_if<float E::*>(&rule.Field)) {
        record.** real += value;
    } else {
        record.*std::get<int32_t E::*>(rule.Field) += Engine::Truncate(value);
    }
}

}  // namespace

bool AddAttribute(ExtraAttribute& record, int32_t id, float value) {
    const Rule* rule = Find(id);
    if (!rule || rule->Out == Outside::None) return false;
    // 10 for id 2 adds 0.1. 2.9999 for id 18 becomes 3.0099 and adds 3, while for id 28 it adds 2.
    // Add passes the value on as it is.
    switch (rule->Out) {
        case Outside::Hundredth: value *= 0.01f; break;
        case Outside::Whole: value = std::trunc(value + 0.01f); break;
        case Outside::Plain: value = std::trunc(value); break;
        default: break;
    }
    Add(record, *rule, value);
    return true;
}

bool AddBattleAttribute(ExtraAttribute& record, int32_t id, int32_t whole, float decimal) {
    const Rule* rule = Find(id);
    if (!rule || rule->Battle == InBattle::None) return false;
    // Integer fields are finished here: as a float, 16777217 would become 16777216. Float fields
    // under the same rule, such as atk, go on to the switch.
    if (rule->Battle == InBattle::Whole) {
        // Not by way of a float, which large numbers don't survive.
        if (const auto* field = std::get_if<int32_t E::*>(&rule->Field)) {
            record.** field += whole;
            return true;
        }
    }
    // From here on decimal carries the value to add, whichever reading it came from. A whole 25
    // for id 15 adds 0.25, and a decimal 12.5 for id 2 adds 0.125.
    switch (rule->Battle) {
        case InBattle::Whole: decimal = static_cast<float>(whole); break;
        case InBattle::WholeHundredth: decimal = static_cast<float>(whole) * 0.01f; break;
        case InBattle::DecimalHundredth: decimal *= 0.01f; break;
        default: break;
    }
    Add(record, *rule, decimal);
    return true;
}

}  // namespace VK_Base::Data
