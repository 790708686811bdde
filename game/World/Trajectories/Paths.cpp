/*
 * Moves entities along two kinds of way, both on real time. For waypoints, PathFindSystem turns a
 * request between two grid cells into a buffer of positions, which PathMoveSystem walks through
 * one by one. For ways, WayClipManager smooths a named line into a curve once and shares it, and
 * PathWayMoveSystem carries entities along it by distance. PathWayUtils keeps that distance on the
 * line, either by wrapping it or by stopping at the ends.
 */
#include "game/World/Trajectories/Paths.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Lines/LineManagers.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Movement/PathFinding.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

using Engine::All, Engine::Entity, Engine::LocalTransform, Engine::Query, Engine::Vector3, Engine::World;

// --- Waypoints

namespace {

// Answers each PathFindComponent once, whether or not a way is found. On failure the entity keeps
// the waypoints it had.
class PathFindSystem final : public Engine::System {
    const Query m_asking = All<LocalTransform, PathFindComponent>().None<RemoveTag>();
    PathFinding m_finding;

    void Create(World&) override { Require(m_asking); }
    void Update(World& world) override {
        world.Visit(m_asking, [&](Entity entity) {
            // A copy, because the component is removed in the next line while its cells are still
            // needed.
            const PathFindComponent asked = world.Get<PathFindComponent>(entity);
            world.Remove<PathFindComponent>(entity);
            Vector3 start, end;
            if (!PathFindManager::GetPathPosition(asked.startGridPos.x, asked.startGridPos.y, start)
                || !PathFindManager::GetPathPosition(asked.endGridPos.x, asked.endGridPos.y, end))
                return;
            const std::vector<Vector3> way = m_finding.FindPath(start, end);
            if (way.empty()) return;
            auto waypoints = world.AddBuffer<PathPositionBufElement>(entity);
            waypoints.Clear();
            // Stored backwards, so that the walker counts down and index 0 is the destination. A
            // way A, B, C becomes C, B, A, and the walk starts at index 2 with A.
            for (auto at = way.rbegin(); at != way.rend(); ++at) {
                Engine::Vector2Int cell;
                PathFindManager::GetGridPosition(*at, cell.x, cell.y);
                waypoints.Add({cell, *at});
            }
            // The clock starts now; otherwise the first step would cover all the time before the
            // request.
            world.Add(entity, PathIndexComponent{static_cast<int32_t>(way.size()) - 1, Engine::Time::Real()});
            world.Add(entity, Engine::TypesOf<PathMoveTag, PathCheckComponent>());
        });
    }
};
VARNOK_SYSTEM(PathFindSystem);

class PathMoveSystem final : public Engine::System {
    const Query m_walking = All<LocalTransform, SpeedComponent, PathCheckComponent, PathPositionBufElement,
                                PathIndexComponent, PathMoveTag>()
                                .None<RemoveTag>();
    void Create(World&) override { Require(m_walking); }
    void Update(World& world) override {
        const double now = Engine::Time::Real();
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_walking, [&](Entity entity, LocalTransform& place, const SpeedComponent& speed,
                                          const PathCheckComponent& near, Engine::Buffer<PathPositionBufElement> way,
                                          PathIndexComponent& at) {
            // The clock is brought up to date even for those who may not move, so they do not leap
            // ahead when IgnoreMoveTag goes.
            const float delta = static_cast<float>(now - std::exchange(at.lastRealTime, now));
            if (world.Has<IgnoreMoveTag>(entity)) return;
            // No waypoint is left, or there never was one. The buffer stays, and only the tag that
            // keeps it walking goes.
            if (at.index < 0 || at.index >= way.Size()) return commands.Remove<PathMoveTag>(entity);
            const Vector3 goal = way[at.index].realPos, rest = goal - place.Position;
            if (rest != Vector3())
                place.Rotation = Engine::Slerp(place.Rotation, Engine::LookRotation(rest), delta * speed.currentTurn);
            // No further than the waypoint, or it would never be on it.
            const float step = std::min(delta * speed.currentMove, glm::length(rest));
            place.Position += Engine::Normalize(rest) * step;
            const Vector3 left = goal - place.Position;
            // Both limits are squared distances, so 0.04 means within 0.2 units. The destination
            // at index 0 has a limit of its own.
            if (left == Vector3() || glm::dot(left, left) <= (at.index == 0 ? near.endDistSq : near.distSq))
                at.Subtraction(1);
        });
    }
};
VARNOK_SYSTEM(PathMoveSystem);

// --- Ways

constexpr int Resolution = 10;  // samples between two points

// Through b when t is 0, and through c when it is 1.
Vector3 Curve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) {
    // A Catmull-Rom spline. Its slope at b is half of c - a, and the next piece has the same slope
    // where they meet, so the joints show no kink.
    return 0.5f
           * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * t * t
              + (3.0f * b - a - 3.0f * c + d) * t * t * t);
}

