/*
 * Ties the trial island's tiles, camps, enemies, difficulties and awards to their tables; it holds
 * no rules of its own. The rows refer to each other by value: a tile's campType meets the strength
 * of a camp, and a difficulty's level is the id of an enemy row, of whose atk and hp the camp's
 * soldiers get a share.
 */
#include "game/Tables/Config/Maps/TrialConfig.h"

#include "game/Tables/Config/TableClass.h"

// The class is spelled TrailCellConfig in the header too, unlike its neighbours, and both have to
// agree.
CONFIG_FIELDS(TrailCellConfig, SerializationConfigBase, tileType, picName, desText, desInfo)
CONFIG_FIELDS(TrialMapConfig, SerializationConfigBase, tilePosX, tilePosY, cellID, areaID, campType, nearCampID,
              isBossCamp, progressPoint, enemyAward)
CONFIG_FIELDS(TrialCampConfig, SerializationConfigBase, strength, atk, hp, guards, buffs)
CONFIG_FIELDS(TrialEnemyLevelConfig, SerializationConfigBase, level, atk, hp, damageRate, defentrate, criticalRate,
              resistCrit)
CONFIG_FIELDS(TrialSegmentConfig, SerializationConfigBase, rank, DownPer, keepPer, level)
CONFIG_FIELDS(TrialProgressAwardConfig, SerializationConfigBase, rank, taskid, award)
CONFIG_FIELDS(TrialRankAwardConfig, SerializationConfigBase, rank, limit, limitDown, award)
CONFIG_FIELDS(TrialGuardianConfig, SerializationConfigBase, guardianRank, day1, day2, day3, day4, day5, day6, day7)

CONFIG_TABLE(TrailCellDataConfig, "地块类型", "试炼岛")
CONFIG_TABLE(TrialMapDataConfig, "UI大地图块配置", "试炼岛")
CONFIG_TABLE(TrialCampDataConfig, "试炼岛营地守军", "试炼岛")
CONFIG_TABLE(TrialEnemyLevelDataConfig, "试炼岛敌人数值表", "试炼岛")
CONFIG_TABLE(TrialSegmentDataConfig, "试炼岛难度表", "试炼岛")
CONFIG_TABLE(TrialProgressAwardDataConfig, "进度奖励", "试炼岛")
CONFIG_TABLE(TrialRankAwardDataConfig, "排名奖励", "试炼岛")
CONFIG_TABLE(TrialGuardianDataConfig, "", "试炼岛")
