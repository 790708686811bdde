/*
 * Makes groups of swimming cells out of what scenes hold, and tells the flocks where to go and
 * what to avoid. The bakers check a group's line and cell template and leave an entity with a
 * group and a leader component. BoidGroupSystem turns that entity into cells, sets a lead entity
 * on its way if there is one, and destroys the group entity. Led cells head for the leader's
 * position; the others keep their own progress along the line. TargetNow has an overload for each
 * of the two.
 */
#include "game/Fishery/Swarms/Boids.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/Baking.h"
#include "game/Fishery/FisheryTables.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/FishComponent.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Lines/LineManagers.h"
#include "game/World/Simulation/AutoRemoval.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

using Engine::Baker, Engine::Entity, Engine::LocalTransform, Engine::Vector2, Engine::Vector3, Engine::World;

// --- Where cells want to

namespace {

// For cells with a leader. Once it can't be found, the target is a point one unit ahead, which
// pulls a cell in the direction it already has.
Vector3 TargetNow(const World& world, double, const LocalTransform& place, const SpeedComponent&,
                  const BoidFollowComponent& follow) {
    // Without a leader they go on as they are.
    const LocalTransform* leader = world.Find<LocalTransform>(follow.leader);
    return leader ? leader->Position : place.Position + Engine::Rotate(place.Rotation, Engine::Axis::Forward);
}

// For cells that walk the line themselves. The component is their memory: each call moves
// position, index and time on together, so the next one measures from there.
Vector3 TargetNow(const World&, double now, const LocalTransform&, const SpeedComponent& speed,
                  BoidLinearComponent& linear) {
    // The way covered since the last step: a speed of 3 over half a second gives 1.5.
    const float distance = speed.currentMove * static_cast<float>(now - linear.time);
    if (distance > 0) {
        const auto& points = linear.blob->GetPoints();
        const auto next = TrajectoryUtils::EvaluateLineIndex(distance, linear.index, linear.position, points);
        // Without a next point, a loop goes back to the first one. Otherwise nothing is written,
        // and the target rests where the last step left it.
        if (next || linear.loop) {
            linear.position = next ? next->Position : points.front();
            linear.index = next ? next->Index : 0;
            linear.time = now;
        }
    }
    // The offset is added to the result and not stored, so it can't pile up in the position on the
    // line.
    return linear.position + linear.offset;
}

}  // namespace

// The type of Target picks the overload of TargetNow, so another kind of target needs another
// overload.
template <class Target, class Tag>
Vector3 BoidFlocks<Target, Tag>::TargetOf(const typename BoidFlocks::Frame& frame, const LocalTransform& place,
                                          const SpeedComponent& speed, Target& target) {
    return TargetNow(frame.World, frame.RealTime, place, speed, target);
}

// Gathers what the grid must know of a swarm. Obstacles are read from the world at each call, so
// those that moved, came or went are taken as they are now.
template <class Target, class Tag>
BoidGrid::Flock BoidFlocks<Target, Tag>::Describe(const World& world, const BoidComponent& swarm) {
    static const Engine::Query obstacles =
        Engine::All<BoidObstacleTag, BoidObstacleComponent, LocalTransform>().template None<RemoveTag>();
    BoidGrid::Flock flock{swarm.moveAxis, swarm.neighbourDistance, swarm.obstacleDistance};
    world.Each(obstacles, [&](const LocalTransform& place, const BoidObstacleComponent& obstacle) {
        // An obstacle matters just to the kinds in its list: one with the ids 3 and 5 is unseen by
        // a swarm of kind 4.
        if (std::ranges::count(*obstacle.idBlob, swarm.classify)) flock.Obstacles.push_back(place.Position);
    });
    return flock;
}

// --- Groups come

namespace {

// Handles a group once, as its entity is destroyed at the end. Everything the cells need later
// must be on them by then.
class BoidGroupSystem final : public Engine::System {
    const Engine::Query m_groups = Engine::All<BoidGroupComponent, BoidLeaderComponent>().None<RemoveTag>();
    void Create(World&) override { Require(m_groups); }