// Makes ten samples for each stretch between two points, plus the first point: 4 points give 31
// samples. The line must have at least one point. At the ends, where a neighbour is lacking, the
// end point is used twice.
LineRef Smooth(const LineSingle& line) {
    const auto& points = line.GetPoints();
    const auto at = [&](size_t i) { return points[std::min(i, points.size() - 1)]; };
    std::vector<Vector3> samples{points.front()};
    for (size_t i = 0; i + 1 < points.size(); ++i)
        for (int k = 1; k <= Resolution; ++k)
            samples.push_back(
                Curve(at(i > 0 ? i - 1 : 0), at(i), at(i + 1), at(i + 2), static_cast<float>(k) / Resolution));
    // Measured anew, because the curve is not as long as the straight stretches between the
    // points.
    const float length = TrajectoryUtils::CalculateLineLength(samples);
    return std::make_shared<LineSingle>(0, length, std::move(samples));
}

// Unlike the walk over waypoints, this sets the place outright from the distance travelled, so
// whatever else moved the entity is overwritten.
class PathWayMoveSystem final : public Engine::System {
    const Query m_travelling =
        All<LocalTransform, SpeedComponent, PathWayComponent>().Any<PathOnceTag, PathLoopTag>().None<RemoveTag>();
    void Create(World&) override { Require(m_travelling); }
    void Update(World& world) override {
        const double now = Engine::Time::Real();
        world.EachParallel(m_travelling, [&](Entity entity, LocalTransform& place, const SpeedComponent& speed,
                                             PathWayComponent& way) {
            const float delta = static_cast<float>(now - std::exchange(way.realTime, now));
            if (world.Has<IgnoreMoveTag>(entity)) return;
            const LineSingle& line = *way.clipBlob;
            const bool loop = world.Has<PathLoopTag>(entity);
            const float length = line.GetLength();
            // The number of stretches before smoothing: 31 samples give 30 / 10 = 3. It relies on
            // Smooth having made the line with the same Resolution.
            const auto parts = static_cast<float>((line.GetPoints().size() - 1) / Resolution);
            // How much distance one step of currentPos stands for: one unit, the whole line, or an
            // average stretch. On a line of length 12 with 3 stretches, a currentPos of 1.5 in the
            // last mode is a distance of 6.
            const float unit = way.interpretMode == WayInterpretMode::Distance     ? 1
                               : way.interpretMode == WayInterpretMode::Normalized ? length
                                                                                   : length / parts;
            const float distance =
                PathWayUtils::StandardizeDistance(way.currentPos * unit + speed.currentMove * delta, length, loop);
            // Back into the unit of its mode, since the next update multiplies by that unit again.
            way.currentPos = distance / unit;
            // Without a loop the distance stops at exactly the length, and the last point and
            // rotation are then taken directly.
            const auto at = distance < length
                                ? line.PlaceAfter(distance)
                                : TrajectoryUtils::LinePlace{0, line.GetPoints().back(), line.GetRotates().back()};
            place.Position = at.Position + way.clipOffset;
            place.Rotation = at.Rotation;
        });
    }
};
VARNOK_SYSTEM(PathWayMoveSystem);

}  // namespace

// Smooths a line at its first request and hands the same clip to all later ones, so nobody may
// change its points. An empty or unknown name gives null; that is not remembered, so the next call
// tries and logs again.
LineRef WayClipManager::GetWayClip(const std::string& lineName) {
    if (const auto found = ms_Clips.find(lineName); found != ms_Clips.end()) return found->second;
    const LineRef line = lineName.empty() ? nullptr : LineClipManager::GetLineClip(lineName);
    if (line) return ms_Clips[lineName] = Smooth(*line);
    LogManager::Error("WayClipManager get way clip failed: " + lineName);
    return nullptr;
}

// A loop has one more step, from the last point back to the first: 4 points give 4 with a loop and
// 3 without. Fewer than two points leave nowhere to go.
float PathWayUtils::CalculatePosLimit(int32_t length, bool loop) {
    return length < 2 ? 0 : static_cast<float>(loop ? length : length - 1);
}

namespace {

// With a limit of 10 and a loop, 23 becomes 3 and -3 becomes 7; without a loop, 12 becomes 10 and
// -3 becomes 0. A loop needs a limit other than 0, which both callers see to.
float Bound(float value, float limit, bool loop) {
    if (loop) value = std::fmod(value, limit);
    if (loop && value < 0) value += limit;
    return value < limit ? std::max(value, 0.0f) : limit;  // for no number at all, too
}

}  // namespace

// A limit below 1 is not looped over but only clamped, which keeps a limit of 0 out of fmod.
float PathWayUtils::StandardizePosition(float pos, float limit, bool loop) {
    return Bound(pos, limit, loop && limit >= 1);
}
// A line shorter than 1 gives 0 whatever the distance, so its traveller stays at the start.
float PathWayUtils::StandardizeDistance(float distance, float length, bool loop) {
    return length < 1 ? 0 : Bound(distance, length, loop);
}

}  // namespace Varnok
