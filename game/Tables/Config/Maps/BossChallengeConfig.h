#pragma once

#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/DataConfig.h"

namespace ParamId {
inline constexpr int32_t BossBattles = 121, BossBattlePrice = 60;  // a day, and of a further one
}

class BossChallengeConfig : public SerializationConfigBase {
public:
    using Table = class BossChallengeDataConfig;

    int32_t bossid = 0;
    int32_t level = 0;      // of difficulty, 1 to 7
    std::string levelText;  // key
    std::string background, resource, bossRank;
    std::vector<std::string> reward;
    uint64_t hp = 0;
    std::vector<int32_t> recommend;  // heroes and soldiers
    int32_t mapid = 0;
    int32_t time = 0;
    std::vector<int32_t> buff1id, buff2id, buff3id;
    std::string lineupDescription;

    // He can't be beaten: each time he falls he comes back stronger.
    bool IsEndless() const { return level == EndlessLevel || hp >= EndlessHp; }

    // What the player gets for the damage that he has done in one battle. Entries that can't be read are left out.
    struct Step {
        uint64_t Threshold = 0;  // percent of the boss's life; of an endless one, damage
        uint64_t Damage = 0;
        int32_t Item = 0, Count = 0;
    };
    std::vector<Step> Steps() const;

    static constexpr int32_t EndlessLevel = 6;
    static constexpr uint64_t EndlessHp = 9'999'999'999;
    static const BossChallengeConfig* Get(int32_t id) { return DataConfig::GetConfig<BossChallengeConfig>(id); }
    // The name of a difficulty; empty outside 1 to 7.
    static std::string GetLevel(int32_t level);

    static const Engine::FieldTable& Fields();
};
class BossChallengeDataConfig : public DataConfigSerializationBase<BossChallengeConfig> {};

class BossBuffConfig : public SerializationConfigBase {
public:
    using Table = class BossBuffDataConfig;

    std::string icon;
    std::string des;  // key
    std::vector<AttributeBonus> attribute;
    std::vector<int32_t> addskill;
    IntMap damage;                        // 1 for plain strikes, 2 for all others -> percent more
    IntMap rank_limit, Occupation_limit;  // how often they can be called against the boss of a challenge

    static const BossBuffConfig* Get(int32_t id) { return DataConfig::GetConfig<BossBuffConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class BossBuffDataConfig : public DataConfigSerializationBase<BossBuffConfig> {};
