/*
 * Sorts ids into item types by their number, finds the soldier that a piece belongs to, and writes
 * prices as text. The price texts build on GetCNY and GetUSD, so an unknown id shows a price of 0.
 */
#include "game/DuveDez/Config/Economy/ItemConfig.h"

#include "engine/Core/Format.h"
#include "engine/Core/Numbers.h"
#include "game/DuveDez/Config/TableClass.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"

CONFIG_FIELDS(ItemConfig, SerializationConfigBase, icon, type, rank, param, des, price, itemAccess, sourceText,
              sourceLevelID, lockId, itemInGamingID)
CONFIG_FIELDS(BagConfig, SerializationConfigBase, item, param)
CONFIG_FIELDS(MoneyConfig, SerializationConfigBase, CNY, USD)

CONFIG_TABLE(ItemDataConfig, "局外物品")
CONFIG_TABLE(BagDataConfig, "背包")
CONFIG_TABLE(MoneyDataConfig, "货币档位")

EItemType ItemConfig::GetItemType(int32_t id) {
    struct Range {
        // Both ends belong to the range.
        int32_t First, Last;
        EItemType Type;
    };
    static constexpr Range ranges[] = {{10000, 19999, EItemType::eHero},    {20000, 29999, EItemType::eSolider},
                                       {80000, 89999, EItemType::eRelic},   {100000, 109999, EItemType::eHead},
                                       {110000, 119999, EItemType::eTitle}, {120000, 129999, EItemType::eFrame}};
    // Zero and negative ids end up here too.
    if (id < 10000) return EItemType::eItem;
    for (const Range& range : ranges)
        if (id >= range.First && id <= range.Last) return range.Type;
    // Reached by ids in the gaps and beyond the last range, such as 30000 or 130000.
    return EItemType::eNone;
}

std::pair<const SoldierConfig*, const ItemConfig*> ItemConfig::GetSoldierConfigByItem(int32_t itemID) {
    // The same border as in GetItemType: larger ids belong to other types and are not looked up.
    const ItemConfig* item = itemID <= 9999 ? Get(itemID) : nullptr;
    if (!item || item->type != ItemType::Piece) return {};
    const auto soldier = Engine::Parse<int32_t>(item->param);
    if (!soldier) return {};
    // The item is set here, but the soldier may still be null if param names no known one, so
    // callers check both.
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
    // Whole numbers are halved, so the rest is dropped: 25 gives "¥12".
    return "¥" + std::to_string(GetCNY(id) / 2);
}
float MoneyConfig::GetUSD(int32_t id) {
    const MoneyConfig* money = Get(id);
    return money ? money->USD : 0;
}
std::string MoneyConfig::GetUSDString(int32_t id) {
    // Two decimals, so 4.5 gives "$4.50".
    return "$" + Engine::Format("{0:F2}", GetUSD(id));
}
