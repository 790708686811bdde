/*
 * Adds up the bonuses that raise a unit's base values, and fills those base values from the table
 * rows. One list names the sources that count in battle, the other only those that count outside
 * it; the totals differ in which list they add up. InitClear rebuilds both for a battle, and
 * OnInitBossMap can then add one more record. The functions at the end copy a hero's or soldier's
 * row into a new detail object.
 */
#include "game/DuveDez/VK_Base/AttributeDetail.h"

#include "engine/Core/Numbers.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/VK_Base/InGamingData.h"

namespace VK_Base {

AttributeDetailClass::AttributeDetailClass() {
    ListSources();
}

// The outside list is the full one without its first entry, so msBufferExtraAttribute must stay
// first. A new source put before it would drop out of the outside totals, and the buffer would
// slip in.
void AttributeDetailClass::ListSources() {
    mAllExtraAttributeList = {msBufferExtraAttribute, TalentAttribute,       MainCityAttribute, EquipmentAttribute,
                              RelicAttribute,         StarAttribute,         PotentialAttribute, mTempleAttribute,
                              mLineupAttribute,       mHunYinExtraAttribute, LineupLvAttribute};
    mOutExtraAttributeList.assign(mAllExtraAttributeList.begin() + 1, mAllExtraAttributeList.end());
}

// Starts from fresh lists, since the records appended for the last battle would otherwise still
// count.
void AttributeDetailClass::InitClear() {
    ListSources();
    // In a trial only stars and potentials count. This list has no battle buffer in front, so the
    // outside list takes all of it.
    if (InGamingData::InTrialGame()) {
        mAllExtraAttributeList = {StarAttribute, PotentialAttribute};
        mOutExtraAttributeList = mAllExtraAttributeList;
    }
    // Appended after the outside list is made, so these temporary records count in battle only, in
    // trials too.
    for (const Record& record : *mBattleExtraAttributeList) {
        record->debugName = "局内临时";
        mAllExtraAttributeList.push_back(record);
    }
}

// A record that is already listed is not added again, so a second call doesn't double its bonus.
// It also goes into the battle list, from which the next InitClear would take it up again. Null
// changes nothing.
void AttributeDetailClass::OnInitBossMap(const Record& bossBufferAffect) {
    if (!bossBufferAffect) return;
    for (Records* records : {&mAllExtraAttributeList, mBattleExtraAttributeList.get()}) {
        if (std::ranges::find(*records, bossBufferAffect) == records->end()) records->push_back(bossBufferAffect);
    }
}

// For values that have only flat bonuses. The fraction is cut off once, after adding: two bonuses
// of 0.5 on a base of 10 give 11.
int32_t AttributeDetailClass::Whole(int32_t base, float Data::ExtraAttribute::*field) const {
    return Engine::Truncate(Sum(field) + static_cast<float>(base));
}

int32_t AttributeDetailClass::OutTotal(int32_t base, float Data::ExtraAttribute::*percent,
                                       float Data::ExtraAttribute::*flat) const {
    const float factor = 1 + Add(mOutExtraAttributeList, percent);
    return Engine::Truncate(factor * (static_cast<float>(base) + Add(mOutExtraAttributeList, flat)));
}

// Builds on a value from outside the battle. Here the flat bonus is not raised by the percentage:
// 180 outside, percent 0.5 and flat 30 give 270 + 30 = 300.
int32_t AttributeDetailClass::BattleTotal(int32_t outside, float Data::ExtraAttribute::*percent,
                                          float Data::ExtraAttribute::*flat) const {
    return Engine::Truncate(BattleSum(flat) + (1 + BattleSum(percent)) * static_cast<float>(outside));
}

// Takes the base skills by value, so the caller's list stays as it is, and appends those of each
// source in list order. An id that comes from two sources stays in twice.
std::vector<int32_t> SoldierAttributeDetail::Skills(std::vector<int32_t> skills,
                                                    std::vector<int32_t> Data::ExtraAttribute::*field) const {
    for (const Record& record : mAllExtraAttributeList) {
        const auto& more = (*record).*field;
        skills.insert(skills.end(), more.begin(), more.end());
    }
    return skills;
}

}  // namespace VK_Base

