#pragma once

#include <unordered_map>

#include "engine/Ecs/Transforms.h"
#include "game/BaseHot/Data/Lifetime.h"
#include "game/DuveDez/Varnok/World/Bakers.h"

// Many small units of one kind. They drift for a while, flock to their destination, and then fight each for himself;
// who finds nobody to fight leaves. The tags say how far they are. No list has the systems of this header.
namespace Varnok {

struct SwarmGentlyTag {};
struct SwarmMoveTag {};
struct SwarmBattleTag {};
struct SwarmBattleTargetTag {};  // they may attack it

// Both times are on the clock of SynchronizationTimeManager.
struct SwarmGentlyComponent {
    float endRealTime = 0;
};
struct CellComponent {
    float moveTimeLimit = 0;
};

ENGINE_ENUM(BoidMovementAxis, int32_t, XYZ = 0, XY = 1, XZ = 2, YZ = 3)
// The units with equal values are one swarm.
struct SwarmMoveComponent {
    BoidMovementAxis moveAxis = BoidMovementAxis::XYZ;
    float neighbourDistance = 0;
    Engine::Vector3 initialPosition;
    bool operator==(const SwarmMoveComponent&) const = default;
};

ENGINE_ENUM(SwarmTargetQueryType, int32_t, AssignSphere = 0, SelfSphere = 1, AssignCube = 2, SelfCube = 3,
            WaitManual = 4)
ENGINE_ENUM(SwarmBattleMode, int32_t, Unknown = 0, Target = 1, Position = 2)
struct SwarmBattleComponent {
    int32_t targetUniqueID = -1;
    SwarmTargetQueryType targetQueryType = SwarmTargetQueryType::AssignSphere;
    SwarmBattleMode battleMode = SwarmBattleMode::Unknown;  // waits for an order
    float attackTime = 0;                                   // since the last attack
    float attackInterval = 0, attackSendDelay = 0, attackRangeSqr = 0, attackTurnSpeed = 0;
    float destRangeSqr = 0;  // how near to its destination it has arrived
    float queryRadius = 0;
    Engine::Vector3 queryAssignPos{}, queryRange{};
    Engine::Vector3 destination{};
    Engine::Entity target{};
};
class SwarmBattleAuthoring : public Authoring {
public:
    SwarmTargetQueryType targetQueryType = SwarmTargetQueryType::AssignSphere;
    float attackInterval = 0, attackSendDelay = 0, attackRangeSqr = 0, attackTurnSpeed = 0, destRangeSqr = 0,
          queryRadius = 0;
    Engine::Vector3 queryAssignPos, queryRange;
    ENGINE_RECORD(SwarmBattleAuthoring, targetQueryType, attackInterval, attackSendDelay, attackRangeSqr,
                  attackTurnSpeed, destRangeSqr, queryRadius, queryAssignPos, queryRange)
};

// An order to all of the player's swarms; it holds for one frame.
class SwarmBattleManager {
public:
    struct SwarmTarget {
        SwarmBattleMode type = SwarmBattleMode::Unknown;  // none
        int32_t uniqueID = -1;
        Engine::Vector3 position;
        Engine::Entity entity;
    };

    static void SetTarget(const SwarmTarget& target) { ms_Target = target; }
    static const SwarmTarget& GetTarget() { return ms_Target; }
    static void ResetTarget() { ms_Target = {}; }
    static bool ExistTarget() { return ms_Target.type != SwarmBattleMode::Unknown; }
    static bool IsValidTarget();
    // False when the unit has this order already.
    static bool AssignTarget(SwarmBattleComponent& unit);

    // To one unit. Without such a unit or target nothing happens.
    static void SingleAssignTarget(int32_t uniqueID, int32_t targetID);
    static void SingleAssignDestination(int32_t uniqueID, Engine::Vector3 position);

private:
    static inline SwarmTarget& ms_Target = PerBattle();
};

// All for CommonLogicGroup.
class SwarmGentlySystem final : public Engine::System {
    void Update(Engine::World& world) override;
};
class SwarmMoveToBattleSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};

// Each turns away from the middle of those around it, to where they look and to the destination.
class SwarmMoveSystem final : public Engine::System {
    void Create(Engine::World&) override;
    void Update(Engine::World& world) override;

    struct Element {
        SwarmMoveComponent Swarm;
        float m_RealDistance = 0.1f;  // grows to what the swarm has
        float m_DistanceSmoothRate = 10;
        void Tick();
    };
    using Cube = std::array<int32_t, 4>;  // of which swarm, and where
    struct CubeHash {
        size_t operator()(const Cube& cube) const;
    };
    struct Cell {
        Engine::Vector3 Position, Heading;
        int32_t First = 0;  // the one that counts for all in its cube:
        float Count = 1;
        Engine::Vector3 Positions{}, Headings{};  // summed up
    };
    struct MergeCellsJob;
    void Gather(Engine::World& world);

    std::vector<Element> m_Elements;
    std::unordered_multimap<Cube, int32_t, CubeHash> m_cubes;  // of this frame, like the next
    std::vector<Cell> m_cells;
};

class SwarmBattleSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
