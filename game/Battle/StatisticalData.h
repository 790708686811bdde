#pragma once

#include <vector>

#include "engine/Core/OrderedMap.h"
#include "engine/Ecs/Entity.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/SerializationConfigBase.h"

namespace VK_UI {

// A row of a battle's result. "PerTime" is per minute since the unit came.
class StatisticsDetail {
public:
    int32_t id = 0;
    float arriveTime = 0;
    int64_t damage = 0, damagePerTime = 0;
    bool isHighestDamage = false, isHighestDamagePerTime = false;
    int64_t underDamage = 0, underDamagePerTime = 0;
    bool isHighestUnderDamage = false, isHighestUnderDamagePerTime = false;
    int64_t heal = 0;
    bool isHighestHeal = false;
    float controlScore = 0;
    bool isHighestControl = false;
    int32_t killNum = 0;
    bool isHighestKillNum = false;
    bool isMvp = false;

    int64_t GetScore() const { return damage + underDamage + heal + static_cast<int64_t>(controlScore); }
};

// A unit has reached a number of kills that is worth a word.
struct KillData {
    int32_t mID = 0, mCount = 0;
    Engine::Ref<AITIME::AITimer> mWaitTimer;
    int32_t mStep = 0;
};
inline constexpr AI::Event<std::shared_ptr<KillData>> KillsCounted{"SHOW_KILL_DATA"};

}  // namespace VK_UI

struct FallenAngelEvolve {
    Engine::Entity owner;
    int32_t levelNum = 0;
};
inline constexpr AI::Event<std::shared_ptr<FallenAngelEvolve>> FallenAngelEvolves{"ON_FALLENANGEL_EVOLVE"};

namespace VK_Base::Data {

// Who did what in a battle, by the ids of heroes and soldiers. Main thread only.
class StatisticalData {
    template <class K, class V>
    using Table = Engine::OrderedMap<K, V>;

public:
    static inline Table<Occupation, int32_t>& occupationKillStatistics = PerBattle();
    static inline Table<int32_t, int32_t>& soldierKillStatistics = PerBattle();
    static inline Table<int32_t, int32_t>& skillKillStatistics = PerBattle();
    static inline Table<Occupation, int64_t>& occupationDamageStatistics = PerBattle();
    static inline Table<int32_t, int64_t>& soldierDamageStatistics = PerBattle();
    static inline Table<int32_t, int64_t>& skillDamageStatistics = PerBattle();
    static inline Table<int32_t, int64_t>& soldierUnderDamageStatistics = PerBattle();
    static inline Table<int32_t, int64_t>& soldierHealStatistics = PerBattle();
    // Seconds
    static inline Table<int32_t, float>& soldierTakeDisAbleStatistics = PerBattle();
    static inline Table<int32_t, float>& soldierTakeSlowDownStatistics = PerBattle();
    static inline Table<int32_t, float>& soldierArriveTimeStatistics = PerBattle();

    // A hit of the unit `entity`.
    static void AddKillerStatistics(Occupation occupation, int32_t soldier, int32_t skill, int32_t damage,
                                    bool iskilled, Engine::Entity entity);
    static void AddArriveTimeStatistics(int32_t id);  // the first time counts
    static void AddUnderDamageStatistics(int32_t id, int32_t damage) { soldierUnderDamageStatistics[id] += damage; }
    static void AddHealStatistics(int32_t id, int32_t heal);
    static void AddControlStatistics(int32_t id, float time) { soldierTakeDisAbleStatistics[id] += time; }
    static void AddSlowDownStatistics(int32_t id, float time) { soldierTakeSlowDownStatistics[id] += time; }

    // With the best of each column marked, and the best of all.
    static std::vector<std::shared_ptr<VK_UI::StatisticsDetail>> GetStatisticsDetails();

private:
    static void CountKill(int32_t soldier, Engine::Entity entity);
    static void GrowFallenAngel(int32_t kills, Engine::Entity entity);
};

// For the report at the end of a battle.
class TaskManager {
public:
    static inline Engine::OrderedMap<int32_t, int32_t>& summonSolider = PerBattle();
    static inline std::vector<int32_t>& deadEquipDropMonster = PerBattle();

    static void AddSummonSolider(int32_t id) { ++summonSolider[id]; }
};

}  // namespace VK_Base::Data
