#pragma once

#include <span>

#include "game/Tables/Config/SerializationConfigBase.h"

// Questions about what the player has.
namespace VK_UI::VKTools {

int32_t GetItemNum(int32_t itemId);
int32_t GetCoinNum();
int32_t GetDiamondNum();
int32_t GetBreakStoneNum();
int32_t GetTalentPointNum();
int32_t GetSoulStoneNum();
int32_t GetRefreshStoneNum(Rank rank);  // 0 for ranks without such stones
bool CanPayJinZuan(int32_t need);       // diamonds, with gold diamonds, of which each counts 10

bool IsGreaterThanLevel(int32_t level);  // than that of the main city
bool IsLockPanel(int32_t id);            // whether a function is open, despite the name
bool GetSoldierExist(int32_t id);
// What he gets in place of a promised hero or soldier who is with him already, in words; empty for anything else.
std::string InsteadOf(int32_t unit);
bool GetSoliderStarIsMax(int32_t id);

// What something of a rank costs: item -> count. Throws std::runtime_error when the table names an item twice.
SerializationConfigBase::IntMap GetPriceByRank(Rank rank);

// Which chests of the story's chapters wait for the player, into InGamingData::MainLevelBoxesRed.
void GetRedPointByMapBoxes();

// What the entry to a level costs, item -> count: parameter 108, or 110 for three rewards at once. Nothing for others.
std::optional<SerializationConfigBase::IntMap> GetParamConfig(int32_t id);

// --- Numbers in the player's settings, as "1|2|3"
bool SetIntArray(const std::string& key, std::span<const int32_t> numbers);  // an empty list changes nothing
std::vector<int32_t> GetIntArray(const std::string& key);  // throws std::invalid_argument for what is no number

// --- Maps by position, in the order of their entries
template <class Map>
auto Key(const Map& map, int32_t index) {
    return typename Map::key_type(map.EntryAt(static_cast<size_t>(index)).first);
}
template <class Map>
auto Value(const Map& map, int32_t index) {  // 0 beyond the end
    using Result = typename Map::mapped_type;
    return index >= 0 && static_cast<size_t>(index) < map.size()
               ? Result(map.EntryAt(static_cast<size_t>(index)).second)
               : Result();
}

}  // namespace VK_UI::VKTools
