/*
 * Lists the fields of the shops and adverts, and finds the advert that belongs to a place in the
 * game.
 */
#include "game/Tables/Config/Economy/ShopConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(ShopConfig, SerializationConfigBase, type, num, price, ifAd, limit, lockway, poolId, time, itemType,
              condition, unlockLevel)
CONFIG_FIELDS(SpecialShopConfig, SerializationConfigBase, num, price, ifAd, day, origin, discount)
CONFIG_FIELDS(AdvertisementConfig, SerializationConfigBase, advertisementID, shopconfigID, SpecialShopConfig)

CONFIG_TABLE(ShopDataConfig, "商店配置")
CONFIG_TABLE(SpecialShopDataConfig, "神秘商店")
CONFIG_TABLE(AdvertisementDataConfig, "广告配置", "充值")

const AdvertisementConfig* AdvertisementConfig::Find(ADShopType type, int32_t shopID) {
    const auto& table = DataConfig::Get<AdvertisementDataConfig>();
    switch (type) {
        // This place has one fixed row, so shopID plays no part; the same goes for MainCityGuaJi.
        case ADShopType::FuHuo: return Get(1);
        // The two shops number their goods separately, so each one searches its own column.
        case ADShopType::FuLiShop: return table.First([=](const auto& row) { return row.shopconfigID == shopID; });
        case ADShopType::SpecialShop:
            return table.First([=](const auto& row) { return row.SpecialShopConfig == shopID; });
        case ADShopType::MainCityGuaJi: return Get(19);
    }
    // Reached only with a value that none of the cases name.
    return nullptr;
}
