/*
 * Works out where something is after moving a given distance along a line of points, and where to
 * aim at a moving target. The Evaluate functions go on from a current place and index and may find
 * nothing; the Calculate ones start at the beginning of the line and always give a place. Both
 * leave the stepping from point to point to one walk, and lines without rotations pass an empty
 * list to the same code.
 */
#include "game/Basics/Utilities/TrajectoryUtils.h"

#include "engine/Core/Time.h"
#include "game/Basics/Utilities/ExUtils.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

using Engine::Quaternion, Engine::Vector3;
using TrajectoryUtils::LinePlace;

LinePlace PointAt(std::span<const Vector3> points, std::span<const Quaternion> rotates, size_t index) {
    // `rotates` may be empty or shorter than the points; what is missing counts as no turn.
    return {static_cast<int32_t>(index), points[index], index < rotates.size() ? rotates[index] : Quaternion()};
}

// From `start` towards points[next]. None when the walk ends between two equal points.
std::optional<LinePlace> Walk(float distance, size_t next, LinePlace start, std::span<const Vector3> points,
                              std::span<const Quaternion> rotates) {
    float length = glm::length(points[next] - start.Position);
    // Uses up whole legs. With points at 0, 3 and 7 on an axis, a distance of 5 from the first
    // leaves 2 on the second leg, which is 4 long: index 1, half of the way, place 5.
    for (; distance > length && next + 1 < points.size(); ++next) {
        distance -= length;
        start = PointAt(points, rotates, next);
        length = glm::length(points[next + 1] - start.Position);
    }
    // Without a length there is nothing to divide by below. Written this way, the test catches NaN
    // as well.
    if (!(length > 0)) return std::nullopt;
    const LinePlace end = PointAt(points, rotates, next);
    // Reached exactly, or the line is at its end: the point itself, with its own index. Before
    // that, the index is that of the point behind.
    if (!(distance < length)) return end;
    const float part = distance / length;
    return LinePlace{end.Index - 1, start.Position + (end.Position - start.Position) * part,
                     rotates.empty() ? Quaternion() : Engine::Slerp(start.Rotation, end.Rotation, part)};
}

}  // namespace

float TrajectoryUtils::CalculateMoveTime(Vector3 distance, Vector3 velocity, float speed) {
    // |distance + velocity t| = speed t
    const float b = 2 * glm::dot(distance, velocity), c = glm::dot(distance, distance);
    // Squaring both sides gives a quadratic equation in t, and this is its discriminant. A
    // distance of (10, 0, 0), a velocity of (0, 0, 3) and a speed of 5 give b = 0, c = 100 and
    // root = 6400.
    const float root = b * b - 4 * c * (glm::dot(velocity, velocity) - speed * speed);
    if (!(root > 0)) return -1;
    // This form of the solution doesn't divide by the difference of the squared speeds, so equal
    // speeds work too. In the example it is 200 / 80 = 2.5. The result can be negative without
    // being -1, so callers should test for above 0.
    const float time = 2 * c / (std::sqrt(root) - b);
    return std::isfinite(time) ? time : -1;
}

Vector3 TrajectoryUtils::CalculatePredict(Vector3 srcPos, Vector3 destCurPos, Vector3 destLastPos, float srcSpeed) {
    // Takes the target's movement since destLastPos as that of one frame, so destLastPos must come
    // from the frame before.
    const Vector3 velocity = (destCurPos - destLastPos) / Engine::Time::Delta();
    const float time = CalculateMoveTime(destCurPos - srcPos, velocity, srcSpeed);
    // When the target can't be met, the aim is where it is now.
    return time > 0 ? destCurPos + velocity * time : destCurPos;
}

std::optional<LinePlace> TrajectoryUtils::EvaluateLineIndex(float distance, int32_t currentIndex, Vector3 transPos,
                                                            std::span<const Vector3> points) {
    return EvaluateClipIndex(distance, currentIndex, transPos, {}, points, {});
}
std::optional<LinePlace> TrajectoryUtils::EvaluateClipIndex(float distance, int32_t currentIndex, Vector3 pos,
                                                            Quaternion rot, std::span<const Vector3> points,
                                                            std::span<const Quaternion> rotates) {
    // In 64 bits, so that the largest index can't overflow. An index of -1 is allowed and leads
    // from `pos` to the first point; at the last point there is nowhere left to go.
    const int64_t next = int64_t(currentIndex) + 1;
    if (next < 0 || next >= static_cast<int64_t>(points.size())) return std::nullopt;
    return Walk(distance, static_cast<size_t>(next), {currentIndex, pos, rot}, points, rotates);
}

LinePlace TrajectoryUtils::CalculateLineIndex(float distance, float lineLength, Vector3 transPos,
                                              std::span<const Vector3> points) {
    return CalculateClipIndex(distance, lineLength, transPos, {}, points, {});
}
LinePlace TrajectoryUtils::CalculateClipIndex(float distance, float lineLength, Vector3 pos, Quaternion rot,
                                              std::span<const Vector3> points, std::span<const Quaternion> rotates) {
    if (!ENGINE_EXPECT(!points.empty())) return {0, pos, rot};
    const LinePlace end = PointAt(points, rotates, points.size() - 1);
    if (points.size() == 1) return end;
    // The walk starts at `pos`, which takes the place of points[0], and heads for points[1]. If it
    // ends on a leg without length, the last point is the answer.
    return Walk(ExUtils::FixedLineMoveDistance(distance, lineLength), 1, {0, pos, rot}, points, rotates).value_or(end);
}

float TrajectoryUtils::CalculateLineLength(std::span<const Vector3> points) {
    // Too few points count as a length of 1, not 0; several points in one place still give 0.
    if (points.size() < 2) return 1;
    float length = 0;
    for (size_t i = 1; i < points.size(); ++i) length += glm::length(points[i] - points[i - 1]);
    return length;
}

bool TrajectoryUtils::FillRotates(std::span<const Vector3> points, std::vector<Quaternion>& rotates) {
    if (points.size() < 2) {
        LogManager::Error("TrajectoryUtils fill rotates parameter is invalid!");
        return false;
    }
    rotates.clear();
    for (size_t i = 0; i < points.size(); ++i) {
        // Each point looks along the leg that leads to it, and the first, which has none, along
        // the leg that leaves it. For A, B, C: A to B, A to B, B to C.
        const size_t from = i > 0 ? i - 1 : 0;
        rotates.push_back(Engine::LookRotation(points[from + 1] - points[from]));
    }
    return true;
}

}  // namespace Varnok
