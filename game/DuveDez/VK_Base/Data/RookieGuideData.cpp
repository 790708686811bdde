/*
 * Resets the shared tutorial state at two moments, each with its own set of fields.
 */
#include "game/DuveDez/VK_Base/Data/RookieGuideData.h"

namespace VK_Base {

void RookieGuideData::ClearData() {
    isRuleShowed = false;
    LevelUpRookieGuideNum = 0;
    isOpenLuckGuide = false;
}

void RookieGuideData::OnInit() {
    // Works through pointers, so a flag is reset here only when it is in this list.
    for (bool* guide : {&TurnToCityUIFormGuide, &NeedMainCityLevelUpGuide, &talentLevelUpGuide, &mVarnokGuide,
                        &HeroChangeGuide, &EquipmentGuide, &TurnToBattle3, &TurnToBattle2, &GachaGuide, &StarGuide,
                        &WFGuide, &JJCGuide, &SLDGuide, &SLDGuide2, &mShopGuide, &mAuctionHousesGuide}) {
        *guide = false;
    }
    mGetNewSoldierConfig = nullptr;
}

}  // namespace VK_Base
