#pragma once

#include "game/Tables/Config/DataConfig.h"

// A gift pack. Its price is the good of the payment (RechargeAllConfig) whose searchId it is.
class PackageConfig : public SerializationConfigBase {
public:
    using Table = class PackageDataConfig;

    ENGINE_NESTED_ENUM(PackType, int32_t, Eresident = 1, Ecity = 2, Esoldier = 3, Enew = 4, Eactivity = 5,
                       EcardSummon = 6, Erefresh = 7, ENewSoldier = 8)
    ENGINE_NESTED_ENUM(ELimitBuy, int32_t, eNone = -1, eDay = 1, eWeek = 2, eMonth = 3, eAlway = 4, eActivity = 5)
    ENGINE_NESTED_ENUM(EPackageBGType, int32_t, eFree = 1, eBuy = 2, eExpensive = 3)

    int32_t level = 0;
    std::string icon, IconMain;
    PackType type = {};
    int32_t soldier = 0;
    int32_t show = 0;  // what it is worth
    IntMap itemId;     // what is in it
    Engine::OrderedMap<ELimitBuy, int32_t> limit;
    int32_t time = 0;
    IntMap activityTime;
    int32_t inMain = 0;
    float offsetX = 0, offsetY = 0, scale = 0;
    EPackageBGType dbnumber = {};
    int32_t discount = 0;

    struct LimitText {
        std::string Text;  // "this week (1/2)"; empty without a limit
        bool IsReached = false;
    };
    LimitText GetLimitText(int32_t nowBuyCount) const;

    struct Price {
        std::string Text;
        bool InDiamonds = false;
        bool CanBuy = true;  // there are enough diamonds
    };
    Price PriceText(bool bRMB) const;

    static const Engine::FieldTable& Fields();
};
class PackageDataConfig : public DataConfigSerializationBase<PackageConfig> {};

// A step of a fund, which pays back as the player gets on.
class FundConfig : public SerializationConfigBase {
public:
    using Table = class FundDataConfig;

    ENGINE_NESTED_ENUM(FundType, int32_t, EMain = 1, ECollect = 2)

    FundType Type = {};
    int32_t Condition = 0;     // the map to reach
    IntMap itemfree, itempay;  // for everyone, and for buyers
    int32_t Phase = 0;

    // Where the player stands in the story, and in the resource levels. The story's last level counts on arrival.
    bool IsReached(int32_t mainMap, int32_t collectMap) const {
        return Type == FundType::EMain ? Condition <= mainMap : Condition < collectMap;
    }
    static std::vector<const FundConfig*> GetTypeConfig(FundType type, int32_t phase);
    // The phase that the player is in.
    static int32_t GetMainMaxPhase();
    static int32_t GetCollectMaxPhase();

    static const Engine::FieldTable& Fields();
};
class FundDataConfig : public DataConfigSerializationBase<FundConfig> {};
