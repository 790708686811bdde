/*
 * Lists, for three kinds of wave rows, the fields that the table reader can fill from JSON, and
 * declares their tables. A member that isn't listed here keeps its default, and a key that no
 * listed field matches costs the row.
 */
#include "game/Tables/Config/Battle/WaveConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(ChallengeBatchConfig, SerializationConfigBase, challengeImg, challengeDes, monsterLimit, duringTime,
              levelMonsterConfigurations, levelBossConfigurations, levelItemConfigurations, cameraConfigurations,
              LevelNodeConfigurations)
CONFIG_FIELDS(VarnokBatchConfig, SerializationConfigBase, monsterLimit, levelMonsterConfigurations,
              levelBossConfigurations, levelItemConfigurations, cameraConfigurations, LevelNodeConfigurations)
CONFIG_FIELDS(GuideMonsterConfig, SerializationConfigBase, levelMonsterConfigurations, levelItemConfiguration,
              cameraConfiguration)

CONFIG_TABLE(ChallengeBatchDataConfig, "挑战波次配置", "地图")
CONFIG_TABLE(VarnokBatchDataConfig, "Varnok战波次配置", "Varnok竞赛")
CONFIG_TABLE(GuideMonsterDataConfig, "", "引导怪物配置")
