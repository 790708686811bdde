#pragma once

#include <optional>

#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/DataConfig.h"

// A tier of the arena.
class RankArenaConfig : public SerializationConfigBase {
public:
    using Table = class RankArenaDataConfig;

    ENGINE_NESTED_ENUM(RankType, int32_t, EQingTong = 0, EBaiYin = 1, EHuangJing = 2, EBoJing = 3, EZhuanShi = 4,
                       EWangzhe = 5)

    std::string icon;
    int32_t teamnum = 0;
    int32_t ranknum = 0, ranknummin = 0;  // score
    int32_t awardup = 0;
    IntMap firstaward;
    RankType ranktype = {};

    static const RankArenaConfig* Get(int32_t id) { return DataConfig::GetConfig<RankArenaConfig>(id); }
    // The tiers by group, in the order of the table.
    static Engine::OrderedMap<RankType, std::vector<const RankArenaConfig*>> GetRank();

    static const Engine::FieldTable& Fields();
};
class RankArenaDataConfig : public DataConfigSerializationBase<RankArenaConfig> {};

// What a band of places in the arena gives.
class AwardArenaConfig : public SerializationConfigBase {
public:
    using Table = class AwardArenaDataConfig;

    IntMap rank;  // last place -> first place
    int32_t time = 0;
    IntMap afkrewards, weekaward;
    IntMap sameaward;  // bands with the same first key share a line

    static const AwardArenaConfig* GetConfigByRank(int32_t rank);
    // One for each line.
    static std::vector<const AwardArenaConfig*> GetAwardArenaConfigs();

    static const Engine::FieldTable& Fields();
};
class AwardArenaDataConfig : public DataConfigSerializationBase<AwardArenaConfig> {};

// What units of a kind give when enough of them stand in a line-up. The tiers of a kind rise with the table.
class BondArenaConfig : public SerializationConfigBase {
public:
    using Table = class BondArenaDataConfig;

    std::string activation;  // "kind:count,..."
    std::string des;         // key
    std::vector<AttributeBonus> attribute;
    std::string icon;

    // Nothing for bond 27 and for a missing one.
    static std::optional<IntMap> GetBondActivation(int32_t id);
    // The highest tier that a number of units reaches, or null.
    static const BondArenaConfig* GetBondByNum(int32_t id, int32_t num);

    static const Engine::FieldTable& Fields();
};
class BondArenaDataConfig : public DataConfigSerializationBase<BondArenaConfig> {};
