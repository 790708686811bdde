#pragma once
// In reserve: for scenes that enemies enter without a plan; levels have the MonsterManager.

#include <deque>

#include "engine/Ecs/World.h"
#include "game/Basics/Timers/TimeRegulator.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/World/Simulation/Bakers.h"
#include "game/World/Units/UnitTables.h"

namespace Varnok {

// Lets enemies march in, alone or in groups, at the places that the scene marks, until there are enough of them. Main
// thread only.
class EnemyManager {
public:
    using Vector3 = Engine::Vector3;

    // Enemies of one kind, the id of a cached prototype. They stand round their place.
    struct MultiElement {
        int32_t classifyID = 0, count = 0;
        float liveTime = 0, radius = 10;

        bool IsValid() const { return classifyID > 0 && count > 0 && liveTime > 0 && radius > 0; }
        std::string Log() const;
    };

    // As row 0 of their table says; without it nobody comes by himself.
    static void Initialize();
    static void Tick();  // once a frame
    static void Exit();
    static void Clear();

    static void On();
    static void Off();
    // They come one group a frame.
    static void AddEnemies(const MultiElement& group);
    static void ClearEnemies();

    static int32_t EnemyCount() { return ms_CurrentEnemies; }
    static void Accumulation(int32_t count) { ms_CurrentEnemies += count; }
    static void Decrease(int32_t count) { ms_CurrentEnemies = std::max(ms_CurrentEnemies - count, 0); }
    static const Engine::Query& EnemyDesc();
    static bool IsEnemy(Engine::Entity entity);

    static void RegisterSpawnNode(const Engine::Ref<Engine::SceneObject>& node);
    static void UnregisterSpawnNode(const Engine::SceneObject& node);
    static void RegisterMarchZ(float z) { ms_MarchZ = z; }

private:
    static void March();
    static void CreateEnemies(const MultiElement& group);
    static Vector3 SpawnPosition();

    static inline bool& ms_Once = PerBattle();  // waits for its time
    static inline bool& ms_Enabled = PerBattle();
    static inline int32_t& ms_CurrentEnemies = PerBattle();
    static inline double& ms_StartTime = PerBattle();
    static inline EnemyCommonData& ms_Settings = PerBattle();
    static inline TimeRegulator& ms_Regulator = PerBattle();
    static inline std::deque<MultiElement>& ms_Queue = PerBattle();
    static inline float ms_MarchZ = 0;  // the depth at which they stand
    static inline std::vector<Engine::Weak<Engine::SceneObject>> ms_Spawns;
};

// A place from which they come.
class EnemiesMarchNode : public Engine::Component {
public:
    void Start() override { EnemyManager::RegisterSpawnNode(&Object()); }
    void OnDestroy() override { EnemyManager::UnregisterSpawnNode(Object()); }
};
// Its own depth is theirs.
class EnemiesMarchZ : public Engine::Component {
public:
    void Start() override { EnemyManager::RegisterMarchZ(Object().Position().z + m_OffsetZ); }

    float m_OffsetZ = 0;
    ENGINE_RECORD(EnemiesMarchZ, m_OffsetZ)
};
class EnemyAuthoring : public Authoring {};

}  // namespace Varnok
