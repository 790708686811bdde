/*
 * Binds the boss challenges and their buffs to their tables, and fetches the text for a challenge
 * level.
 */
#include "game/DuveDez/Config/Maps/BossChallengeConfig.h"

#include "game/DuveDez/Config/TableClass.h"
#include "game/DuveDez/Config/Texts/TextConfig.h"

CONFIG_FIELDS(BossChallengeConfig, SerializationConfigBase, bossid, level, levelText, background, resource, bossRank,
              reward, hp, recommend, mapid, time, buff1id, buff2id, buff3id, lineupDescription)
CONFIG_FIELDS(BossBuffConfig, SerializationConfigBase, icon, des, attribute, addskill, damage, rank_limit,
              Occupation_limit)

CONFIG_TABLE(BossChallengeDataConfig, "BOSS信息")
CONFIG_TABLE(BossBuffDataConfig, "BossBuffer")

std::string BossChallengeConfig::GetLevel(int32_t level) {
    // Levels outside 1 to 7 give an empty text without a lookup. Level 3 asks for the key that
    // ends in "_3".
    if (level < 1 || level > 7) return {};
    return TextDataConfig::Language("BossChanllengeConfig_LevelText_" + std::to_string(level));
}
