#include "game/Screens/Guides/HubLessons.h"

#include <map>

#include "engine/Core/Class.h"
#include "engine/Core/Format.h"
#include "engine/Files/Preferences.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/PoolState.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Screens/Guides/GuideUIForm.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Tables/Config/PlayerFacts.h"

namespace VK_UI {

using VK_Base::DueLesson, VK_Base::RookieGuideData;

// The levels at which the step "join" of the hub's tutorial comes. The trees hold to them, too: "join" in
// guide_MainUIForm.xml, and "hub" in guide_MainLevelUIForm.xml, with which the map leads there.
static bool BringsSoldiers(int32_t level) {
    return level >= HubLessons::FirstToJoin && level <= 8;
}

void HubLessons::Await(int32_t level) {
    static const std::map<int32_t, DueLesson*> lessons = {
        {1, &RookieGuideData::TurnToCityUIFormGuide},
        {2, &RookieGuideData::EquipmentGuide},
        {3, Engine::Classes::Find("VK_UI::PoolUIForm") ? &RookieGuideData::GachaGuide : &RookieGuideData::StarGuide},
        {5, &RookieGuideData::SLDGuide},
        {6, &RookieGuideData::mForgingGuide},
        {7, &RookieGuideData::JJCGuide},
        {12, &RookieGuideData::mAuctionHousesGuide}};
    if (const auto lesson = lessons.find(level); lesson != lessons.end()) *lesson->second = true;
    if (BringsSoldiers(level)) RookieGuideData::mJoinGuide = true;
}

void HubLessons::ReadOldMark() {
    Engine::Preferences& stored = Engine::Preferences::Current();
    const std::string mark = Engine::Format("GUIDE_WON_{0}", ThePlayer->RoleId);
    if (!stored.Has(mark)) return;
    Await(stored.GetInt(mark));
    stored.Delete(mark);
    stored.Flush();
}

bool HubLessons::LeadToLineUp() {
    return BringsSoldiers(VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId)
           && !GuideUIForm::IsOver(GuideUIForm::AtLevel("join")) && !GuideUIForm::IsOver("Guide_Join")
           && LineUpNewUIFormState::PlaceForIdle();
}

bool HubLessons::ComeBeforeBattle() {
    // The tutorial leads to the heroes, and then the hub once more whoever has only had a look at them.
    const bool leadsToEquipment = !GuideUIForm::IsOver("HeroUIform") && !GuideUIForm::IsOver("Equipment");
    return (RookieGuideData::EquipmentGuide && leadsToEquipment && HeroIconUIitem::HasEquipmentCanEquip(LeadingHero()))
           || (RookieGuideData::GachaGuide && !GuideUIForm::IsOver("pool") && PoolUIFormState::CanSummonTen())
           || LeadToLineUp();
}

}  // namespace VK_UI
