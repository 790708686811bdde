/*
 * Ties the levels of the hero, the main city and the collecting buildings to their tables. A
 * building's row is found by type and level together, not by its id.
 */
#include "game/Tables/Config/Maps/CityConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(LevelConfig, SerializationConfigBase, exp)
CONFIG_FIELDS(MainLevelConfig, SerializationConfigBase, attributetext, item, itemMax, attribute, attribute_all)
CONFIG_FIELDS(CollectLevelConfig, SerializationConfigBase, type, level, item, reward, time, totaltime, num)

CONFIG_TABLE(LevelDataConfig, "英雄升级经验值")
CONFIG_TABLE(MainLevelDataConfig, "主城等级")
CONFIG_TABLE(CollectLevelDataConfig, "收集建筑")

const CollectLevelConfig* CollectLevelDataConfig::GetBuildConfig(int32_t type, int32_t level) const {
    return First([&](const auto& row) { return row.type == type && row.level == level; });
}
