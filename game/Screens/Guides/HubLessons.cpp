#include "game/Screens/Guides/HubLessons.h"

#include <map>

#include "engine/Core/Class.h"
#include "engine/Core/Format.h"
#include "engine/Files/Preferences.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Tables/Config/PlayerFacts.h"

namespace VK_UI {

using Engine::Preferences, VK_Base::RookieGuideData;

// The preference that remembers the level.
static std::string Key() {
    return Engine::Format("GUIDE_WON_{0}", ThePlayer->RoleId);
}

void HubLessons::Await(int32_t level) {
    Preferences::Current().SetInt(Key(), level);
    Preferences::Current().Flush();
}

void HubLessons::Begin() {
    static const std::map<int32_t, bool*> guides = {
        {1, &RookieGuideData::TurnToCityUIFormGuide},
        {2, &RookieGuideData::EquipmentGuide},
        {3, Engine::Classes::Find("VK_UI::PoolUIForm") ? &RookieGuideData::GachaGuide : &RookieGuideData::StarGuide},
        {5, &RookieGuideData::SLDGuide},
        {6, &RookieGuideData::mForgingGuide},
        {7, &RookieGuideData::JJCGuide},
        {12, &RookieGuideData::mAuctionHousesGuide}};
    if (const auto guide = guides.find(Preferences::Current().GetInt(Key())); guide != guides.end())
        *guide->second = true;
    Preferences::Current().Delete(Key());
}

}  // namespace VK_UI
