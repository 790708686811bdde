/*
 * Copies what the server reports about levels, chests, city buildings and unlocked functions into
 * the account's records. The Init functions take a full report and overwrite the fields it covers,
 * while the others patch a single value or append to a list. A change whose record isn't there yet
 * is dropped, except for the two production buildings, whose record is then created. Some
 * functions post a trigger once the data is written; the others leave that to their caller.
 */
#include "engine/Core/SaturatingAdd.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/FormHooks.h"
#include "game/Account/State/LevelState.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Messages/S2CBuildLevelUp.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetBuilds.h"
#include "game/Tables/Messages/S2CGetResourceBarrierInfo.h"
#include "game/Tables/Messages/S2CGetUnlockInfo.h"
#include "game/Tables/Messages/S2CTakeBarrierAdoptReward.h"
#include "game/Tables/Messages/S2CUnlock.h"

namespace VK_Base::Data {
namespace {

// Keeps the order of the message. An empty list becomes two {0, 0} pairs, but a list of one item
// stays one long, so check the size before reading the second pair.
BuildInfo::Rewards RewardsOf(const Msg::BuildInfoProto& building) {
    BuildInfo::Rewards rewards;
    for (const auto& item : building.Items()) {
        rewards.emplace_back(static_cast<int32_t>(item->Id()), static_cast<int32_t>(item->Num()));
    }
    if (rewards.empty()) rewards.resize(2);  // the city shows two places
    return rewards;
}

}  // namespace

void AccountInfo::InitMapInfo(const Msg::S2CGetBarrierInfo& s2CGetBarrierInfo) {
    const auto adopted = static_cast<int32_t>(s2CGetBarrierInfo.MaxAdoptBarrierId());
    const int32_t next = Engine::SaturatingAdd(adopted, 1);
    // The level to play is the one after the highest finished. With 12 finished and a row for 13
    // it is 13; without that row it stays 12.
    accountCurrentMapId = DataConfig::GetConfig<MapDesConfig>(next, false) ? next : adopted;

    accountMainLevelChapterInfos.clear();
    for (const auto& box : s2CGetBarrierInfo.TakeBox()) {
        accountMainLevelChapterInfos.push_back(
            {static_cast<int32_t>(box->BigBarrierId()), {box->TakeIndex().begin(), box->TakeIndex().end()}});
    }
    // Chapters without an opened chest get an empty record, or TakeBarrierMainLevelReward would
    // find nothing to write to later. They follow the reported ones, so the list isn't in the
    // order of the table.
    for (const auto& chapter : DataConfig::Get<BigmapConfig::Table>().values) {
        if (!FindId(accountMainLevelChapterInfos, chapter->id))
            accountMainLevelChapterInfos.push_back({chapter->id, {}});
    }

    accountMapInfos.clear();
    std::unordered_set<int32_t> known;
    for (const auto& map : s2CGetBarrierInfo.AdoptNums()) {
        accountMapInfos.push_back({static_cast<int32_t>(map->ConfigId()), static_cast<int32_t>(map->AdoptNum()), 0});
        known.insert(accountMapInfos.back().id);
    }
    for (const auto& map : DataConfig::Get<MapConfig::Table>().values) {
        // The insertion succeeds just for ids not seen before, so a reported count is never
        // shadowed by a record of zeros.
        if (known.insert(map->id).second) accountMapInfos.push_back({map->id, 0, 0});
    }
    // Comes after both loops, because ChangeBarrierAdoptAward changes existing records and adds
    // none.
    for (const auto& taken : s2CGetBarrierInfo.AdoptTakeNums()) {
        ChangeBarrierAdoptAward(static_cast<int32_t>(taken->ConfigId()), static_cast<int32_t>(taken->TakeNum()));
    }
    VK_UI::LevelSweepUIFormState::mMopUPInfo = s2CGetBarrierInfo.MopUPInfo();
}

void AccountInfo::InitResourceMapInfo(const Msg::S2CGetResourceBarrierInfo& s2CGetResourceBarrierInfo) {
    const auto highest = static_cast<int32_t>(s2CGetResourceBarrierInfo.MaxConfigId());
    // A highest id of 0 means that no resource level is finished yet, so the player starts at the
    // first one.
    accountCurrentResourceMapId = highest ? Engine::SaturatingAdd(highest, 1) : MapIds::Collect.First;
}

void AccountInfo::TakeBarrierMainLevelReward(const Msg::S2CTakeBarrierAdoptReward& s2CTakeBarrierAdoptReward) {
    const auto& reward = s2CTakeBarrierAdoptReward;
    // The chest is noted as opened if the chapter is known; the reward is shown in either case.
    if (auto* chapter = FindId(accountMainLevelChapterInfos, static_cast<int32_t>(reward.BigMapConfigId()))) {
        chapter->boxTakedInfo.push_back(static_cast<int32_t>(reward.BoxIndex()));
    }
    VK_UI::FormHooks::ShowRewardItems(reward.Items());
}

// takeNum replaces the old number and isn't added to it.
void AccountInfo::ChangeBarrierAdoptAward(int32_t id, int32_t takeNum) {
    if (auto* map = FindId(accountMapInfos, id)) map->adoptBarrierTakeNum = takeNum;
}

void AccountInfo::InitBuildInfo(const Msg::S2CGetBuilds& s2CGetBuilds) {
    // An existing record is kept, so a building that the message leaves out retains its level and
    // rewards.
    if (!accountBuildInfo) accountBuildInfo.emplace();
    BuildInfo& info = *accountBuildInfo;
    info.lookAdNum = static_cast<int32_t>(s2CGetBuilds.LookAdNum());
    info.fastNum = static_cast<int32_t>(s2CGetBuilds.FastNum());
    // The talent bonus counts as it stands when the message arrives: 3 from the server and 2 from
    // talents make 5.
    info.fastMaxNum = Engine::SaturatingAdd(static_cast<int32_t>(s2CGetBuilds.FastMaxNum()),
                                            mTalentArcanaData ? mTalentArcanaData->mFastNumberAcquisitions : 0);
    for (const auto& building : s2CGetBuilds.Builds()) {
        if (building->BuildId() == 1) {
            info.ljgfLevel = static_cast<int32_t>(building->Level());
            info.ljgfReward = RewardsOf(*building);
        } else if (building->BuildId() == 2) {
            info.nysnLevel = static_cast<int32_t>(building->Level());
            info.nysnReward = RewardsOf(*building);
        }
    }
    VK_UI::MainUIFormState::SetCityTime(s2CGetBuilds);
    AI::TriggerBus::PostTrigger(VK_UI::CityChanged);
}

void AccountInfo::ChangeBuildLevel(const Msg::S2CBuildLevelUp& s2CBuildLevelUp) {
    const auto level = static_cast<int32_t>(s2CBuildLevelUp.Lv());
    // Number 0 is the main city, whose level lives in the role record. Rewards stay as they are.
    switch (s2CBuildLevelUp.BuildId()) {
        case 0:
            if (accountRoleInfo) accountRoleInfo->mainCityLevel = level;
            break;
        case 1:
            if (!accountBuildInfo) accountBuildInfo.emplace();
            accountBuildInfo->ljgfLevel = level;
            break;
        case 2:
            if (!accountBuildInfo) accountBuildInfo.emplace();
            accountBuildInfo->nysnLevel = level;
            break;
    }
    // Of the levels set above, this reads just mainCityLevel, so it has to run after the switch.
    ActiveMainCityAttribute();
}

void AccountInfo::InitUnlockFunc(const Msg::S2CGetUnlockInfo& data) {
    accountUnlockFunc.assign(data.UnlockIds().begin(), data.UnlockIds().end());
    AI::TriggerBus::PostTrigger(VK_UI::FunctionsChanged);
}

// Appends without looking for duplicates and posts nothing; the handler of the message posts
// FunctionsChanged itself.
void AccountInfo::ChangeUnlockFunc(const Msg::S2CUnlock& data) {
    accountUnlockFunc.insert(accountUnlockFunc.end(), data.UnlockIds().begin(), data.UnlockIds().end());
}

void AccountInfo::UpGradeBag(int32_t level) {
    if (accountRoleInfo) accountRoleInfo->equipBagLv = level;
}

}  // namespace VK_Base::Data
