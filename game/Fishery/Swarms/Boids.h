#pragma once

#include "game/Fishery/Swarms/Flocks.h"
#include "game/World/Trajectories/LineMoves.h"

// Swarms of many small fish, which come as a group and follow a line:
//     world.Add(group, BoidLeaderComponent{.loop = true, .speed = 3, .blob = line});
//     world.Add(group, BoidGroupComponent{.cellCount = 500, .initialRadius = 8, .cellEntity = prototype});
// Their systems are in SwarmGroup, and those that lead them in TrajectoryGroup.
namespace Varnok {

// Whom a cell follows: the leader of its group, or a point of its own on a line. The fast ones turn at once.
ENGINE_ENUM(BoidMode, int32_t, FocusTarget = 0, FocusTargetFast = 1, ScatterTarget = 2, ScatterTargetFast = 3, Gpu = 10)
ENGINE_ENUM(BoidInitialDirection, int32_t, Default = 0, Disperse = 1, Gather = 2, Movement = 3, Random = 4)
ENGINE_ENUM(BoidObstacleType, int32_t, Box = 0, Sphere = 1)

// The cells with equal values are one swarm.
struct BoidComponent {
    int32_t classify = 0;
    BoidMovementAxis moveAxis = BoidMovementAxis::XYZ;
    float obstacleDistance = 20, obstacleForce = 10;
    float neighbourDistance = 5, followSpeed = 1;
    Engine::Vector3 cohesionScale{}, initialPosition{};
    bool operator==(const BoidComponent&) const = default;
};

struct BoidTag {};
struct BoidFocusTag {};
struct BoidFocusFastTag {};
struct BoidScatterTag {};
struct BoidScatterFastTag {};

// --- Groups that are to come

struct BoidGroupProperties {
    std::vector<int32_t> identifies, values;  // of each cell; missing ones have no id and no value
};
struct BoidGroupComponent {
    static constexpr float Never = 1.7014117e38f;
    bool bossTarget = false;
    int32_t cellCount = 0;
    float overTime = Never;  // on the clock of SynchronizationTimeManager
    float initialRadius = 0;
    Engine::Vector3 initialPosition{};
    Engine::Entity cellEntity{};  // the prototype
    bool ownsCell = false;        // nobody else needs it
    std::shared_ptr<const BoidGroupProperties> properties{};
    int32_t classifyID = -1;  // of cells whose prototype doesn't tell their kind
};
struct BoidLeaderComponent {
    bool loop = false;
    LineMoveMode mode = LineMoveMode::RealTime;
    int32_t index = 0;  // of the point that it starts behind
    double time = 0;    // as CalculateInitialTime gives it
    float speed = 0;
    Engine::Vector3 offset{}, endPosition{};
    Engine::Entity leadEntity{};  // without one, each cell follows the line by itself
    LineRef blob{};
};
// What the cells draw their own values from.
struct BoidMoveCellComponent {
    BoidInitialDirection initDirection = BoidInitialDirection::Default;
    BoidMovementAxis moveAxis = BoidMovementAxis::XYZ;
    float animFactor = 0.1f;
    Engine::Vector2 animOffset{0, 1}, scale{0.5f, 1};
    Engine::Vector2 timeOffset{2, 2};  // how much longer than its group it stays
    Engine::Vector2 moveTimeLimit{3, 5};
    BoidMode mode = BoidMode::FocusTargetFast;
};

// --- Cells

struct BoidFollowComponent {
    Engine::Entity leader{};
};
struct BoidLinearComponent {
    int32_t index = 0;
    double time = 0;             // of the last step on the line, in real time
    Engine::Vector3 position{};  // on the line; where it wants to
    LineRef blob{};
    bool loop = false;
    Engine::Vector3 offset{};  // of its own line from the common one
};

struct BoidObstacleTag {};
struct BoidObstacleComponent {
    BoidObstacleType collisionType = BoidObstacleType::Sphere;
    Engine::Vector3 obstacleSize{1, 1, 1};
    std::shared_ptr<const std::vector<int32_t>> idBlob{};  // the classes of cells that avoid it
};

template <class Target, class Tag>
struct BoidFlocks : FlockRule<BoidComponent, Target, Tag> {
    static BoidGrid::Flock Describe(const Engine::World& world, const BoidComponent& swarm);
    static Engine::Vector3 TargetOf(const typename BoidFlocks::Frame& frame, const Engine::LocalTransform& place,
                                    const SpeedComponent& speed, Target& target);
};
template <class Target, class Tag>
struct SlowBoidFlocks : BoidFlocks<Target, Tag> {
    static constexpr bool Remembers = true;
};
using FocusBoidSystem = FlockSystem<SlowBoidFlocks<BoidFollowComponent, BoidFocusTag>>;
using FocusFastBoidSystem = FlockSystem<BoidFlocks<BoidFollowComponent, BoidFocusFastTag>>;
using ScatterBoidSystem = FlockSystem<SlowBoidFlocks<BoidLinearComponent, BoidScatterTag>>;
using ScatterFastBoidSystem = FlockSystem<BoidFlocks<BoidLinearComponent, BoidScatterFastTag>>;

// --- What scenes hold

class BoidMoveAuthoring : public Authoring {  // on the template of a cell
public:
    void InitPosition(Engine::Vector3 position) { initialPosition = position; }

