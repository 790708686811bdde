#pragma once

#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Simulation/Bakers.h"

// Wanders between random places on the screen, and rests at each. It proposes where it wants to go; whoever decides
// tells it by SyncDestination. Its system is in TrajectoryGroup.
namespace Varnok {

ENGINE_ENUM(MovementAxis, int32_t, XYZ = 0, XY = 1, XZ = 2, YZ = 3, X = 4, Y = 5, Z = 6)

struct LocationRandomRangeTag {};  // it still has to see how large the screen is
struct RandomLinearMoveTag {};

struct RandomLinearMoveParameter {
    bool idle = false;
    MovementAxis findAxis = MovementAxis::XYZ;  // along which its places differ
    AnimStateID idleAnimID = AnimStateID::Idle, moveAnimID = AnimStateID::Idle;
    int32_t locateCount = 0;                   // how often it tries again when a place is too near
    float idleInterval = 0, turnInterval = 0;  // seconds between two proposals, and until it sets out
    float distanceSqr = 0;                     // from one place to the next
    Engine::Vector2 locateWH{};                // parts of the screen's size to keep away from its edges
    Engine::Vector2 findRangeX{}, findRangeY{}, findRangeZ{};
    ENGINE_RECORD(RandomLinearMoveParameter, idle, findAxis, idleAnimID, moveAnimID, locateCount, idleInterval,
                  turnInterval, distanceSqr, locateWH, findRangeX, findRangeY, findRangeZ)
};

struct RandomLinearMoveComponent : RandomLinearMoveParameter {
    float idleTime = 0, turnTime = 0;
    float moveTime = 0, estimatedTime = 0;  // it walks while there is a difference
    Engine::Vector3 origin{}, destination{};

    void LocateBoundary();
    Engine::Vector3 LocateEligibleDestination() const;
    void SyncDestination(Engine::Vector3 selfPos, Engine::Vector3 destPos, float speed);
};

class RandomLinearMoveAuthoring final : public Authoring, public RandomLinearMoveParameter {
public:
    ENGINE_RECORD_OF(RandomLinearMoveAuthoring, RandomLinearMoveParameter)
};

}  // namespace Varnok
