#pragma once

#include "game/Tables/Config/DataConfig.h"

// Rewards for places in the ranking of a boss.
class RankBossRewardConfig : public SerializationConfigBase {
public:
    using Table = class RankBossRewardDataConfig;

    int32_t bossid = 0;
    int32_t rankStart = 0, rankEnd = 0;  // below 0: all further ones
    std::vector<IntMap> reward;

    bool Has(int32_t place) const { return rankStart <= place && (rankEnd < 0 || place <= rankEnd); }
    IntMap Goods() const;  // all of the reward
    static std::vector<const RankBossRewardConfig*> GetConfigByBossID(int32_t id);
    static const Engine::FieldTable& Fields();
};
class RankBossRewardDataConfig : public DataConfigSerializationBase<RankBossRewardConfig> {};

// Rewards for places in an event.
class RankRewardActivityConfig : public SerializationConfigBase {
public:
    using Table = class RankRewardActivityDataConfig;

    ENGINE_NESTED_ENUM(EActivityRankType, int32_t, eCardSummon = 1, eRefresh = 2)

    EActivityRankType type = {};
    int32_t rankup = 0, rankdown = 0;
    IntMap reward;

    static const RankRewardActivityConfig* Get(int32_t id) {
        return DataConfig::GetConfig<RankRewardActivityConfig>(id);
    }
    static const Engine::FieldTable& Fields();
};
class RankRewardActivityDataConfig : public DataConfigSerializationBase<RankRewardActivityConfig> {};

// A rank of the battle royale.
class RankVarnokConfig : public SerializationConfigBase {
public:
    using Table = class RankVarnokDataConfig;

    std::string icon;
    int32_t bigRank = 0;
    int32_t rankStart = 0, rankEnd = 0;  // score; the end belongs to the next rank
    int32_t inherit = 0;
    IntMap rewardFirst, rewardFinal, rewardWeek;
    IntMap map, effect;
    int32_t rtime = 0;
    IntMap buff1id, buff2id, buff3id;

    static const RankVarnokConfig* GetRankByCount(int32_t num);
    static const Engine::FieldTable& Fields();
};
class RankVarnokDataConfig : public DataConfigSerializationBase<RankVarnokConfig> {};
