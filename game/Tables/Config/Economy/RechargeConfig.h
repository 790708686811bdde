#pragma once

#include "game/Tables/Config/DataConfig.h"

// Things for real money.

// Diamonds.
class RechargeConfig : public SerializationConfigBase {
public:
    using Table = class RechargeDataConfig;

    int32_t money = 0;  // price
    std::string picture;
    IntMap reward, first;  // what one gets, and more the first time
    int32_t rechargeallID = 0;

    static const RechargeConfig* Get(int32_t id) { return DataConfig::GetConfig<RechargeConfig>(id); }
    static const std::vector<std::shared_ptr<const RechargeConfig>>& GetAll();
    int32_t GetCostRmb() const;
    float GetCostUSD() const;
    int32_t GetBuyItemCount() const { return FirstValue(reward); }
    int32_t GetExtCount() const { return FirstValue(first); }

    static const Engine::FieldTable& Fields();
};
class RechargeDataConfig : public DataConfigSerializationBase<RechargeConfig> {};

// Everything that the payment sells.
class RechargeAllConfig : public SerializationConfigBase {
public:
    using Table = class RechargeAllDataConfig;

    ENGINE_NESTED_ENUM(coinType, int32_t, eRecharge = 1, eRechargeCard = 2, ePassSeason = 3, ePackage = 4,
                       eItemPack = 5)

    int32_t money = 0, moneydiscount = 0;  // price, and the price shown
    int32_t show = 0;                      // what it is worth
    coinType type = {};
    int32_t searchId = 0;  // in the table of its kind
    IntMap showItem, reward;
    std::string icon;
    IntMap param;  // a price in items, in place of money

    static const RechargeAllConfig* Get(int32_t id) { return DataConfig::GetConfig<RechargeAllConfig>(id); }
    // What sells a card, a pack and so on. Different kinds have the same numbers.
    static const RechargeAllConfig* Find(coinType type, int32_t searchId);
    std::string Names() const;  // here, the title is the key
    bool IsFree() const { return money <= 0 && param.empty(); }

    static const Engine::FieldTable& Fields();
};
class RechargeAllDataConfig : public DataConfigSerializationBase<RechargeAllConfig> {};

ENGINE_ENUM(ERechargeCardType, int32_t, eLordCastleCard = 1, eKingCard = 2, eMythCard = 3)

// A card that gives something every day.
class RechargeCardConfig : public SerializationConfigBase {
public:
    using Table = class RechargeCardDataConfig;

    int32_t money = 0, orignMoney = 0;  // price, and the price before
    ERechargeCardType type = {};
    std::string discountText, effectText;  // keys
    int32_t day = 0;                       // how long it lasts
    IntMap giftItem, lastItem;             // at once, and each day
    std::vector<int32_t> other;
    IntMap equipUp;  // rank -> percentage points
    int32_t free = 0;

    static const RechargeCardConfig* Get(int32_t id) { return DataConfig::GetConfig<RechargeCardConfig>(id); }
    // In all days together.
    int32_t AllGetDiamond() const;
    // What holders of the card of myth have on top when a boss leaves equipment: rank -> percentage points.
    static const IntMap& BonusForFinds();

    static const Engine::FieldTable& Fields();
};
class RechargeCardDataConfig : public DataConfigSerializationBase<RechargeCardConfig> {};

// For the first payment.
class RechargeFirstConfig : public SerializationConfigBase {
public:
    using Table = class RechargeFirstDataConfig;

    IntMap item;
    int32_t money = 0, day = 0;
    IntMap reward;

    static const RechargeFirstConfig* Get(int32_t id) { return DataConfig::GetConfig<RechargeFirstConfig>(id); }
    static const std::vector<std::shared_ptr<const RechargeFirstConfig>>& GetAll();
    static const Engine::FieldTable& Fields();
};
class RechargeFirstDataConfig : public DataConfigSerializationBase<RechargeFirstConfig> {};

// Signing in, for holders of a card.
class RechargeSignConfig : public SerializationConfigBase {
public:
    using Table = class RechargeSignDataConfig;

    int32_t season = 0, num = 0;  // num counts within the season
    IntMap reward;

    static const RechargeSignConfig* Get(int32_t id) { return DataConfig::GetConfig<RechargeSignConfig>(id); }
    static std::vector<const RechargeSignConfig*> GetSeason(int32_t season);
    static const Engine::FieldTable& Fields();
};
class RechargeSignDataConfig : public DataConfigSerializationBase<RechargeSignConfig> {};
