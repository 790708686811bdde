// Where something waits for the player, as the hub shows it.
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/GrowthTools.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Heroes/HeroUIform.h"
#include "game/Screens/Hub/MainUIForm.h"
#include "game/Screens/Ranks/RankReds.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/S2CLoginInfo.h"

namespace VK_UI {

using namespace VK_Base::Data;
using namespace RedDots;

namespace {

// Decides for each node of the hub whether something there calls the player. The functions read
// the account and the config tables afresh at each call and change nothing, so an answer holds
// only for that moment. The table at the end ties node names to these functions, and the dot of
// the play modes is in turn made from the dots of the single modes. Account data that hasn't
// arrived counts as nothing waiting where it is checked for null.
const AccountInfo& Account() {
    return AccountInfo::GetInstance();
}

int32_t CityLevel() {
    return Account().accountRoleInfo ? Account().accountRoleInfo->mainCityLevel : 0;
}

// Looks up the row one level above the present one. At the top level there is none, and the null
// check turns that into no dot.
bool CanRaiseCity() {
    const auto* next = DataConfig::Get<MainLevelDataConfig>().Find(CityLevel() + 1, false);
    return next && Account().CanAfford(next->item);
}

}  // namespace

// Without build info only a raise that can be paid lights this. With it, one quick take left
// (fastNum 2 of fastMaxNum 3) is enough.
bool MainUIForm::CityRed() {
    const auto& build = Account().accountBuildInfo;
    const bool fastTake =
        build && (build->lookAdNum < 1 || build->fastNum < build->fastMaxNum || CityTime() >= MuchCityTime);
    return (fastTake && VKTools::IsLockPanel(FunctionId::CityOutput)) || CanRaiseCity();
}

namespace {

// With a quick take in hand, the output waits until there is enough of it. The last levels of a city call nobody.
bool CityWaits() {
    const auto& build = Account().accountBuildInfo;
    const auto levels = static_cast<int32_t>(DataConfig::Get<MainLevelDataConfig>().values.size());
    // With 60 rows, level 58 still goes on (59 < 60), while 59 and 60 stop here, whatever the
    // output or the purse says.
    if (!build || CityLevel() + 1 >= levels) return false;
    const bool held = VKTools::GetItemNum(ItemId::SignOfQuiet) > 0 && build->fastNum >= build->fastMaxNum
                      && MainUIFormState::CityTime() < MainUIFormState::MuchCityTime;
    // Holding back silences the output alone; a raise that can be paid still shows.
    return (!held && VKTools::IsLockPanel(FunctionId::CityOutput)) || CanRaiseCity();
}

}  // namespace

// --- Heroes

bool MainUIForm::AllHeroHasEquipmentCanEquip() {
    return std::ranges::any_of(Account().accountHeroInfos, &HeroIconUIitem::HasEquipmentCanEquip, &HeroInfo::id);
}
bool MainUIForm::AllHeroHasRelicCanEquip() {
    return std::ranges::any_of(Account().accountHeroInfos, &HeroIconUIitem::HasRelicCanEquip, &HeroInfo::id);
}

bool MainUIForm::HeroRed() {
    const auto hasPotential = [](const HeroInfo& hero) { return VKTools::HasFreePotential(hero); };
    // One reason is enough. New equipment counts by its flag, even when no hero can put it on.
    return std::ranges::any_of(Account().accountHeroInfos, hasPotential)
           || (VKTools::IsLockPanel(FunctionId::Talents) && HeroUIform::ShowTalentRed())
           || AllHeroHasEquipmentCanEquip()
           || std::ranges::any_of(Account().accountEquipmentInfos, &EquipmentInfo::isNewGet)
           || AllHeroHasRelicCanEquip();
}

// --- Soldiers

bool MainUIForm::SoldierRed() {
    return std::ranges::any_of(Account().accountSoldierInfos, &VKTools::CanGrow);
}

// --- The others

bool MainUIForm::IsUnseen(int32_t unit) {
    // Heroes and soldiers both come through here. An id without a soldier row passes whatever its
    // rank; one with a row must be a Legend.
    const auto* soldier = DataConfig::GetConfig<SoldierConfig>(unit, false);
    return mSeeHeroIds && (!soldier || soldier->rank == Rank::Legend)
           && std::ranges::count(mSeeHeroIds->HeroSoldierRedIds(), static_cast<uint32_t>(unit)) == 0;
}

namespace {

bool ChangeHeroWaits() {
    return std::ranges::any_of(Account().accountHeroInfos, &MainUIForm::IsUnseen, &HeroInfo::id)
           || std::ranges::any_of(Account().accountSoldierInfos, &MainUIForm::IsUnseen, &SoldierInfo::id);
}

// Things that can be used.
bool BagWaits() {
    // Compared with the number of the item's type: 4 doesn't count, 5 does. Renumbering the types
    // changes which items light the bag.
    constexpr int32_t LastOfOthers = 4;
    return std::ranges::any_of(DataConfig::Get<ItemDataConfig>().values, [](const auto& row) {
        return static_cast<int32_t>(row->type) > LastOfOthers && VKTools::GetItemNum(row->id) > 0;
    });
}

bool ChestWaits() {
    for (const auto& [chapter, boxes] : VK_Base::InGamingData::MainLevelBoxesRed)
        if (std::ranges::count(boxes, true) > 0) return true;
    return false;
}

bool PlayModeWaits() {
    return std::ranges::any_of(PlayModes(), &HubDot::Waits, &HubEntry::Node);
}
bool ResourceLevelWaits() {
    // The first test doesn't ask whether the function is open: 3 against a current map of 5 lights
    // the dot, 5 against 5 leaves it to the ranks.
    return CollectLevelUIFormState::CanTakenMapId < Account().accountCurrentResourceMapId
           || (VKTools::IsLockPanel(FunctionId::ResourceLevels) && RedTree(RankPanel).NeedRed());
}

// Only function pointers are stored, so no account data is read while these are built.
const HubDot s_dots[] = {
    {"m_Change", &ChangeHeroWaits}, {"m_Yx", &MainUIForm::HeroRed}, {"m_Yl", &MainUIForm::SoldierRed},
    {"m_Bag", &BagWaits},           {"m_Zx", &ChestWaits},          {"m_Wf", &PlayModeWaits},
    {"m_City", &CityWaits},         {"m_gotoCity", &CanRaiseCity},  {"m_CollectLevel", &ResourceLevelWaits},
};

}  // namespace
}  // namespace VK_UI
