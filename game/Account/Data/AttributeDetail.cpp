/*
 * Works out a unit's attributes by summing fields over lists of shared bonus records. ListSources
 * gathers the records, InitClear regathers them for the current map and adds the battle records,
 * and the total methods combine the sums with a base value. The lists hold copies of the pointers,
 * so once a record member points to a new object they must be gathered again.
 */
#include "game/Account/Data/AttributeDetail.h"

#include "engine/Core/Points.h"
#include "game/Tables/Config/PlayerFacts.h"

namespace VK_Base {

AttributeDetailClass::AttributeDetailClass() {
    ListSources();
}

void AttributeDetailClass::ListSources() {
    mAllExtraAttributeList = {msBufferExtraAttribute, TalentAttribute,       MainCityAttribute,  EquipmentAttribute,
                              RelicAttribute,         StarAttribute,         PotentialAttribute, mTempleAttribute,
                              mLineupAttribute,       mHunYinExtraAttribute, LineupLvAttribute};
    // Leaves out the first record, so msBufferExtraAttribute must stay at the front of the list
    // above.
    mOutExtraAttributeList.assign(mAllExtraAttributeList.begin() + 1, mAllExtraAttributeList.end());
}

void AttributeDetailClass::InitClear() {
    ListSources();
    if (ThePlayer->BattleMap == MapType::Trial) {
        mAllExtraAttributeList = {StarAttribute, PotentialAttribute};
        // Copied before the battle records are added, so those stay out of this list.
        mOutExtraAttributeList = mAllExtraAttributeList;
    }
    for (const Record& record : *mBattleExtraAttributeList) {
        record->debugName = "局内临时";
        mAllExtraAttributeList.push_back(record);
    }
}

void AttributeDetailClass::OnInitBossMap(const Record& bossBufferAffect) {
    if (!bossBufferAffect) return;
    for (Records* records : {&mAllExtraAttributeList, mBattleExtraAttributeList.get()}) {
        // The check keeps a repeated call from counting the same record twice.
        if (std::ranges::find(*records, bossBufferAffect) == records->end()) records->push_back(bossBufferAffect);
    }
}

int32_t AttributeDetailClass::Whole(int32_t base, float Data::ExtraAttribute::*field) const {
    return Engine::Truncate(Sum(field) + static_cast<float>(base));
}

int32_t AttributeDetailClass::OutTotal(int32_t base, float Data::ExtraAttribute::*percent,
                                       float Data::ExtraAttribute::*flat) const {
    // The percentage covers base and flat together: base 100, flat 20 and percent 0.1 give 1.1 *
    // 120 = 132 before Points.
    const float factor = 1 + Add(mOutExtraAttributeList, percent);
    return Engine::Points(factor * (static_cast<float>(base) + Add(mOutExtraAttributeList, flat)));
}

int32_t AttributeDetailClass::BattleTotal(int32_t outside, float Data::ExtraAttribute::*percent,
                                          float Data::ExtraAttribute::*flat) const {
    // The flat part stays outside the percentage: outside 132, flat 10 and percent 0.5 give 10 +
    // 1.5 * 132 = 208 before Points.
    return Engine::Points(BattleSum(flat) + (1 + BattleSum(percent)) * static_cast<float>(outside));
}

std::vector<int32_t> SoldierAttributeDetail::Skills(std::vector<int32_t> skills,
                                                    std::vector<int32_t> Data::ExtraAttribute::*field) const {
    // Appends in list order and keeps duplicates.
    for (const Record& record : mAllExtraAttributeList) {
        const auto& more = (*record).*field;
        skills.insert(skills.end(), more.begin(), more.end());
    }
    return skills;
}

}  // namespace VK_Base
