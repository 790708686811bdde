/*
 * Lists the fields of the item, bag and money rows, names their tables, and answers questions
 * about a bare id. The kind of an id comes from its number range alone, without a table, while
 * prices go through the money table. An id that finds no row leads to null, zero or a price text
 * of zero.
 */
#include "game/Tables/Config/Economy/ItemConfig.h"

#include "engine/Core/Format.h"
#include "engine/Core/Numbers.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

CONFIG_FIELDS(ItemConfig, SerializationConfigBase, icon, type, rank, param, des, price, itemAccess, sourceText,
              sourceLevelID, lockId, itemInGamingID)
CONFIG_FIELDS(BagConfig, SerializationConfigBase, item, param)
CONFIG_FIELDS(MoneyConfig, SerializationConfigBase, CNY, USD)

CONFIG_TABLE(ItemDataConfig, "局外物品")
CONFIG_TABLE(BagDataConfig, "背包")
CONFIG_TABLE(MoneyDataConfig, "货币档位")

EItemType ItemConfig::GetItemType(int32_t id) {
    static constexpr std::pair<IdRange, EItemType> types[] = {
        {IdRanges::Items, EItemType::eItem},       {IdRanges::Heroes, EItemType::eHero},
        {IdRanges::Soldiers, EItemType::eSolider}, {IdRanges::Relics, EItemType::eRelic},
        {IdRanges::Heads, EItemType::eHead},       {IdRanges::Titles, EItemType::eTitle},
        {IdRanges::Frames, EItemType::eFrame}};
    // The first range that holds the id wins, so the order of the list would matter if ranges ever
    // overlapped.
    for (const auto& [range, type] : types)
        if (range.Has(id)) return type;
    return EItemType::eNone;
}

std::pair<const SoldierConfig*, const ItemConfig*> ItemConfig::GetSoldierConfigByItem(int32_t itemID) {
    // The range is checked first, so ids of heroes, titles and so on are never looked up among the
    // items.
    const ItemConfig* item = IdRanges::Items.Has(itemID) ? Get(itemID) : nullptr;
    if (!item || item->type != ItemType::Piece) return {};
    // param is text whose meaning depends on the type, so it is read as a number only once the
    // item is known to be a piece.
    const auto soldier = Engine::Parse<int32_t>(item->param);
    if (!soldier) return {};
    return {SoldierConfig::Get(*soldier), item};
}

int32_t MoneyConfig::GetCNY(int32_t id) {
    const MoneyConfig* money = Get(id);
    return money ? money->CNY : 0;
}
std::string MoneyConfig::GetCNYString(int32_t id) {
    return "¥" + std::to_string(GetCNY(id));
}
std::string MoneyConfig::GetCNYStringHalf(int32_t id) {
    // Halves the whole number, so the rest is dropped: 25 gives 12.
    return "¥" + std::to_string(GetCNY(id) / 2);
}
float MoneyConfig::GetUSD(int32_t id) {
    const MoneyConfig* money = Get(id);
    return money ? money->USD : 0;
}
std::string MoneyConfig::GetUSDString(int32_t id) {
    return "$" + Engine::Format("{0:F2}", GetUSD(id));
}
