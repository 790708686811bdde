/*
 * Binds the draw pools and their item groups to their tables, and looks up a pool's cost and its
 * rewards by id.
 */
#include "game/DuveDez/Config/Economy/PoolConfig.h"

#include "game/DuveDez/Config/TableClass.h"

CONFIG_FIELDS(PoolConfig, SerializationConfigBase, poolTitle, type, page, resource, picture, pictureOffsetX,
              pictureOffsetY, pictureScale, weight, price1, price10, guaranteed, extra, award, iflist, time, selected,
              limit, lockCount, rankNum, showSR)
CONFIG_FIELDS(PoolGroupConfig, SerializationConfigBase, poolid, group, item)

CONFIG_TABLE(PoolDataConfig, "抽卡")
CONFIG_TABLE(PoolGroupDataConfig, "抽卡物品组")

std::pair<int32_t, int32_t> PoolConfig::GetPoolCostItemID(int32_t id) {
    const PoolConfig* pool = Get(id);
    // An unknown pool gives a cost of (0, 0).
    return pool ? pool->GetCostItemID() : std::pair(0, 0);
}

std::vector<const PoolGroupConfig*> PoolGroupConfig::GetPoolReward(int32_t id) {
    // Compares poolid, not the row's own id, since many rows can belong to one pool. A pool
    // without rows gives an empty list.
    return DataConfig::Get<PoolGroupDataConfig>().All([id](const auto& row) { return row.poolid == id; });
}
