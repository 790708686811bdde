#pragma once

#include "game/Tables/Config/DataConfig.h"

class SoldierConfig;

ENGINE_ENUM(ItemType, int32_t, All = 0, Resource = 1, Other = 2, Piece = 3, Develop = 4, UseToGet = 5, UseToSelect = 6,
            UseToRandom = 7, UseToGetEquip = 8, UseToDrop = 9, UseCity = 10, UseChooseEquip = 11, UseAllEquip = 12)
// What an id names, by its range.
ENGINE_ENUM(EItemType, int32_t, eNone = 0, eItem = 1, eHero = 2, eSolider = 3, eHead = 4, eFrame = 5, eTitle = 6,
            eRelic = 7)

class ItemConfig : public SerializationConfigBase {
public:
    using Table = class ItemDataConfig;

    std::string icon;
    ItemType type = ItemType::All;
    Rank rank = Rank::Default;
    std::string param;  // by type; of a piece, the soldier
    std::string des;    // key
    IntMap price;
    // Where it is found, as lists with ',': the screen, what players read, the level.
    std::string itemAccess, sourceText, sourceLevelID;
    std::vector<int32_t> lockId;  // what each of these needs
    int32_t itemInGamingID = 0;   // its form on a battle map

    static const ItemConfig* Get(int32_t id) { return DataConfig::GetConfig<ItemConfig>(id); }
    static EItemType GetItemType(int32_t id);
    // The soldier whose piece the item is, with the item's row; two times null for other items.
    static std::pair<const SoldierConfig*, const ItemConfig*> GetSoldierConfigByItem(int32_t itemID);

    static const Engine::FieldTable& Fields();
};
class ItemDataConfig : public DataConfigSerializationBase<ItemConfig> {};

// A level of the bag for equipment.
class BagConfig : public SerializationConfigBase {
public:
    using Table = class BagDataConfig;

    IntMap item;        // cost
    int32_t param = 0;  // more places

    static const Engine::FieldTable& Fields();
};
class BagDataConfig : public DataConfigSerializationBase<BagConfig> {};

// A price in real money.
class MoneyConfig : public SerializationConfigBase {
public:
    using Table = class MoneyDataConfig;

    int32_t CNY = 0;
    float USD = 0;

    static const MoneyConfig* Get(int32_t id) { return DataConfig::GetConfig<MoneyConfig>(id); }
    // 0 for a price that is missing.
    static int32_t GetCNY(int32_t id);
    static std::string GetCNYString(int32_t id);
    static std::string GetCNYStringHalf(int32_t id);
    static float GetUSD(int32_t id);
    static std::string GetUSDString(int32_t id);

    static const Engine::FieldTable& Fields();
};
class MoneyDataConfig : public DataConfigSerializationBase<MoneyConfig> {};
