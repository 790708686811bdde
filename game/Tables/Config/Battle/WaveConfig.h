/*
 * Defines three kinds of rows that schedule what a fight brings, put together from the shared
 * parts for monsters, bosses, items and camera moves. Each row class names its table through the
 * alias Table, by which DataConfig::GetConfig finds where to look. The reader fills the rows once
 * while the table loads; after that they are handed out as const.
 */
#pragma once

#include "game/Tables/Config/Battle/SpawnConfiguration.h"

// A fight that a chest starts.
class ChallengeBatchConfig : public SerializationConfigBase {
public:
    using Table = class ChallengeBatchDataConfig;

    std::string challengeImg;
    std::string challengeDes;  // key
    int32_t monsterLimit = 0;  // alive at a time
    // Seconds; a row gets 60 when neither it nor the defaults above it name another length.
    float duringTime = 60;
    std::vector<LevelMonsterConfiguration> levelMonsterConfigurations;
    std::vector<LevelBossConfiguration> levelBossConfigurations;
    std::vector<LevelItemConfiguration> levelItemConfigurations;
    std::vector<CameraConfiguration> cameraConfigurations;
    std::vector<LevelNodeConfiguration> LevelNodeConfigurations;

    // Null for id 0, and for an unknown id, which is logged too. The first call may load the
    // table.
    static const ChallengeBatchConfig* Get(int32_t id) { return DataConfig::GetConfig<ChallengeBatchConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class ChallengeBatchDataConfig : public DataConfigSerializationBase<ChallengeBatchConfig> {};

// A wave of the battle royale.
class VarnokBatchConfig : public SerializationConfigBase {
public:
    using Table = class VarnokBatchDataConfig;

    int32_t monsterLimit = 0;
    std::vector<LevelMonsterConfiguration> levelMonsterConfigurations;
    std::vector<LevelBossConfiguration> levelBossConfigurations;
    std::vector<LevelItemConfiguration> levelItemConfigurations;
    std::vector<CameraConfiguration> cameraConfigurations;
    std::vector<LevelNodeConfiguration> LevelNodeConfigurations;

    static const VarnokBatchConfig* Get(int32_t id) { return DataConfig::GetConfig<VarnokBatchConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class VarnokBatchDataConfig : public DataConfigSerializationBase<VarnokBatchConfig> {};

// What a step of the tutorial brings: one group, one item, one move of the camera.
class GuideMonsterConfig : public SerializationConfigBase {
public:
    using Table = class GuideMonsterDataConfig;

    // A single group in spite of the plural, so the JSON has an object here, not a list.
    LevelMonsterConfiguration levelMonsterConfigurations;
    LevelItemConfiguration levelItemConfiguration;
    CameraConfiguration cameraConfiguration;

    static const Engine::FieldTable& Fields();
};
class GuideMonsterDataConfig : public DataConfigSerializationBase<GuideMonsterConfig> {};
