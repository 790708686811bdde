#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/Ecs/World.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Tables/Config/Battle/SpawnConfiguration.h"

class MapConfig;

namespace Varnok {

// Who comes in a level, or in a fight within it. The rows have to stay where they are until the battle ends.
struct BronMonsterParam {
    std::string debugString;  // its name in messages
    int32_t monsterLimit = 0;
    std::span<const LevelBossConfiguration> levelBossConfigurations;
    std::span<const LevelMonsterConfiguration> levelMonsterConfigurations;
};

// Cuts the rows of a level into waves, and lets them come when the battle's clock says so. Bosses are the business of
// MonsterBossManager. Main thread only.
class MonsterManager {
public:
    using Entity = Engine::Entity;
    using BornCondition = Spawn::BornCondition;

    // One wave. It has to be worth the name: with an id and a count.
    struct BornElement {
        const LevelMonsterConfiguration* levelMonsterConfiguration = nullptr;
        int32_t monsterID = 0, monsterCount = 0;
        float bornTime = 0;  // of the battle
        float bornRadius = 0;

        bool IsFinalBoss() const { return levelMonsterConfiguration->bornParameter.isFinalBoss; }

        bool IsValid() const { return monsterID >= 1 && monsterCount > 0; }
        std::string Log() const;
    };

    static void Initialize(const MapConfig& map);
    // Appended, it comes on top of what is still to come; a challenge counts its times from now on.
    static void Initialize(const BronMonsterParam& mapConfig, bool bAppend, bool isMonsterChallenge);
    static void Exit() { Exit(true, true); }
    static void Exit(bool bClearOrca, bool bClearAI);
    static void Clear();

    // A row as waves: `count` monsters in all, or in each formation.
    static std::vector<BornElement> Cut(const LevelMonsterConfiguration& configuration, int32_t count, float start);
    // All of its waves at once, whatever their times are.
    static std::vector<Entity> BornMonster(const LevelMonsterConfiguration& configuration, bool bUseBossPosWarn);
    // A monster is dying; the death itself is up to the caller.
    static void RemoveMonster(int32_t monsterID);

    static float GetTime();  // seconds of the battle
    static bool IsBornTime(float time) { return time <= GetTime(); }
    static bool CheckCondition(BornCondition condition, Engine::Vector2Int idAndCount);

    // Those that this manager has let come, and bosses.
    static int32_t MonsterCount() { return ms_CurrentMonster; }
    static int32_t MonsterLimit() { return ms_LimitMonster; }
    static void Accumulation(int32_t count) { ms_CurrentMonster += count; }
    static void Decrease(int32_t count) { ms_CurrentMonster = std::max(ms_CurrentMonster - count, 0); }
    static const Engine::Query& MonsterDesc();
    static bool IsMonster(Entity entity);

    static inline float& addMonsterCountRate = PerBattle();  // so much more in each wave: 0.5 is half as many again

private:
    static void AddBorn(const BornElement& element);
    static void Come(const BornElement& element);
    static std::vector<Entity> Born(const BornElement& element, bool bUseWarningPos);
    static void ClearMonster();

    static inline int32_t& ms_CurrentMonster = PerBattle();
    static inline int32_t& ms_LimitMonster = PerBattle(10000);
    static inline Engine::OrderedMap<int32_t, int32_t>& ms_Condition = PerBattle();  // living ones by their kind
};

}  // namespace Varnok
