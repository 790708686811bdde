#pragma once

#include <optional>

#include "engine/Core/OrderedMap.h"
#include "engine/Scene/SceneObject.h"
#include "game/Tables/Config/Battle/SpawnTypes.h"

namespace Varnok {

// Knows where monsters, bosses and items appear. Main thread only.
class SpawnNodeManager {
public:
    using SpawnMode = Spawn::SpawnMode;
    using Direction = Spawn::Direction;
    using EBornPositionType = Spawn::EBornPositionType;

    static void Exit() { ms_Nodes.clear(); }
    // One for each direction; the first one stays.
    static void RegisterNode(Direction direction, const Engine::Ref<Engine::SceneObject>& node);
    static void UnregisterNode(Direction direction);
    // The depth of monsters.
    static void RegisterZ(float z) { ms_Z = z; }
    static float GetZ() { return ms_Z; }

    // Around the player they stand evenly.
    static EBornPositionType GetFillMode(SpawnMode mode) {
        return mode == SpawnMode::RelativeRing ? EBornPositionType::eCircumferenceEquality
                                               : EBornPositionType::eCircumferenceRandom;
    }
    // None where the scene has no node for it.
    static std::optional<Engine::Vector3> FindSpawnPosition(SpawnMode mode, Direction direction,
                                                            Engine::Vector3 paramPos);

private:
    static std::optional<Engine::Vector3> Node(Direction direction);
    static std::optional<Engine::Vector3> AnyNode();

    static inline float ms_Z = 0;
    static inline Engine::OrderedMap<Direction, Engine::Weak<Engine::SceneObject>> ms_Nodes;
};

// Marks the place beyond the edge of the view from which units come in that direction. It moves away as the camera sees
// more.
class SpawnNode : public Engine::Component {
public:
    void Awake() override;
    void OnDestroy() override;
    void ChangeLocalPosition(float oSize);

    Spawn::Direction m_Direction = Spawn::Direction::Right;
    ENGINE_RECORD(SpawnNode, m_Direction)

private:
    Engine::Vector3 m_Origin;
};

// The depth of its object is that of all monsters.
class SpawnNodeZ : public Engine::Component {
public:
    void Awake() override;

    float m_OffsetZ = 0;
    ENGINE_RECORD(SpawnNodeZ, m_OffsetZ)
};

}  // namespace Varnok
