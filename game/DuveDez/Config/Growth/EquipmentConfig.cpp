/*
 * Binds the equipment tables and works out prices, the stones that mythic levels take, and the
 * weapons that belong to an id. Both stone methods go through the mythic rows by index, so the
 * rows must stand in the order of levels.
 */
#include "game/DuveDez/Config/Growth/EquipmentConfig.h"

#include "game/DuveDez/Config/Economy/ItemConfig.h"
#include "game/DuveDez/Config/TableClass.h"

CONFIG_FIELDS(EquipmentConfig, SerializationConfigBase, icon, des, rank, weight, param, equipment, profession, price,
              priceLevel, itemAccess, pt, bLock)
CONFIG_FIELDS(EquipmentEffectConfig, SerializationConfigBase, des, canRepeat, intege, name, rank, type, att_param,
              target, param1, param2, pt)
CONFIG_FIELDS(EquipmentEntryConfig, SerializationConfigBase, baseatt, num, des, att_pool)
CONFIG_FIELDS(EquipmentMythConfig, SerializationConfigBase, level, spend, lowPrice, highPrice, spendMl, spendXc,
              spendYy, baseatt)
CONFIG_FIELDS(ExcWeaponsConfig, SerializationConfigBase, icon, des1, des2, level, att_param, rank, special, itemid,
              param1, param2)
CONFIG_FIELDS(RelicConfig, SerializationConfigBase, icon, rank, param, equipment, pt, gm, normalEntry, commonEntry,
              spEntry)

CONFIG_TABLE(EquipmentDataConfig, "装备")
CONFIG_TABLE(EquipmentEffectDataConfig, "装备词条")
CONFIG_TABLE(EquipmentEntryDataConfig, "装备词典")
CONFIG_TABLE(EquipmentMythDataConfig, "神话装备")
CONFIG_TABLE(ExcWeaponsDataConfig, "专武")
CONFIG_TABLE(RelicEquipmentDataConfig, "圣物", "装备")

std::pair<int32_t, int32_t> EquipmentConfig::PriceAt(int32_t level) const {
    // Level 1 costs the base price, and lower levels count as 1. With a base of 100 and a
    // priceLevel of 20, level 4 costs 160.
    return {FirstKey(price), FirstValue(price) + priceLevel * (std::max(level, 1) - 1)};
}

int32_t EquipmentMythConfig::StoneNum(int32_t level) {
    const auto& rows = DataConfig::Get<EquipmentMythDataConfig>().values;
    int32_t stones = 0;
    // Row i pays for the step from level i + 1 to i + 2, so level 3 adds up rows 0 and 1. Level 1
    // needs none, and levels past the table cost no more than all its rows.
    for (size_t i = 0; i < rows.size() && static_cast<int32_t>(i) + 2 <= level; ++i)
        stones += FirstValue(rows[i]->spend);
    return stones;
}

int32_t EquipmentMythConfig::CanGetLevel(int32_t level, int32_t count) {
    const auto& rows = DataConfig::Get<EquipmentMythDataConfig>().values;
    // Begins with the row that leads on from the present level. From level 1 with 16 stones and
    // steps of 5, 10 and 20, 11 and then 1 are left, the third step fails, and the result is 3.
    for (size_t i = static_cast<size_t>(std::max(level, 1) - 1); i < rows.size(); ++i) {
        count -= FirstValue(rows[i]->spend);
        if (count < 0) break;
        ++level;
    }
    return level;
}

std::vector<const ExcWeaponsConfig*> ExcWeaponsConfig::GetTagConfigs(int32_t id) {
    // Items keep param as text, so the id is compared as text: 7 finds "7" but not "07".
    const std::string param = std::to_string(id);
    const ItemConfig* item =
        DataConfig::Get<ItemDataConfig>().First([&](const auto& row) { return row.param == param; });
    if (!item) return {};
    return DataConfig::Get<ExcWeaponsDataConfig>().All([item](const auto& row) {
        // A weapon can list several items; one match is enough.
        return std::find(row.itemid.begin(), row.itemid.end(), item->id) != row.itemid.end();
    });
}