    int32_t classifyID = 0;
    BoidMode mode = BoidMode::FocusTargetFast;
    BoidInitialDirection initDirection = BoidInitialDirection::Default;
    BoidMovementAxis moveAxis = BoidMovementAxis::XYZ;
    float neighbourDistance = 5, obstacleDistance = 20, obstacleForce = 10, followSpeed = 1, animFactor = 0.1f;
    Engine::Vector2 animOffset{0, 1}, boidScale{0.5f, 1}, overTimeOffset{2, 2}, moveTimeLimit{3, 5};
    Engine::Vector3 cohesionScale, initialPosition;
    ENGINE_RECORD(BoidMoveAuthoring, classifyID, mode, initDirection, moveAxis, neighbourDistance, obstacleDistance,
                  obstacleForce, followSpeed, animFactor, animOffset, boidScale, overTimeOffset, moveTimeLimit,
                  cohesionScale, initialPosition)
};
class BoidClassifyAuthoring final : public Authoring {
public:
    int32_t classifyID = 0;
    ENGINE_RECORD(BoidClassifyAuthoring, classifyID)
};
class BoidObstacleAuthoring final : public Authoring {
public:
    BoidObstacleType collisionType = BoidObstacleType::Sphere;
    Engine::Vector3 obstacleSize{1, 1, 1};
    std::vector<int32_t> obstacleID;  // the classes of cells that avoid it
    ENGINE_RECORD(BoidObstacleAuthoring, collisionType, obstacleSize, obstacleID)
};

struct BoidGroupData {
    int32_t count = 100;
    float radius = 10, liveTime = 60;
    Engine::Ref<Engine::SceneObject> cellPrefab;
    std::vector<int32_t> uniqueIDs, values;
    ENGINE_RECORD(BoidGroupData, count, radius, liveTime, cellPrefab, uniqueIDs, values)
};
// The group follows a leader.
class BoidGroupAuthoring final : public Authoring {
public:
    bool bossTarget = false;
    LineConvertParameter leaderParameter;
    BoidGroupData data;
    ENGINE_RECORD(BoidGroupAuthoring, bossTarget, leaderParameter, data)
};
// Each cell follows the line by itself.
class BoidLinearGroupAuthoring final : public Authoring {
public:
    bool bossTarget = false;
    LineConvertParameter linear;
    BoidGroupData data;
    ENGINE_RECORD(BoidLinearGroupAuthoring, bossTarget, linear, data)
};
// To look at: it has a leader, starts with the line, and stays for good.
class BoidExhibitionAuthoring final : public Authoring {
public:
    bool leaderLoop = true;
    int32_t count = 100;
    float lineSpeed = 1, initialRadius = 10;
    std::string lineName;
    Engine::Ref<Engine::SceneObject> cellPrefab;
    ENGINE_RECORD(BoidExhibitionAuthoring, leaderLoop, count, lineSpeed, initialRadius, lineName, cellPrefab)
};

}  // namespace Varnok
