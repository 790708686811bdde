/*
 * Works out what equipment is worth and what it costs: selling prices, base values by level,
 * forging and refining prices, and the stones between mythic levels. Each answer is computed
 * afresh from table rows and parameters. StoneNum and CanGetLevel walk the same mythic rows in
 * opposite senses, one from a level to stones and the other from stones to a level, so both rely
 * on those rows being in the order of the levels.
 */
#include "game/Tables/Config/Growth/EquipmentConfig.h"

#include "engine/Core/Numbers.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/ParamConfig.h"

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
    // Level 1 sells at the base price, and lower levels count as 1. With a base of 100 and a
    // priceLevel of 20, level 3 gives 100 + 20 * 2 = 140.
    return {FirstKey(price), FirstValue(price) + priceLevel * (std::max(level, 1) - 1)};
}

std::vector<std::pair<int32_t, double>> EquipmentEntryConfig::BaseAt(int32_t level) const {
    std::vector<std::pair<int32_t, double>> values;
    for (const auto& text : DataConfig::ParseStringList(baseatt)) {
        const auto parts = DataConfig::ParseFloat(text);
        // An entry without exactly three numbers is passed over, so the result may be shorter than
        // the text.
        if (parts.size() != 3) continue;
        const double value = parts[1] + parts[2] * (double(level) - 1);
        // Rounded to one decimal: a value of 10 with a growth of 1.25 is 13.75 at level 4, and
        // becomes 13.8.
        values.emplace_back(static_cast<int32_t>(parts[0]), std::round(value * 10) / 10);
    }
    return values;
}

EquipmentMythConfig::Crystals EquipmentMythConfig::ForgingPrice(int32_t level, VK_Base::Occupation profession,
                                                                EquipmentPart part) {
    const auto* row = DataConfig::Get<EquipmentMythDataConfig>().Find(level, false);
    // A level without a row costs nothing in any crystal, so a caller can't tell it from a free
    // one by the price.
    if (!row) return {};
    Crystals price{FirstValue(row->spendMl), FirstValue(row->spendXc), FirstValue(row->spendYy)};
    // "217:1.5,218:1.5,219:1.5": a factor for each.
    const auto dearer = [&price](int32_t param) {
        // Factors go by their place, red, blue, then gold; the id before each isn't compared. With
        // fewer than three entries the price stays as it is.
        const auto factors = DataConfig::ParseStringList(ParamConfig::Get(param));
        int32_t* const counts[] = {&price.Red, &price.Blue, &price.Gold};
        for (size_t i = 0; factors.size() >= std::size(counts) && i < std::size(counts); ++i)
            if (const auto factor = DataConfig::ParseFloat(factors[i]); factor.size() > 1)
                *counts[i] = Engine::Truncate(factor[1] * static_cast<float>(*counts[i]));
    };
    // When both class and part are chosen, the factors apply in turn, and fractions are cut off
    // after each: 5 crystals at 1.5 twice become 7, then 10, not 11.
    if (profession != VK_Base::Occupation::Null) dearer(ParamId::ForgingClass);
    if (part != EquipmentPart::All) dearer(ParamId::ForgingPart);
    return price;
}

// Legend and Myth have parameters of their own and other ranks share one. The map is empty when
// the parameter yields none.
SerializationConfigBase::IntMap RelicConfig::RefiningPrice() const {
    return ParamConfig::NewGetMap(rank == Rank::Legend ? ParamId::LegendRefining
                                  : rank == Rank::Myth ? ParamId::MythRefining
                                                       : ParamId::Refining)
        .value_or(IntMap());
}

int32_t EquipmentMythConfig::StoneNum(int32_t level) {
    const auto& rows = DataConfig::Get<EquipmentMythDataConfig>().values;
    int32_t stones = 0;
    // Row i holds the step from level i + 1 to i + 2, so level 3 adds up rows 0 and 1. Level 1 or
    // less needs no stones, and a level past the table costs the sum of all rows.
    for (size_t i = 0; i < rows.size() && static_cast<int32_t>(i) + 2 <= level; ++i)
        stones += FirstValue(rows[i]->spend);
    return stones;
}

int32_t EquipmentMythConfig::CanGetLevel(int32_t level, int32_t count) {
    const auto& rows = DataConfig::Get<EquipmentMythDataConfig>().values;
    // Starts at the row that pays for leaving the present level. From level 1 with 35 stones and
    // steps of 10, 20 and 30, two steps are paid and the result is 3; the 5 stones left over
    // aren't reported.
    for (size_t i = static_cast<size_t>(std::max(level, 1) - 1); i < rows.size(); ++i) {
        count -= FirstValue(rows[i]->spend);
        if (count < 0) break;
        ++level;
    }
    return level;
}

std::vector<const ExcWeaponsConfig*> ExcWeaponsConfig::GetTagConfigs(int32_t id) {
    // Items keep their param as text, so the id is compared as text too.
    const std::string param = std::to_string(id);
    const ItemConfig* item =
        DataConfig::Get<ItemDataConfig>().First([&](const auto& row) { return row.param == param; });
    if (!item) return {};
    // The way leads from the id to an item and from there to the weapons that list it; without
    // such an item the result is empty.
    return DataConfig::Get<ExcWeaponsDataConfig>().All([item](const auto& row) {
        return std::find(row.itemid.begin(), row.itemid.end(), item->id) != row.itemid.end();
    });
}