    void Update(World& world) override {
        for (const Entity entity : world.Entities(m_groups)) {
            // Both are copies, so the entities and components added below can't disturb them.
            const auto group = world.Get<BoidGroupComponent>(entity);
            const auto leader = world.Get<BoidLeaderComponent>(entity);
            if (!leader.leadEntity.IsNull()) SetOut(world, leader);
            for (int32_t i = 0; i < group.cellCount; ++i) AddCell(world, group, leader, static_cast<size_t>(i));
            // After the loop, because each cell is instantiated from this entity. One that the
            // group doesn't own is left alone.
            if (group.ownsCell) Engine::DestroyBaked(world, group.cellEntity);
            world.Destroy(entity);
        }
    }

    // For the lead entity and for cells whose template has no speed, so that both set out at the
    // leader's pace.
    static SpeedComponent Swimming(float speed) {
        return {.currentMove = speed, .currentTurn = 1, .currentRate = 1, .baseMove = speed, .baseTurn = 1};
    }

    // Gives the bare lead entity its place and its movement. The index must lie within the points
    // of the line.
    static void SetOut(World& world, const BoidLeaderComponent& leader) {
        const Entity lead = leader.leadEntity;
        const Vector3 start = leader.blob->GetPoints()[static_cast<size_t>(leader.index)] + leader.offset;
        world.Add(lead, LocalTransform{start, 1, {}});
        world.Add(lead, Swimming(leader.speed));
        world.Add(lead,
                  LineMoveComponent{{leader.mode, leader.index, leader.time, leader.time, leader.offset, leader.blob}});
        // One of the two tags, so the lead entity either goes round again or runs the line once.
        if (leader.loop)
            world.Add<LineLoopTag>(lead);
        else
            world.Add<LineOnceTag>(lead);
    }

    // Makes one cell from the template. The swarm, speed and kind components of the template are
    // kept and added only where it has none, while the transform is written for every cell.
    static void AddCell(World& world, const BoidGroupComponent& group, const BoidLeaderComponent& leader,
                        size_t index) {
        const Entity cell = Engine::Instantiate(world, group.cellEntity);
        if (cell.IsNull()) return;
        const auto* found = world.Find<BoidMoveCellComponent>(cell);
        // A copy, so it doesn't depend on where the world keeps the component once others are
        // added. A template without one gets the defaults.
        const BoidMoveCellComponent ranges = found ? *found : BoidMoveCellComponent{};
        // The index of the entity goes into the generator, so the cells of a group differ. All
        // values below come from this one row, so a draw put in between shifts those after it.
        Engine::XorShift32 random = Engine::Jobs::RandomFor(0, cell.Index);
        const auto draw = [&](Vector2 range) { return random.Float(range.x, range.y); };

        Vector3 away;
        // Draws from a cube until the point lies in the unit ball, which spreads the cells evenly
        // without crowding at corners: (0.8, 0.8, 0.1) gives 1.29 and is drawn again.
        do
            for (int axis = 0; axis < 3; ++axis) away[axis] = random.Float(-1, 1);
        while (glm::dot(away, away) > 1);
        // Flattened first, then scaled: (0.6, 0.2, 0.5) in XY with a radius of 10 becomes (6, 2,
        // 0).
        away = InPlane(ranges.moveAxis, away) * group.initialRadius;
        LocalTransform place{group.initialPosition + away, draw(ranges.scale), {}};
        const auto& points = leader.blob->GetPoints();
        // The point after the start, held at the last one: index 3 of 4 points stays at 3 instead
        // of reading past the end.
        const Vector3 next = points[std::min(static_cast<size_t>(leader.index) + 1, points.size() - 1)];
        switch (ranges.initDirection) {
            case BoidInitialDirection::Default:
            case BoidInitialDirection::Movement:
                // Measured from the middle of the group and not from the cell, so all cells start
                // out parallel.
                place.Rotation = Engine::LookRotation(next + leader.offset - group.initialPosition);
                break;
            // Uses the cell's own way from the middle: outwards here, inwards for Gather.
            case BoidInitialDirection::Disperse: place.Rotation = Engine::LookRotation(away); break;
            case BoidInitialDirection::Gather: place.Rotation = Engine::LookRotation(-away); break;
            case BoidInitialDirection::Random:
                place.Rotation = Engine::LookRotation(
                    InPlane(ranges.moveAxis, {random.Float(-1, 1), random.Float(-1, 1), random.Float(-1, 1)}));
                break;
        }
        world.Add(cell, place);
        if (!world.Has<BoidComponent>(cell)) world.Add(cell, BoidComponent{.initialPosition = group.initialPosition});
        world.Add(cell, CellComponent{SynchronizationTimeManager::GetServerTime() + draw(ranges.moveTimeLimit),
                                      ranges.animFactor, draw(ranges.animOffset), place.Scale});
        if (!world.Has<SpeedComponent>(cell)) world.Add(cell, Swimming(leader.speed));
        // The drawn offset spreads the end, so a group doesn't vanish in one moment: an end at 100
        // and a draw of 1.5 give 101.5.
        if (group.overTime < BoidGroupComponent::Never)
            world.Add(cell, TimeToLiveComponent{group.overTime + draw(ranges.timeOffset)});
        if (group.bossTarget) world.Add<BossTargetTag>(cell);
        if (!world.Has<BoidClassifyComponent>(cell)) world.Add(cell, BoidClassifyComponent{group.classifyID});
        Identify(world, cell, group, index);
        Follow(world, cell, leader, ranges.mode, away);
    }

