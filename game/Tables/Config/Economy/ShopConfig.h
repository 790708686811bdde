#pragma once

#include "game/Tables/Config/DataConfig.h"

ENGINE_ENUM(EShopItemType, int32_t, eItem = 0, eWelfare = 1, eExchange = 2, eSoldierExchange = 3, e3V3Item = 4,
            eFriendship = 5, eActivity = 6, eBattlePass = 7, eJingJiChang = 8, eTrial = 9, eAdventure = 10,
            eBaoZhu = 11)
ENGINE_ENUM(UpdateType, int32_t, eFixed = 1, eUpdate = 2)

class ShopConfig : public SerializationConfigBase {
public:
    using Table = class ShopDataConfig;

    EShopItemType type = EShopItemType::eItem;  // the page
    IntMap num, price;                          // what is sold, and for what
    bool ifAd = false;                          // paid by watching an advert
    IntMap limit;                               // kind of limit -> count
    IntMap lockway;
    int32_t poolId = 0;
    std::string time;
    UpdateType itemType = {};
    IntMap condition;
    int32_t unlockLevel = 0;

    static const ShopConfig* Get(int32_t id) { return DataConfig::GetConfig<ShopConfig>(id); }
    // Item and count; 0 for what is empty.
    std::pair<int32_t, int32_t> GetShopItem() const { return {FirstKey(num), FirstValue(num)}; }
    int32_t GetCostItemID() const { return FirstKey(price); }
    int32_t GetCostItemCount() const { return FirstValue(price); }

    static const Engine::FieldTable& Fields();
};
class ShopDataConfig : public DataConfigSerializationBase<ShopConfig> {};

// The mystery shop.
class SpecialShopConfig : public SerializationConfigBase {
public:
    using Table = class SpecialShopDataConfig;

    IntMap num, price;
    bool ifAd = false;
    int32_t day = 0;     // of the fourteen days
    int32_t origin = 0;  // the price before
    std::string discount;

    static const SpecialShopConfig* Get(int32_t id) { return DataConfig::GetConfig<SpecialShopConfig>(id); }
    std::pair<int32_t, int32_t> GetShopItem() const { return {FirstKey(num), FirstValue(num)}; }
    std::pair<int32_t, int32_t> GetCostItem() const { return {FirstKey(price), FirstValue(price)}; }

    static const Engine::FieldTable& Fields();
};
class SpecialShopDataConfig : public DataConfigSerializationBase<SpecialShopConfig> {};

// Where an advert can be watched for something.
ENGINE_ENUM(ADShopType, int32_t, FuHuo = 0, FuLiShop = 1, SpecialShop = 2, MainCityGuaJi = 3)

class AdvertisementConfig : public SerializationConfigBase {
public:
    using Table = class AdvertisementDataConfig;

    int32_t advertisementID = 0;    // the item that counts the adverts
    int32_t shopconfigID = 0;       // the good that it pays for, in the shop
    int32_t SpecialShopConfig = 0;  // and in the mystery shop

    static const AdvertisementConfig* Get(int32_t id) { return DataConfig::GetConfig<AdvertisementConfig>(id); }
    static const AdvertisementConfig* Find(ADShopType type, int32_t shopID);

    static const Engine::FieldTable& Fields();
};
class AdvertisementDataConfig : public DataConfigSerializationBase<AdvertisementConfig> {};
