/*
 * Reads the auction rows and tells what players may offer. The lookups share the condition
 * playerItem == 1 and take the item's id from the text in item.
 */
#include "game/DuveDez/Config/Economy/AuctionConfig.h"

#include "engine/Core/Numbers.h"
#include "game/DuveDez/Config/TableClass.h"

CONFIG_FIELDS(AuctionConfig, SerializationConfigBase, item, add, buy, coin, rank, playerItem, low, high, seller)

CONFIG_TABLE(AuctionDataConfig, "拍卖行")

namespace {
// 0 for a good that names no item.
int32_t ItemOf(const AuctionConfig& row) {
    // "2:1001:5" gives 1001, the second part; "2" alone gives 0.
    const std::vector<int32_t> good = row.itemData();
    return good.size() > 1 ? good[1] : 0;
}
}  // namespace

std::vector<int32_t> AuctionConfig::itemData() const {
    return DataConfig::ParseList<int32_t>(item, ':');
}

int32_t AuctionConfig::GetMapKey() const {
    // "50" is a number and is returned as it is; "1001:5" is none, so it is read as a map and
    // gives 1001.
    const auto plain = Engine::Parse<int32_t>(add);
    return plain ? *plain : FirstKey(DataConfig::ParseMap(add));
}
int32_t AuctionConfig::GetMapValue() const {
    return FirstValue(DataConfig::ParseMap(add));
}

const AuctionConfig* AuctionConfig::FindDataByType(Rank Type) {
    return DataConfig::Get<AuctionDataConfig>().First(
        [Type](const auto& row) { return row.playerItem == 1 && row.rank == static_cast<int32_t>(Type); });
}
const AuctionConfig* AuctionConfig::FindDataByType(int32_t id) {
    // The size is checked as well, or a row that names no item would match an id of 0.
    return DataConfig::Get<AuctionDataConfig>().First(
        [id](const auto& row) { return row.playerItem == 1 && row.itemData().size() > 1 && ItemOf(row) == id; });
}

SerializationConfigBase::IntMap AuctionConfig::GetCanSellItem(const IntMap& items) {
    std::unordered_set<int32_t> sellable;
    for (const AuctionConfig* row :
         DataConfig::Get<AuctionDataConfig>().All([](const auto& each) { return each.playerItem == 1; }))
        sellable.insert(ItemOf(*row));
    IntMap found;
    // Rows without an item have put 0 into the set, so an item 0 is turned away here. Counts are
    // passed on unchanged.
    for (const auto& [item, count] : items)
        if (item != 0 && sellable.contains(item)) found[item] = count;
    return found;
}
