#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Core/OrderedMap.h"
#include "game/Account/Data/ExtraAttribute.h"

// What the account holds, in the words of the client. The server's messages are turned into these.
namespace VK_Base::Data {

// The record of a list with that id, or null.
template <class List>
auto* FindId(List& records, int32_t id) {
    const auto found = std::ranges::find(records, id, &List::value_type::id);
    return found == records.end() ? nullptr : &*found;
}

using PotentialMap = Engine::OrderedMap<int32_t, int32_t>;  // potential that counts now -> the one offered for it

struct HeroInfo {
    int32_t id = 0;
    std::vector<uint64_t> equips;                            // worn pieces by EquipmentPart, 0 for none
    std::vector<uint64_t> relicEquips;                       // worn relics by RelicPart, 0 for none
    PotentialMap potentialInfos;                             // those whose talent is activated
    std::vector<std::pair<int32_t, int32_t>> allPotentials;  // by slot

    // Fills potentialInfos. Heroes can arrive before the talents, so this happens again when talents change. True when
    // there are more or fewer than before.
    bool CountPotentials();
};

struct SoldierInfo {
    int32_t id = 0;
    int32_t star = 0;
    int32_t buildId = 0;
    PotentialMap potentialInfos;
    int32_t soldierTaskCount = 0;
    int32_t soldierTaskTakeId = 0;
    int32_t affectSoldierWeightCount = 0;
    bool isNotAddSoldierWeight = false;
    bool firstCardFinish = false;  // offered as a card once; the server doesn't know this
    bool isBorrow = false;         // lent by a friend for one battle
    int32_t hunYinLevel = 0;

    bool hunYinIsUnLock() const { return star > 4; }
};

// Whether the player has banned a soldier from his battles.
struct SoldierData {
    int32_t id = 0;
    bool bBan = false;
};

struct EquipAttribute {
    int32_t attributeId = 0;
    double value = 0;
    int32_t actionObj = 0;  // whom it is for
};

struct EquipmentEntry {
    static constexpr int32_t FirstSpecial = 2;  // below it are the base entries that every piece has

    int32_t entryId = 0;
    std::vector<EquipAttribute> equipAttributes;
};

// An owned piece of equipment or a relic.
struct WornPiece {
    int32_t id = 0;
    uint64_t onlyId = 0;
    std::vector<int32_t> heroIds;
    int32_t level = 0;
    double score = 0;
    bool isNewGet = false;
    std::vector<EquipmentEntry> equipmentEntrys;
};
struct EquipmentInfo : WornPiece {};
struct RelicEquipmentInfo : WornPiece {
    std::optional<EquipmentEntry> refined;  // paid for, and not yet accepted
};

struct RoleInfo {
    static constexpr int32_t NoBranchTalent = 999;

    uint64_t onlyId = 0;
    int32_t heroId = 0;
    std::string name;
    int32_t mainCityLevel = 0;
    uint64_t createTime = 0;
    int32_t headIcon = 0;
    int32_t frame = 0;
    int32_t title = 0;
    int32_t equipBagLv = 0;
    int32_t talentMaxPoint = 0;
    int32_t talentBranchPoint = 0;
    int32_t bgId = 0;
};

struct TalentReward {
    int32_t id = 0;
    int32_t num = 0;
};

// What the activated talents give to the account as a whole.
struct TalentArcanaData {
    int32_t mCityCoin = 0;
    int32_t mCityStone = 0;
    int32_t mMiddayChallenge = 0;
    int32_t mEveningChallenge = 0;
    int32_t mFreeChallenge = 0;
    int32_t mRareEquipment = 0;
    int32_t mEpicEquipment = 0;
    int32_t mLegendEquipment = 0;
    TalentReward mWeeklyTasks;
    int32_t mWater = 0;
    int32_t mFastNumberAcquisitions = 0;
    int32_t mAuctionFree = 0;
    int32_t mAuctionTransactionTax = 0;
    int32_t mEquipmentCapacity = 0;
    int32_t mResetMythicGear = 0;
    TalentReward mDailyTasks;
    int32_t mPrivilegeCheckDily = 0;
    int32_t mTimeLimitUp = 0;
};

struct MainLevelChapterInfo {
    int32_t id = 0;
    std::vector<int32_t> boxTakedInfo;  // chests that were opened
};

struct MapInfo {
    int32_t id = 0;
    int32_t adoptNum = 0;
    int32_t adoptBarrierTakeNum = 0;
};

// The two production buildings of the main city.
struct BuildInfo {
    using Rewards = std::vector<std::pair<int32_t, int32_t>>;  // item, count

    int32_t fastNum = 0;
    int32_t fastMaxNum = 0;
    int32_t lookAdNum = 0;
    int32_t ljgfLevel = 0;
    int32_t nysnLevel = 0;
    Rewards ljgfReward;
    Rewards nysnReward;
};

// The sources of bonuses outside battles.
ENGINE_ENUM(OutsideEnhancementTye, int32_t, City = 0, Talent = 1, Equipment = 2, Relic = 3, Star = 4, Potential = 5,
            Lv = 6)

}  // namespace VK_Base::Data
