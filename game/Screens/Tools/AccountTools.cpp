/*
 * Answers questions about what the player owns by reading the AccountInfo singleton, and reads
 * prices from the parameter table. The counts of currencies and stones all pass through
 * GetItemNum, and the questions about soldiers through FindSoldier. GetRedPointByMapBoxes differs
 * in that it writes shared state, the chest flags in InGamingData. SetIntArray and GetIntArray are
 * a pair that must agree on the "|" between numbers.
 */
#include "game/Screens/Tools/AccountTools.h"

#include "engine/Core/Log.h"
#include "engine/Core/Numbers.h"
#include "engine/Files/Preferences.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Tools/ChapterChests.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"

namespace VK_UI::VKTools {
namespace {

using namespace VK_Base::Data;

// Null when the player doesn't have the soldier, so callers have to check before they read from
// it.
const SoldierInfo* FindSoldier(int32_t id) {
    return FindId(AccountInfo::GetInstance().accountSoldierInfos, id);
}

}  // namespace

int32_t GetItemNum(int32_t itemId) {
    return AccountInfo::GetItemCount(itemId);
}

int32_t GetCoinNum() {
    return GetItemNum(ItemId::Copper);
}
int32_t GetDiamondNum() {
    return GetItemNum(ItemId::Diamonds);
}
int32_t GetBreakStoneNum() {
    return GetItemNum(ItemId::Breakstone);
}
int32_t GetTalentPointNum() {
    return GetItemNum(ItemId::TalentPoint);
}
int32_t GetSoulStoneNum() {
    return GetItemNum(ItemId::StoneOfPromise);
}

int32_t GetRefreshStoneNum(Rank rank) {
    switch (rank) {
        case Rank::Rare: return GetItemNum(ItemId::RareReforging);
        case Rank::Epic: return GetItemNum(ItemId::EpicReforging);
        case Rank::Legend: return GetItemNum(ItemId::LegendReforging);
        case Rank::Champion: return GetItemNum(ItemId::ChampionReforging);
        default: return 0;
    }
}

bool CanPayJinZuan(int32_t need) {
    return GetItemNum(ItemId::GoldDiamonds) >= need / ItemId::DiamondsPerGold;
}

// True when the argument is the higher of the two: with a city of level 4, 5 gives true and 4
// gives false. Without role data the city counts as level 0, so every positive level is greater.
bool IsGreaterThanLevel(int32_t level) {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    return (role ? role->mainCityLevel : 0) < level;
}

bool IsLockPanel(int32_t id) {
    return std::ranges::count(AccountInfo::GetInstance().accountUnlockFunc, id) > 0;
}

std::string InsteadOf(int32_t unit) {
    if (FindId(AccountInfo::GetInstance().accountHeroInfos, unit)) return Language("Hero_Instead");
    return FindSoldier(unit) ? Language("Soldier_Instead") : "";
}
bool GetSoldierExist(int32_t id) {
    return FindSoldier(id) != nullptr;
}

// A soldier the player doesn't have is logged and counts as not at the maximum.
bool GetSoliderStarIsMax(int32_t id) {
    constexpr int32_t MaxStar = 50;
    const SoldierInfo* soldier = FindSoldier(id);
    if (!soldier) Engine::Log::Warning("英灵不存在或者未获得");
    return soldier && soldier->star >= MaxStar;
}

SerializationConfigBase::IntMap GetPriceByRank(Rank rank) {
    SerializationConfigBase::IntMap price;
    for (const std::string& entry : DataConfig::ParseStringList(ParamConfig::Get(ParamId::PriceByRank))) {
        // An entry reads rank, item, count: for a rank with the value 4, the numbers 4, 1001, 20
        // become price[1001] = 20. Shorter entries and those of other ranks are skipped.
        const auto numbers = DataConfig::ParseInt(entry);
        if (numbers.size() < 3 || numbers[0] != static_cast<int32_t>(rank)) continue;
        // The assignment below would silently replace the first count, so a second one stops here.
        if (price.contains(numbers[1])) throw std::runtime_error("the price of a rank names an item twice: " + entry);
        price[numbers[1]] = numbers[2];
    }
    return price;
}

std::optional<SerializationConfigBase::IntMap> GetParamConfig(int32_t id) {
    return id == ParamId::BattleCost || id == ParamId::TripleBattleCost ? ParamConfig::NewGetMap(id) : std::nullopt;
}

void GetRedPointByMapBoxes() {
    auto& red = VK_Base::InGamingData::MainLevelBoxesRed;
    // The flags are appended below, so without this a second call would double them. A flag's
    // position in its list is the chest's boxIndex; a chapter without chests gets no list at all.
    red.clear();
    for (const auto& chapter : DataConfig::Get<BigmapDataConfig>().values)
        for (const LevelChestBox& box : LevelChestBox::Of(*chapter)) red[chapter->id].push_back(box.IsWaiting());
}

bool SetIntArray(const std::string& key, std::span<const int32_t> numbers) {
    // The earlier list stays under the key, so a key can't be emptied this way.
    if (numbers.empty()) return false;
    std::string text;
    for (const int32_t number : numbers) text += (text.empty() ? "" : "|") + std::to_string(number);
    Engine::Preferences::Current().SetText(key, text);
    return true;
}

std::vector<int32_t> GetIntArray(const std::string& key) {
    std::vector<int32_t> numbers;
    const std::string text = Engine::Preferences::Current().GetText(key);
    if (text.empty()) return numbers;
    for (const std::string_view part : Engine::Split(text, "|")) {
        const auto number = Engine::Parse<int32_t>(part);
        // One bad part gives up the whole list; the caller never gets half of it.
        if (!number) throw std::invalid_argument(key + " holds what is no number: " + text);
        numbers.push_back(*number);
    }
    return numbers;
}

}  // namespace VK_UI::VKTools
