#pragma once

#include "game/Tables/Config/DataConfig.h"

// The trial island: a grid of tiles, over which the player walks from battle to battle.

ENGINE_ENUM(ETileType, int32_t, eGrass1 = 1, eEnemy = 2, eFriend = 3, eResource = 4, eStoneOrSea = 5, eRandSoldier = 7,
            eRandLuck = 8, eRandOpSoldier = 19)

// A kind of tile.
class TrailCellConfig : public SerializationConfigBase {
public:
    using Table = class TrailCellDataConfig;

    ETileType tileType = {};
    std::string picName;
    std::string desText;  // key
    std::string desInfo;

    static const TrailCellConfig* Get(int32_t id) { return DataConfig::GetConfig<TrailCellConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class TrailCellDataConfig : public DataConfigSerializationBase<TrailCellConfig> {};

// A tile.
class TrialMapConfig : public SerializationConfigBase {
public:
    using Table = class TrialMapDataConfig;

    int32_t tilePosX = 0, tilePosY = 0;
    int32_t cellID = 0;
    int32_t areaID = 0, campType = 0, nearCampID = 0;
    int32_t isBossCamp = 0;  // 1 where the last battle waits
    std::string progressPoint, enemyAward;

    static const TrialMapConfig* Get(int32_t id) { return DataConfig::GetConfig<TrialMapConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class TrialMapDataConfig : public DataConfigSerializationBase<TrialMapConfig> {};

// Who may hold a camp of a strength; of several rows, the island has one.
class TrialCampConfig : public SerializationConfigBase {
public:
    using Table = class TrialCampDataConfig;

    int32_t strength = 0;             // campType of the tile
    float atk = 0, hp = 0;            // of a soldier there, as shares of what the difficulty gives
    std::vector<std::string> guards;  // "unit:place:star:size"
    std::vector<int32_t> buffs;       // that help them

    static const Engine::FieldTable& Fields();
};
class TrialCampDataConfig : public DataConfigSerializationBase<TrialCampConfig> {};

// What the enemies of a difficulty have, and the hero who fights them.
class TrialEnemyLevelConfig : public SerializationConfigBase {
public:
    using Table = class TrialEnemyLevelDataConfig;

    int32_t level = 0;
    float atk = 0, hp = 0;
    int32_t damageRate = 0, defentrate = 0, criticalRate = 0, resistCrit = 0;

    static const TrialEnemyLevelConfig* Get(int32_t id) { return DataConfig::GetConfig<TrialEnemyLevelConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class TrialEnemyLevelDataConfig : public DataConfigSerializationBase<TrialEnemyLevelConfig> {};

// A difficulty.
class TrialSegmentConfig : public SerializationConfigBase {
public:
    using Table = class TrialSegmentDataConfig;

    int32_t rank = 0, DownPer = 0, keepPer = 0;
    int32_t level = 0;  // id of the enemies' strength

    static const Engine::FieldTable& Fields();
};
class TrialSegmentDataConfig : public DataConfigSerializationBase<TrialSegmentConfig> {};

class TrialProgressAwardConfig : public SerializationConfigBase {
public:
    using Table = class TrialProgressAwardDataConfig;

    int32_t rank = 0;    // the difficulty
    std::string taskid;  // "item:count"
    IntMap award;

    static const TrialProgressAwardConfig* Get(int32_t id) {
        return DataConfig::GetConfig<TrialProgressAwardConfig>(id);
    }
    static const Engine::FieldTable& Fields();
};
class TrialProgressAwardDataConfig : public DataConfigSerializationBase<TrialProgressAwardConfig> {};

class TrialRankAwardConfig : public SerializationConfigBase {
public:
    using Table = class TrialRankAwardDataConfig;

    int32_t rank = 0;                  // the difficulty
    int32_t limit = 0, limitDown = 0;  // best and last place
    IntMap award;

    static const TrialRankAwardConfig* Get(int32_t id) { return DataConfig::GetConfig<TrialRankAwardConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class TrialRankAwardDataConfig : public DataConfigSerializationBase<TrialRankAwardConfig> {};

class TrialGuardianConfig : public SerializationConfigBase {
public:
    using Table = class TrialGuardianDataConfig;

    int32_t guardianRank = 0;
    float day1 = 0, day2 = 0, day3 = 0, day4 = 0, day5 = 0, day6 = 0, day7 = 0;

    static const TrialGuardianConfig* Get(int32_t id) { return DataConfig::GetConfig<TrialGuardianConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class TrialGuardianDataConfig : public DataConfigSerializationBase<TrialGuardianConfig> {};
