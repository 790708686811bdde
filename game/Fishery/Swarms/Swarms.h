#pragma once

#include "game/Fishery/Swarms/Flocks.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Rules/Motion/Destinations.h"
#include "game/World/Simulation/Bakers.h"

// Many small units of one kind. They drift for a while, flock to their destination, and then fight each for himself;
// who finds nobody to fight leaves. The tags say how far they are. The systems are in SwarmGroup.
namespace Varnok {

struct SwarmGentlyTag {};
struct SwarmMoveTag {};
struct SwarmBattleTag {};
struct SwarmBattleTargetTag {};  // they may attack it

struct SwarmGentlyComponent {
    float endRealTime = 0;  // on the clock of SynchronizationTimeManager
};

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

class SwarmBattleTargetAuthoring final : public Authoring {};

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

class SwarmGentlySystem final : public Engine::System {
    void Update(Engine::World& world) override;
};
class SwarmMoveToBattleSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};

struct SwarmFlocks : FlockRule<SwarmMoveComponent, DestinationComponent, SwarmMoveTag> {
    static constexpr bool Grows = true;
    static Engine::Vector3 TargetOf(const Frame&, const Engine::LocalTransform&, const SpeedComponent&,
                                    const DestinationComponent& destination) {
        return destination.position;
    }
};
using SwarmMoveSystem = FlockSystem<SwarmFlocks>;

class SwarmBattleSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
