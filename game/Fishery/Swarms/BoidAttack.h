#pragma once

#include <mutex>
#include <queue>

#include "engine/Scene/SceneObject.h"
#include "game/Rules/Life/DieComponents.h"

namespace Varnok {

struct BoidAttackTag {};  // of a cell that attacks; its template says so
class BoidAttackAuthoring final : public Authoring {};

// Makes attackers out of the templates of the address cache, alone or in groups, and knows where in the scene they come
// from and what they go for. They move through the crowd as agents, and count as fish. Main thread only, but for
// AddAttackers.
class BoidAttackManager {
    using Vector3 = Engine::Vector3;

public:
    using Node = Engine::Ref<Engine::SceneObject>;
    struct Data {
        int32_t classifyID = 0;  // the kind, and its template
        int32_t verifyID = 0;
        float liveTime = 0;
        Vector3 position{};
        bool IsValid() const { return classifyID > 0 && liveTime > 0; }
        std::string Text() const;
    };
    struct SingleElement {
        int32_t uniqueID = 0;
        Data data;
        bool IsValid() const { return uniqueID > 0 && data.IsValid(); }
        std::string Text() const;
    };
    struct MultiElement {
        Data data;
        std::vector<int32_t> uniqueIDs;
        int32_t Count() const { return static_cast<int32_t>(uniqueIDs.size()); }
        bool IsValid() const { return !uniqueIDs.empty() && data.IsValid(); }
        std::string Text() const;
    };

    static void Initialize() { On(); }
    static void Exit();
    static void On();
    static void Off();
    static void Clear();  // those that wait, and those that are there
    static void Tick();   // one group in each frame

    static void AddAttackers(const MultiElement& element);
    static void CreateAttackers(const MultiElement& element);
    static void CreateAttacker(const SingleElement& element);
    // Those that exist die.
    static void RemoveAttacker(const std::vector<int32_t>& uniqueIDs, const DieEventExtraArg& arg = {});
    static void RemoveAttacker(int32_t uniqueID, const DieEventExtraArg& arg = {}) {
        RemoveAttacker(std::vector{uniqueID}, arg);
    }
    static void ClearAttackers();

    static void RegisterSpawnNode(const Node& node) { Register(ms_Spawns, node); }
    static void UnregisterSpawnNode(const Node& node) { std::erase(ms_Spawns, node); }
    static void RegisterTargetNode(const Node& node) { Register(ms_Targets, node); }
    static void UnregisterTargetNode(const Node& node) { std::erase(ms_Targets, node); }
    static void RegisterZ(float z) { ms_SpawnZ = z; }

    // One of them, or the origin when there is none.
    static Vector3 FindSpawnPos() { return AnyOf(ms_Spawns); }
    static Vector3 FindTargetPos() { return AnyOf(ms_Targets); }
    static std::vector<Vector3> FindTargetPosList();
    static const Engine::Query& Desc();
    static bool IsAttacker(Engine::Entity entity);

private:
    using Nodes = std::vector<Node>;
    static void Register(Nodes& nodes, const Node& node) {
        if (node) nodes.push_back(node);
    }
    static Vector3 AnyOf(const Nodes& nodes);
    static Vector3 PlaceFor(const Data& data);

    static inline bool ms_Enabled = false, ms_RandomSpawn = true;
    static inline float ms_SpawnZ = 0;
    static inline std::mutex ms_Locker;
    static inline std::queue<MultiElement> ms_Queue;
    static inline Nodes ms_Spawns, ms_Targets;
};

// Places in a scene.
class BoidAttackNode final : public Engine::Component {
    void Start() override { BoidAttackManager::RegisterSpawnNode(&Object()); }
    void OnDestroy() override { BoidAttackManager::UnregisterSpawnNode(&Object()); }
};
class BoidAttackTargetNode final : public Engine::Component {
public:
    void RegisterNode() { BoidAttackManager::RegisterTargetNode(&Object()); }
    void OnDestroy() override { BoidAttackManager::UnregisterTargetNode(&Object()); }
};
class BoidAttackZ final : public Engine::Component {
public:
    void Start() override { BoidAttackManager::RegisterZ(Object().Position().z + m_OffsetZ); }
    float m_OffsetZ = 5;
    ENGINE_RECORD(BoidAttackZ, m_OffsetZ)
};

}  // namespace Varnok
