/*
 * Ties the boss challenge and its buffs to their tables and turns a boss's raw reward entries into
 * damage steps that a battle's result can be held against.
 */
#include "game/Tables/Config/Maps/BossChallengeConfig.h"

#include "engine/Core/Numbers.h"
#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/TextConfig.h"

CONFIG_FIELDS(BossChallengeConfig, SerializationConfigBase, bossid, level, levelText, background, resource, bossRank,
              reward, hp, recommend, mapid, time, buff1id, buff2id, buff3id, lineupDescription)
CONFIG_FIELDS(BossBuffConfig, SerializationConfigBase, icon, des, attribute, addskill, damage, rank_limit,
              Occupation_limit)

CONFIG_TABLE(BossChallengeDataConfig, "BOSS信息")
CONFIG_TABLE(BossBuffDataConfig, "BossBuffer")

std::string BossChallengeConfig::GetLevel(int32_t level) {
    // The number goes straight into the text key, so a level outside 1 to 7 has to stop here.
    if (level < 1 || level > 7) return {};
    return TextDataConfig::Language("BossChanllengeConfig_LevelText_" + std::to_string(level));
}

std::vector<BossChallengeConfig::Step> BossChallengeConfig::Steps() const {
    std::vector<Step> steps;
    for (const std::string& entry : reward) {
        const auto parts = DataConfig::StringArray(entry);  // the first one is a number for the tables' editors
        if (parts.size() < 4) continue;
        const auto threshold = Engine::Parse<uint64_t>(parts[1]);
        const auto item = Engine::Parse<int32_t>(parts[2]), count = Engine::Parse<int32_t>(parts[3]);
        // With 2,000 hp, a threshold of 25 becomes 25 * 2000 / 100 = 500 damage. Multiplying first
        // matters: in whole numbers 25 / 100 would be 0. An endless boss's threshold is already
        // damage.
        if (threshold && item && count)
            steps.push_back({*threshold, IsEndless() ? *threshold : *threshold * hp / 100, *item, *count});
    }
    return steps;
}
