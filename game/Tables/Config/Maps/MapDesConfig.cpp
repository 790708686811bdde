/*
 * Ties the descriptions of maps, collect levels, battle royale maps and chapters to their tables,
 * and picks the table that answers for a map's id. The battle under way is asked first and the
 * id's range second. Collect levels also have their own searches for rank and step rewards, which
 * go through the rows in the order that the table gives them.
 */
#include "game/Tables/Config/Maps/MapDesConfig.h"

#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/TextConfig.h"

CONFIG_FIELDS(MapDesConfig, SerializationConfigBase, big_id, small_id, time, icon, resource, level, mapBaseLevel,
              reward, rewardshow, rewardRound, rewardfakeRound, reward1, reward2, reward3, rewardParam1, rewardParam2,
              rewardParam3, rewardIcon, rewardSoldier, rewardText, bossId, keyWord, expectedTime, recommend, mapRule,
              weightUpSoldier, weightUpEnhancement, weightUpSkill, equipUp, beginStoryID, winStoryID, onTimeStoryList,
              onSummonSoldierStory, startBattleLuckList, luckWeightRate, unlock, skillToHero, hookReward, bossReward,
              num, improve, coin_num, stone_num, magic_num, exp_num)
CONFIG_FIELDS(MapCollectConfig, MapDesConfig, stepreward, steprewardnew, rankReward)
CONFIG_FIELDS(MapVarnokConfig, SerializationConfigBase, mapID, bossid, mapRule, level, resource, step1, step2, step3,
              step4, step5, step6, step7, step8, step9, step10, step11, step12)
CONFIG_FIELDS(BigmapConfig, SerializationConfigBase, chapter, bigchapter, picture, chapterPic, box1, box2, box3, box4,
              equip)
CONFIG_RECORD(BigmapDataConfig, rareRate)

CONFIG_TABLE(MapDesDataConfig, "地图信息")
CONFIG_TABLE(VarnokMapDesDataConfig, "Varnok战地图信息", "Varnok竞赛")
CONFIG_TABLE(MapCollectDataConfig, "收集关卡数据")
CONFIG_TABLE(MapVarnokDataConfig, "Varnok竞赛地图配置", "Varnok竞赛")
CONFIG_TABLE(BigmapDataConfig, "章节表")

const MapDesConfig* MapDesDataConfig::Find(int32_t id, bool bLogError) const {
    // This comes before the ranges, so during a battle royale even an id such as 10001 is looked
    // up in its own table.
    if (ThePlayer->BattleMap == MapType::Varnok) return DataConfig::Get<VarnokMapDesDataConfig>().Find(id, bLogError);
    // Collect levels and bosses share one table. Its rows derive from MapDesConfig, so they can be
    // returned as such, without the step and rank rewards in view.
    if (MapIds::Collect.Has(id) || MapIds::Boss.Has(id))
        return DataConfig::Get<MapCollectDataConfig>().Find(id, bLogError);
    return DataConfigSerializationBase::Find(id, bLogError);
}

std::vector<const MapCollectConfig*> MapCollectConfig::GetRewards() {
    return DataConfig::Get<MapCollectDataConfig>().All([](const auto& row) { return !row.rankReward.empty(); });
}

const MapCollectConfig* MapCollectConfig::NextReward(int32_t id) {
    // Levels without step rewards are dropped first, so that the step to the next entry below
    // can't land on one.
    const auto rows =
        DataConfig::Get<MapCollectDataConfig>().All([](const auto& row) { return !row.steprewardnew.empty(); });
    auto next = std::find_if(rows.begin(), rows.end(), [id](const auto* row) { return row->id == id; });
    // If the rows left are 10001, 10003 and 10007, then 10001 leads to 10003, while 0 or 10002
    // leads to 10001. After 10007 comes the end, which gives null, as does a table without such
    // rows. Only a row that was found is stepped past, so the iterator never goes beyond the end.
    next = id == 0 || next == rows.end() ? rows.begin() : next + 1;
    return next == rows.end() ? nullptr : *next;
}

// The row holds just the key; the text is looked up anew at each call.
std::string BigmapConfig::chapterName() const {
    return TextDataConfig::Language(chapter);
}
std::string BigmapConfig::chapterNameA() const {
    return TextDataConfig::Language(bigchapter);
}
