/*
 * Answers what a draw from a pool costs, what the pool holds and how likely each tier is. Pools
 * and their contents are separate tables, joined by poolid.
 */
#include "game/Tables/Config/Economy/PoolConfig.h"

#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/ParamConfig.h"

CONFIG_FIELDS(PoolConfig, SerializationConfigBase, poolTitle, type, page, resource, picture, pictureOffsetX,
              pictureOffsetY, pictureScale, weight, price1, price10, guaranteed, extra, award, iflist, time, selected,
              limit, lockCount, rankNum, showSR)
CONFIG_FIELDS(PoolGroupConfig, SerializationConfigBase, poolid, group, item)

CONFIG_TABLE(PoolDataConfig, "抽卡")
CONFIG_TABLE(PoolGroupDataConfig, "抽卡物品组")

std::pair<int32_t, int32_t> PoolConfig::GetPoolCostItemID(int32_t id) {
    const PoolConfig* pool = Get(id);
    return pool ? pool->GetCostItemID() : std::pair(0, 0);
}

std::vector<const PoolGroupConfig*> PoolGroupConfig::GetPoolReward(int32_t id) {
    return DataConfig::Get<PoolGroupDataConfig>().All([id](const auto& row) { return row.poolid == id; });
}

int32_t PoolConfig::DiamondsForMissing() const {
    // relics is compared with the pool's type, while price is the id of a parameter, not an
    // amount.
    constexpr int32_t relics = 11, price = 85;
    return GrantsWish() || type == relics ? 0 : ParamConfig::GetInt(price);
}

float PoolConfig::BackProbability(int32_t tier) const {
    int32_t sum = 0;
    for (const auto& [other, share] : weight) sum += share;
    const int32_t* own = weight.Find(tier);
    // The share of the tier in the sum of all weights: with 5, 15 and 30, the second has 15 / 50 *
    // 100 = 30 percent. A tier without a weight, or a sum of 0, gives 0 and avoids dividing by
    // zero. The casts keep the fraction that whole numbers would lose.
    return own && sum ? static_cast<float>(*own) / static_cast<float>(sum) * 100 : 0;
}
