// Where something waits for the player, as the hub shows it.
#include "game/DuveDez/Config/Economy/ItemConfig.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Maps/CityConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_UI/Chat/ChatReds.h"
#include "game/DuveDez/VK_UI/Friends/FriendReds.h"
#include "game/DuveDez/VK_UI/Heroes/HeroUIform.h"
#include "game/DuveDez/VK_UI/Hub/MainUIForm.h"
#include "game/DuveDez/VK_UI/LineUp/LineUpReds.h"
#include "game/DuveDez/VK_UI/Pool/PoolReds.h"
#include "game/DuveDez/VK_UI/Profile/ProfileReds.h"
#include "game/DuveDez/VK_UI/Ranks/RankReds.h"
#include "game/DuveDez/VK_UI/Rules/GrowthTools.h"
#include "game/DuveDez/VK_UI/State/HeroState.h"
#include "game/DuveDez/VK_UI/State/SocialState.h"
#include "game/DuveDez/VK_UI/Temple/TempleReds.h"
#include "game/DuveDez/VK_UI/Tools/AccountTools.h"
#include "game/DuveDez/VK_UI/Widgets/HeroIconUIitem.h"

namespace VK_UI {

using namespace VK_Base::Data;
using namespace RedDots;

namespace {

// Fetched anew for each question and not kept, so an answer follows the account as it is at that
// moment.
const AccountInfo& Account() {
    return AccountInfo::GetInstance();
}

// The price of a level stands in the row of that level: a city of level 7 looks at row 8. At the
// highest level there is no next row, and the answer is no. Before the role's data has come the
// level counts as 0, so row 1 is asked for.
bool CanRaiseCity() {
    const int32_t level = Account().accountRoleInfo ? Account().accountRoleInfo->mainCityLevel : 0;
    const auto* next = DataConfig::Get<MainLevelDataConfig>().Find(level + 1, false);
    return next && Account().CanAfford(next->item);
}

// Two hours. CityRed and CityWaits share it, so that both change at the same second.
constexpr uint64_t FastTakeAfter = 7200;  // seconds of the city's output

}  // namespace

bool MainUIForm::CityRed() {
    const auto& build = Account().accountBuildInfo;
    // One reason of three is enough. With lookAdNum at 1 and fastNum at 3 of 3, a CityTime of 7199
    // gives nothing and 7200 lights the dot. Without build data only the raising of the city can
    // light it.
    const bool fastTake =
        build && (build->lookAdNum < 1 || build->fastNum < build->fastMaxNum || CityTime() >= FastTakeAfter);
    // A true IsLockPanel lets the dot through here, in spite of its name; the other questions
    // below use it the same way.
    return (fastTake && VKTools::IsLockPanel(FunctionId::CityOutput)) || CanRaiseCity();
}

// With a quick take in hand, the output waits until there is enough of it.
bool MainUIForm::CityWaits() {
    const auto& build = Account().accountBuildInfo;
    // Unlike CityRed, this one answers no without build data, even if the city could be raised.
    if (!build) return false;
    // Held back only when all three are true: the item is there, the fast takes are used up, and
    // less than two hours of output have gathered. With fastNum at 2 of 3 nothing is held.
    const bool held = VKTools::GetItemNum(ItemId::BossTicket) > 0 && build->fastNum >= build->fastMaxNum
                      && CityTime() < FastTakeAfter;
    return (!held && VKTools::IsLockPanel(FunctionId::CityOutput)) || CanRaiseCity();
}

// --- Heroes

bool MainUIForm::AllHeroHasEquipmentCanEquip() {
    // The projection hands the hero's id, not the hero, to the question. It stops at the first
    // hero who says yes, and an account without heroes gives no.
    return std::ranges::any_of(Account().accountHeroInfos, &HeroIconUIitem::HasEquipmentCanEquip, &HeroInfo::id);
}
bool MainUIForm::AllHeroHasRelicCanEquip() {
    return std::ranges::any_of(Account().accountHeroInfos, &HeroIconUIitem::HasRelicCanEquip, &HeroInfo::id);
}

// Any one reason lights the dot, and those after it aren't asked any more. Talents count only once
// their function lets them through. New equipment counts even if no hero can put it on.
bool MainUIForm::HeroRed() {
    const auto hasPotential = [](const HeroInfo& hero) { return VKTools::HasFreePotential(hero); };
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

bool MainUIForm::LineupRedBool() {
    return RedTree(LineupTitle, 1).NeedRed();
}
bool MainUIForm::PoolRedBool() {
    return RedTree(PoolAllRed).NeedRed();
}
bool MainUIForm::FriendWaits() {
    return RedTree(FriendPanel).NeedRed() || RedTree(AddFriendPanel).NeedRed();
}
bool MainUIForm::ChatWaits() {
    return RedTree(SmallTeam).NeedRed();
}
bool MainUIForm::TempleWaits() {
    using Page = TempleUIFormState::PageType;
    // The three pages share one dot, told apart by the page as its argument. A page that isn't in
    // this list doesn't reach the hub.
    const Page pages[] = {Page::eHero, Page::eSoldier, Page::eMap};
    return std::ranges::any_of(pages, [](Page page) { return RedTree(TempleLeftButton, page).NeedRed(); });
}
// mRedInfo switches all of it: while it is false, neither the notice nor the head nor the title
// shows. The notice needs its own flag besides its dot.
bool MainUIForm::UserWaits() {
    return UserUIFormState::mRedInfo
           && ((NoticeUIFormState::mNotice && RedTree(Notice).NeedRed()) || RedTree(HeadPanel).NeedRed()
               || RedTree(UserTitle).NeedRed());
}

// Takes ids of heroes and of soldiers alike. A hero's id finds no soldier's row and so passes the
// test of the rank, while a soldier has to be a legend. Until the list of seen ids has come,
// nothing counts as unseen.
bool MainUIForm::IsUnseen(int32_t unit) {
    const auto* soldier = DataConfig::GetConfig<SoldierConfig>(unit, false);
    return mSeeHeroIds && (!soldier || soldier->rank == Rank::Legend)
           && std::ranges::count(mSeeHeroIds->HeroSoldierRedIds(), static_cast<uint32_t>(unit)) == 0;
}
bool MainUIForm::ChangeHeroWaits() {
    return std::ranges::any_of(Account().accountHeroInfos, &IsUnseen, &HeroInfo::id)
           || std::ranges::any_of(Account().accountSoldierInfos, &IsUnseen, &SoldierInfo::id);
}

// Things that can be used.
bool MainUIForm::BagWaits() {
    // Types are compared by their number: one item of type 5 in the bag lights the dot, while any
    // number of type 4 doesn't.
    constexpr int32_t LastOfOthers = 4;
    return std::ranges::any_of(DataConfig::Get<ItemDataConfig>().values, [](const auto& row) {
        return static_cast<int32_t>(row->type) > LastOfOthers && VKTools::GetItemNum(row->id) > 0;
    });
}

bool MainUIForm::ChestWaits() {
    // Each chapter keeps a flag for each of its boxes, and a single true one is enough.
    for (const auto& [chapter, boxes] : VK_Base::InGamingData::MainLevelBoxesRed)
        if (std::ranges::count(boxes, true) > 0) return true;
    return false;
}

bool MainUIForm::PlayModeWaits() {
    // An entry may come without a question of its own. It is tested before the call and then
    // counts as not waiting.
    const auto waits = [](const HubEntry& mode) { return mode.Waits && mode.Waits(); };
    return std::ranges::any_of(PlayModes(), waits);
}
bool MainUIForm::ResourceLevelWaits() {
    // The first reason doesn't depend on the function: with CanTakenMapId at 4 and the current map
    // at 5 the dot shows at once. Only the ranks' dot has to pass IsLockPanel.
    return CollectLevelUIFormState::CanTakenMapId < Account().accountCurrentResourceMapId
           || (VKTools::IsLockPanel(FunctionId::ResourceLevels) && RedTree(RankPanel).NeedRed());
}

}  // namespace VK_UI