// --- The base values of the table rows

namespace {

// Takes the place of the player's star when the skills of an enemy soldier are looked up.
constexpr int32_t EnemyStar = 50;

std::shared_ptr<VK_Base::SoldierAttributeDetail> MakeSoldier(const SoldierConfig& row, int32_t star) {
    auto detail = std::make_shared<VK_Base::SoldierAttributeDetail>();
    detail->id = row.id;
    detail->rank = row.rank;
    detail->occupation = row.profession;
    detail->atk = row.atk;
    detail->damageRate = row.damagerate;
    detail->criticalRate = row.criticalrate;
    detail->sp = row.sp;
    detail->criticdamage = row.criticdamage;
    detail->hpRecover = row.hpRecover;
    detail->hp = row.hp;
    detail->defentrate = row.defentrate;
    detail->resistcritrate = row.resistcritrate;
    detail->call = row.call;
    detail->taunt = row.taunt;
    detail->num = row.num;
    detail->enhancementMaxTime = row.enhancementMaxTime;
    // The star decides only the skills; the numbers above come from the soldier's row alone.
    // Without a row for this star both skill lists stay empty. Ids of 0 or less are left out.
    if (const auto* skills = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(row.id, star)) {
        const auto isSkill = [](int32_t id) { return id > 0; };
        std::ranges::copy_if(skills->battleSkill, std::back_inserter(detail->battleSkill), isSkill);
        std::ranges::copy_if(skills->summonSkill, std::back_inserter(detail->summonSkill), isSkill);
    }
    return detail;
}

}  // namespace

std::shared_ptr<VK_Base::HeroAttributeDetail> HeroConfig::GetHeroAttributeDetail() const {
    auto detail = std::make_shared<VK_Base::HeroAttributeDetail>();
    detail->id = id;
    detail->occupation = profession;
    detail->atk = atk;
    detail->damageRate = damageRate;
    detail->moveSpeed = moveSpeed;
    detail->criticalRate = criticalRate;
    detail->critDamage = critDamage;
    detail->hpRecover = hpRecover;
    detail->expAutoAdd = expAutoAdd;
    detail->hp = hp;
    detail->defentrate = defentrate;
    detail->resistCrit = resistCrit;
    detail->pickUpDis = pickUpDis;
    detail->expRate = expRate;
    detail->refreshTime = refreshTime;
    detail->luckRefreshTime = luckRefreshTime;
    detail->atk_dominate = atk_dominate;
    detail->hp_dominate = hp_dominate;
    detail->damageRate_dominate = damageRate_dominate;
    detail->defentRate_dominate = defentRate_dominate;
    detail->criticalRate_dominate = criticalRate_dominate;
    detail->resistCrit_dominate = resistCrit_dominate;
    detail->guardian_dominate = guardian_dominate;
    // Only skills marked "a" are taken, in the order of the row. Unlike with soldiers, id 0
    // passes. Inside the loop, id is the skill's and hides the hero's.
    for (const auto& [id, mark] : skill) {
        if (mark == "a" && id >= 0) detail->skill.push_back(id);
    }
    detail->reviveInit = reviveInit;
    detail->reviveLimit = reviveLimit;
    detail->reviveStep = reviveStep;
    detail->reviveGrowthTime = reviveGrowthTime;
    detail->autoReviveInterval = autoReviveInterval;
    return detail;
}

std::shared_ptr<VK_Base::SoldierAttributeDetail> SoldierConfig::GetSoldierAttributeDetail() const {
    // Reads the star at the time of the call, so a detail made earlier doesn't follow a later
    // change of star.
    return MakeSoldier(*this, PlayerFacts::SoldierStar(id));
}

std::shared_ptr<VK_Base::SoldierAttributeDetail> SoldierConfig::GetMonsterSoldierAttributeDetail() const {
    return MakeSoldier(*this, EnemyStar);
}
