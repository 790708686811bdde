/*
 * Finds the task for a soldier's star and the soul seal for a soldier's level. Both search their
 * tables for the first row that fits and give null when there is none.
 */
#include "game/Tables/Config/Growth/StarTaskConfig.h"

#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

CONFIG_FIELDS(StarTaskConfig, SerializationConfigBase, soldierid, des, taskid, itemid, num)
CONFIG_FIELDS(SoulSealConfig, SerializationConfigBase, rank, level, item, star, attribute, attribute_all)

CONFIG_TABLE(StarTaskDataConfig, "星级任务")
CONFIG_TABLE(SoulSealDataConfig, "魂印配置", "魂印")

const StarTaskConfig* StarTaskDataConfig::GetTaskByIdAndNum(int32_t soldierID, int32_t num) const {
    // Above six stars no search is made, even if the table has such a row.
    if (num > 6) return nullptr;
    return First([&](const auto& row) { return row.soldierid == soldierID && row.num == num; });
}

const SoulSealConfig* SoulSealConfig::Find(int32_t solderID, int32_t hunYinLevel) {
    const SoldierConfig* soldier = SoldierConfig::Get(solderID);
    if (!soldier) return nullptr;
    // Seals belong to ranks, so soldiers of one rank share the same row at a level.
    return DataConfig::Get<SoulSealDataConfig>().First(
        [&](const auto& row) { return row.rank == soldier->rank && row.level == hunYinLevel; });
}
