#pragma once

#include "game/Tables/Config/DataConfig.h"

// A pool that summonings draw from.
class PoolConfig : public SerializationConfigBase {
public:
    using Table = class PoolDataConfig;

    std::string poolTitle;  // key
    int32_t type = 0;
    std::string page, resource;  // pictures: tab, background
    int32_t picture = 0;         // the unit shown
    float pictureOffsetX = 0, pictureOffsetY = 0, pictureScale = 0;
    IntMap weight;                   // of the tiers
    IntMap price1, price10;          // of one draw and of ten
    IntMap guaranteed;               // tier: one comes within so many draws
    std::vector<std::string> extra;  // "slot:kind:draws:group"
    IntMap award;                    // for each draw
    int32_t iflist = 0;
    std::string time;  // "1:days" for a pool that comes and goes
    int32_t selected = 0;
    int32_t limit = 0;
    int32_t lockCount = 0;  // draws elsewhere that open it
    IntMap rankNum;
    std::vector<int32_t> showSR;

    static constexpr int32_t Legends = 3;  // their tier where soldiers or heroes are drawn
    // The player names one of its legends, who comes in place of the others.
    bool GrantsWish() const { return type == 2 || type == 6; }
    // For each item that the price lacks; 0 where nothing else counts.
    int32_t DiamondsForMissing() const;

    float BackProbability(int32_t tier) const;  // in percent

    static const PoolConfig* Get(int32_t id) { return DataConfig::GetConfig<PoolConfig>(id); }
    // Item and count of one draw; 0 when there is no such pool or price.
    static std::pair<int32_t, int32_t> GetPoolCostItemID(int32_t id);
    std::pair<int32_t, int32_t> GetCostItemID() const { return {FirstKey(price1), FirstValue(price1)}; }
    std::vector<int32_t> TimeParam() const { return ParseInt(time); }
    static std::vector<int32_t> ParseInt(std::string_view param) { return DataConfig::ParseInt(param); }
    static std::vector<std::string> StringArray(std::string_view param) { return DataConfig::StringArray(param); }

    static const Engine::FieldTable& Fields();
};
class PoolDataConfig : public DataConfigSerializationBase<PoolConfig> {};

// Something that a pool holds.
class PoolGroupConfig : public SerializationConfigBase {
public:
    using Table = class PoolGroupDataConfig;

    int32_t poolid = 0;
    int32_t group = 0;  // tier
    std::string item;   // "item:count"

    static const PoolGroupConfig* Get(int32_t id) { return DataConfig::GetConfig<PoolGroupConfig>(id); }
    int32_t GetItemID() const { return DataConfig::ParseInt(item).front(); }
    static std::vector<const PoolGroupConfig*> GetPoolReward(int32_t id);

    static const Engine::FieldTable& Fields();
};
class PoolGroupDataConfig : public DataConfigSerializationBase<PoolGroupConfig> {};
