/*
 * Works out prices, offers and tax of the auction house and tells which goods players may sell. A
 * row describes its goods in the text item and its way of raising offers in the text add; both are
 * parsed anew at each call. Rows with playerItem 1 are those that the searches for players' goods
 * look at, by rank for equipment or by id for other items.
 */
#include "game/Tables/Config/Economy/AuctionConfig.h"

#include "engine/Core/Numbers.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/ParamConfig.h"

CONFIG_FIELDS(AuctionConfig, SerializationConfigBase, item, add, buy, coin, rank, playerItem, low, high, seller)

CONFIG_TABLE(AuctionDataConfig, "拍卖行")

int32_t AuctionConfig::BuyOutPrice(int32_t startPrice) const {
    // buy is a percentage: 150 makes 3000 out of 2000. The product is taken in 64 bits, as it may
    // outgrow 32.
    return static_cast<int32_t>(int64_t(startPrice) * buy / 100);
}

// With InSteps the first offer is the start price and later ones add 1: 200, 201. Otherwise a
// percentage of the start price is added from the first offer on: at 10 percent, 200 leads to 220,
// then 240. A highest of 0 means no offer yet.
int32_t AuctionConfig::NextOffer(int32_t startPrice, int32_t highest) const {
    const int32_t raise = GetMapKey() == InSteps ? 1 : static_cast<int32_t>(int64_t(startPrice) * GetMapValue() / 100);
    if (GetMapKey() == InSteps && !highest) return startPrice;
    // At least 1, as 10 percent of 5 would round down to 0 and the offer wouldn't rise.
    return std::max(highest, startPrice) + std::max(raise, 1);
}

int32_t AuctionConfig::NotePrice() {
    constexpr int32_t Notes = 8;
    const auto* row = DataConfig::GetConfig<AuctionConfig>(Notes);
    return row ? row->low : 0;
}

std::pair<int32_t, int32_t> AuctionConfig::PriceRange(int32_t level) const {
    // Here low and high are percentages of the note price: 80 and 120 at a price of 500 give 400
    // to 600.
    if (GoodsId() == ItemId::AuctionNote && playerItem) return {low * NotePrice() / 100, high * NotePrice() / 100};
    // Equipment of this rank is priced by level; a level without a row falls back to the range
    // below.
    if (rank == static_cast<int32_t>(Rank::Myth) && !GoodsId())
        if (const auto* myth = DataConfig::GetConfig<EquipmentMythConfig>(level, false))
            return {myth->lowPrice, myth->highPrice};
    return {low, high};
}

AuctionTax::AuctionTax(const std::vector<uint32_t>& talents) : m_percent(ParamConfig::GetInt(ParamId::AuctionTax)) {
    for (const uint32_t id : talents) {
        const auto* talent = DataConfig::GetConfig<TalentNewConfig>(static_cast<int32_t>(id), false);
        if (!talent) continue;
        // Each text starts with the attribute's type and its value. Shares don't add up: the last
        // match replaces those before.
        for (const std::string& text : talent->talent)
            if (const auto numbers = DataConfig::ParseInt(text);
                numbers.size() > 1
                && numbers[0] == static_cast<int32_t>(TalentNewConfig::TalentAttributeType::eAuctionTransactionTax))
                m_share = numbers[1];
    }
}
float AuctionTax::Percent() const {
    return static_cast<float>(m_percent * m_share) / 100;
}
int32_t AuctionTax::Of(int32_t price) const {
    // Both factors are percentages, hence 10000: 1000 at 10 percent with a share of 80 costs 80.
    // Fractions are cut off.
    return static_cast<int32_t>(int64_t(price) * m_percent * m_share / 10000);
}

std::vector<int32_t> AuctionConfig::itemData() const {
    return DataConfig::ParseList<int32_t>(item, ':');
}

// The second part of item, as in "1:205:10", where the goods are 205 and the lot is 10. 0 when the
// row names no goods.
int32_t AuctionConfig::GoodsId() const {
    const std::vector<int32_t> goods = itemData();
    return goods.size() > 1 ? goods[1] : 0;
}
int32_t AuctionConfig::LotSize() const {
    const std::vector<int32_t> goods = itemData();
    return goods.size() > 2 ? goods[2] : 1;
}

// A plain number in add is the key itself; otherwise it is the first key of a map such as "2:10",
// with 10 as the value.
int32_t AuctionConfig::GetMapKey() const {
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
    // The size is checked because rows without goods give the id 0 and would match a search for 0.
    return DataConfig::Get<AuctionDataConfig>().First(
        [id](const auto& row) { return row.playerItem == 1 && row.itemData().size() > 1 && row.GoodsId() == id; });
}

bool AuctionConfig::IsForSale(int32_t equipment, const std::vector<int32_t>& effects) {
    const auto* row = DataConfig::GetConfig<EquipmentConfig>(equipment, false);
    // Needs a rank above Fine, a players' row for that rank and no effect that forbids auctions.
    // Effect id 0 and effects without a row don't stand in the way.
    return row && row->rank > Rank::Fine && FindDataByType(row->rank) && std::ranges::none_of(effects, [](int32_t id) {
               const auto* effect = id ? DataConfig::GetConfig<EquipmentEffectConfig>(id, false) : nullptr;
               return effect && effect->type == EquipmentEffectType::eCanNotAuction;
           });
}

SerializationConfigBase::IntMap AuctionConfig::GetCanSellItem(const IntMap& items) {
    std::unordered_set<int32_t> sellable;
    for (const AuctionConfig* row :
         DataConfig::Get<AuctionDataConfig>().All([](const auto& each) { return each.playerItem == 1; }))
        sellable.insert(row->GoodsId());
    IntMap found;
    // Rows that go by rank put 0 into the set, so item 0 has to be kept out here.
    for (const auto& [item, count] : items)
        if (item != 0 && sellable.contains(item)) found[item] = count;
    return found;
}
