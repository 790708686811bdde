/*
 * Finds the rows of a boss ranking and the royale rank for a score, and adds up what a ranking row
 * gives. The three tables are registered here with their fields.
 */
#include "game/Tables/Config/Ranks/RankConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(RankBossRewardConfig, SerializationConfigBase, bossid, rankStart, rankEnd, reward)
CONFIG_FIELDS(RankRewardActivityConfig, SerializationConfigBase, type, rankup, rankdown, reward)
CONFIG_FIELDS(RankVarnokConfig, SerializationConfigBase, icon, bigRank, rankStart, rankEnd, inherit, rewardFirst,
              rewardFinal, rewardWeek, map, effect, rtime, buff1id, buff2id, buff3id)

CONFIG_TABLE(RankBossRewardDataConfig, "排行奖励")
CONFIG_TABLE(RankRewardActivityDataConfig, "冲刺排名奖励", "冲刺活动")
CONFIG_TABLE(RankVarnokDataConfig, "Varnok竞赛段位")

RankBossRewardConfig::IntMap RankBossRewardConfig::Goods() const {
    // An item may occur in several maps of the reward, and its counts are summed: 5 -> 10 and 5 ->
    // 20 become 5 -> 30.
    IntMap all;
    for (const auto& goods : reward)
        for (const auto& [id, count] : goods) all[id] += count;
    return all;
}
std::vector<const RankBossRewardConfig*> RankBossRewardConfig::GetConfigByBossID(int32_t id) {
    return DataConfig::Get<RankBossRewardDataConfig>().All([id](const auto& row) { return row.bossid == id; });
}

// With ranks 0 to 100 and 100 to 200, a score of 100 gets the second. A negative rankEnd does not
// mean open-ended here, unlike in RankBossRewardConfig::Has.
const RankVarnokConfig* RankVarnokConfig::GetRankByCount(int32_t num) {
    return DataConfig::Get<RankVarnokDataConfig>().First(
        [num](const auto& row) { return row.rankStart <= num && num < row.rankEnd; });
}