    // Gives a cell its value and its id, both found by its number in the group. A group without
    // properties, such as an exhibition, leaves its cells without either.
    static void Identify(World& world, Entity cell, const BoidGroupComponent& group, size_t index) {
        if (!group.properties) return;
        const auto& [ids, values] = *group.properties;
        if (index < values.size()) world.Add(cell, FishComponent{values[index]});
        // GroupBaker fills short lists with 0, so with 3 ids for 5 cells the last two end here and
        // are not registered.
        if (index >= ids.size() || ids[index] < 1) return;
        world.Add(cell, UniqueIDComponent{ids[index]});
        ElementCommonManager::RegisterEntity(ids[index], cell, true);
    }

    // Decides how a cell finds its target. The mode only chooses between fast and normal; focus or
    // scatter follows from the leader, so FocusTargetFast without a lead entity still gets the
    // scatter tag.
    static void Follow(World& world, Entity cell, const BoidLeaderComponent& leader, BoidMode mode, Vector3 away) {
        const bool isFast = mode == BoidMode::FocusTargetFast || mode == BoidMode::ScatterTargetFast;
        world.Add<BoidTag>(cell);
        if (!leader.leadEntity.IsNull()) {
            world.Add(cell, BoidFollowComponent{leader.leadEntity});
            isFast ? world.Add<BoidFocusFastTag>(cell) : world.Add<BoidFocusTag>(cell);
        } else {
            // Without the offset, since TargetNow adds it to each result.
            const Vector3 start = leader.blob->GetPoints()[static_cast<size_t>(leader.index)];
            // The way from the middle of the group goes into the offset, so each cell keeps its
            // own lane beside the line. The time is real time because TargetNow subtracts it from
            // the frame's real time.
            world.Add(cell, BoidLinearComponent{leader.index, Engine::Time::Real(), start, leader.blob, leader.loop,
                                                leader.offset + away});
            isFast ? world.Add<BoidScatterFastTag>(cell) : world.Add<BoidScatterTag>(cell);
        }
    }
};

VARNOK_SYSTEM(BoidGroupSystem);
VARNOK_SYSTEM_AS("FocusBoidSystem", FocusBoidSystem);
VARNOK_SYSTEM_AS("FocusFastBoidSystem", FocusFastBoidSystem);
VARNOK_SYSTEM_AS("ScatterBoidSystem", ScatterBoidSystem);
VARNOK_SYSTEM_AS("ScatterFastBoidSystem", ScatterFastBoidSystem);

// --- What scenes hold

ENGINE_REGISTER(BoidMoveAuthoring, Authoring);
ENGINE_REGISTER(BoidClassifyAuthoring, Authoring);
ENGINE_REGISTER(BoidObstacleAuthoring, Authoring);
ENGINE_REGISTER(BoidGroupAuthoring, Authoring);
ENGINE_REGISTER(BoidLinearGroupAuthoring, Authoring);
ENGINE_REGISTER(BoidExhibitionAuthoring, Authoring);

// Meant for the template of a cell. Its BoidComponent describes the flock, and AddCell finds it
// and makes none of its own; BoidMoveCellComponent holds the ranges from which AddCell draws.
const Baker<BoidMoveAuthoring> BoidMoveBaker([](const BoidMoveAuthoring& from, World& world, Entity to) {
    world.Add(to, BoidComponent{from.classifyID, from.moveAxis, from.obstacleDistance, from.obstacleForce,
                                from.neighbourDistance, from.followSpeed, from.cohesionScale, from.initialPosition});
    world.Add(to, BoidClassifyComponent{from.classifyID, -1});
    world.Add(to, BoidMoveCellComponent{from.initDirection, from.moveAxis, from.animFactor, from.animOffset,
                                        from.boidScale, from.overTimeOffset, from.moveTimeLimit, from.mode});
});

const Baker<BoidClassifyAuthoring> BoidClassifyBaker([](const BoidClassifyAuthoring& from, World& world, Entity to) {
    const auto* fish = FishDataManager::Instance().GetData(from.classifyID);
    // A kind that the table doesn't know gets the value 0.
    world.Add(to, BoidClassifyComponent{from.classifyID, fish ? fish->fishValue : 0});
});

const Baker<BoidObstacleAuthoring> BoidObstacleBaker([](const BoidObstacleAuthoring& from, World& world, Entity to) {
    world.Add<BoidObstacleTag>(to);
    // The tag alone doesn't match the query in Describe, so an obstacle without ids is ignored by
    // every swarm.
    if (from.obstacleID.empty()) return LogManager::Error("Boid obstacle bake id array is null or length is zero!");
    world.Add(to, BoidObstacleComponent{from.collisionType, from.obstacleSize,
                                        std::make_shared<const std::vector<int32_t>>(from.obstacleID)});
});

// One group after another, by what is the same for all of them.
class GroupBaker {
public:
    // hasLeader changes the wording of errors and decides whether Add creates a lead entity. The
    // world is held by reference, so a GroupBaker must not outlive the bake.
    GroupBaker(World& world, Entity to, std::string kind, bool hasLeader)
        : m_world(world), m_to(to), m_kind(std::move(kind)), m_hasLeader(hasLeader) {}

    // The points, or null: then the entity goes.
    LineRef Line(const std::string& name) {
        const std::string what = m_kind + (m_hasLeader ? " bake lead line " : " bake line ");
        if (name.empty()) return Refuse(what + "name is null!");
        if (!LineAddressManager::ExistLine(name, 0)) return Refuse(what + name + " was not found!");
        const LineRef line = LineAddressManager::LoadLinePoints(name, 0);
        // A cell needs a next point to look at, so a line of one point is refused, here without a
        // message.
        return line && line->GetPoints().size() > 1 ? line : Refuse({});
    }
    // A failed check has already destroyed the entity, so the caller must stop without touching
    // it.
    bool IsValid(const Engine::Ref<Engine::SceneObject>& cell, int32_t count) {
        if (!cell)
            Refuse(m_kind + " bake data is null!");
        else if (count < 1)
            Refuse(m_kind + " bake count <= 0!");
        return cell && count > 0;
    }

    void Add(const LineConvertParameter& from, const LineRef& line, BoidGroupComponent group,
             const Engine::SceneObject& cell) {
        // The mode and time of the parameter become a start time here, which the leader carries
        // along.
        const double start = LineMoveManager::CalculateInitialTime(from.mode, from.time);
        BoidLeaderComponent leader{from.loop, from.mode, from.index, start, from.speed, from.offset, {}, {}, line};
        if (m_hasLeader) {
            leader.endPosition = line->GetPoints().back();
            // Created with its component types but no values; SetOut fills in place and movement
            // when the group is turned into cells.
            leader.leadEntity = m_world.Create(Engine::TypesOf<BoidTargetTag, LocalTransform, Engine::LocalToWorld>());
        }
        m_world.Add(m_to, leader);
        // Bakes a template for this group alone, hence ownsCell: BoidGroupSystem destroys it after
        // the last cell is made.
        group.cellEntity = Engine::Bake(m_world, cell, true);
        group.ownsCell = true;
        m_world.Add(m_to, group);
    }
    // Checks cell and count first, then the line, and leaves at the first failure, so the entity
    // is destroyed once at most.
    void Add(const LineConvertParameter& from, const BoidGroupData& data, bool bossTarget) {
        if (!IsValid(data.cellPrefab, data.count)) return;
        const LineRef line = Line(from.name);
        if (!line) return;
        // Copies of the lists, as Complete changes their length. They are shared from here on, so
        // copies of the group component don't copy them.
        auto properties = std::make_shared<BoidGroupProperties>(BoidGroupProperties{data.uniqueIDs, data.values});
        Complete(properties->identifies, "uniqueIDs", data.count);
        Complete(properties->values, "values", data.count);
        // The end is stored as a moment on the server's clock: at 1000, a liveTime of 30 gives
        // 1030. The middle of the group is where the baked entity stands, so it needs its
        // LocalTransform by now.
        Add(from, line,
            {.bossTarget = bossTarget,
             .cellCount = data.count,
             .overTime = SynchronizationTimeManager::GetServerTime() + data.liveTime,
             .initialRadius = data.radius,
             .initialPosition = m_world.Get<LocalTransform>(m_to).Position,
             .properties = std::move(properties)},
            *data.cellPrefab.Get());
    }

private:
    // Destroys the entity and returns null, so that Line can report and give up in one statement.
    // An empty reason is not logged.
    LineRef Refuse(const std::string& why) {
        if (!why.empty()) LogManager::Error(why);
        EntityBakerManager::DestroyEntity(m_world, m_to);
        return {};
    }
    // Leaves the list with exactly count entries: what is missing becomes 0, what is too much is
    // cut off.
    void Complete(std::vector<int32_t>& list, const char* name, int32_t count) const {
        // An empty list is taken as not given and passes without an error. A short one is
        // reported, but the group is still baked.
        if (!list.empty() && std::ssize(list) < count)
            LogManager::Error(
                Engine::Format("{0} bake {1} count {2} less than entity count {3}", m_kind, name, list.size(), count));
        list.resize(static_cast<size_t>(count));
    }

    World& m_world;
    Entity m_to;
    std::string m_kind;
    bool m_hasLeader;
};

const Baker<BoidGroupAuthoring> BoidGroupBaker([](const BoidGroupAuthoring& from, World& world, Entity to) {
    GroupBaker(world, to, "Boid group", true).Add(from.leaderParameter, from.data, from.bossTarget);
});
// Without a lead entity, so each cell follows the line by itself and speeds or pauses of others
// don't affect it.
const Baker<BoidLinearGroupAuthoring> BoidLinearGroupBaker([](const BoidLinearGroupAuthoring& from, World& world,
                                                              Entity to) {
    GroupBaker(world, to, "Boid linear group", false).Add(from.linear, from.data, from.bossTarget);
});
const Baker<BoidExhibitionAuthoring> BoidExhibitionBaker([](const BoidExhibitionAuthoring& from, World& world,
                                                            Entity to) {
    GroupBaker baker(world, to, "Boid exhibition", true);
    // The count is raised for this check only. An exhibition with a count of 0 is therefore not
    // refused; its leader sets out without cells.
    if (!baker.IsValid(from.cellPrefab, std::max(1, from.count))) return;
    // Starts at the first point of the line, wherever the baked entity stands. There are no
    // properties, so its cells get no ids.
    if (const LineRef line = baker.Line(from.lineName))
        baker.Add({from.leaderLoop, LineMoveMode::RealTime, 0, 0, from.lineSpeed, {}, {}}, line,
                  {.cellCount = from.count,
                   .initialRadius = from.initialRadius,
                   .initialPosition = line->GetPoints().front()},
                  *from.cellPrefab.Get());
});

}  // namespace
}  // namespace Varnok
