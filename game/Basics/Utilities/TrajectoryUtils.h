#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/Core/Math.h"

namespace Varnok::TrajectoryUtils {

using Engine::Vector3, Engine::Quaternion;

// --- Shots at moving targets

// When a shot meets a target that is `distance` away and moves on like this; -1 when it never does.
float CalculateMoveTime(Vector3 distance, Vector3 velocity, float speed);
// Where to aim at a target that has moved so in the last frame.
Vector3 CalculatePredict(Vector3 srcPos, Vector3 destCurPos, Vector3 destLastPos, float srcSpeed);

// --- Walks along a line of points. Where rotations are given, there is one for each point, and the walk turns from one
// to the next.

struct LinePlace {
    int32_t Index = 0;  // of the last point reached
    Vector3 Position;
    Quaternion Rotation;
};

// Goes on from a place behind the given point. None when no point follows, or when the way ends between two equal
// points; behind the last point, the end of the line. From any thread.
std::optional<LinePlace> EvaluateLineIndex(float distance, int32_t currentIndex, Vector3 transPos,
                                           std::span<const Vector3> points);
std::optional<LinePlace> EvaluateClipIndex(float distance, int32_t currentIndex, Vector3 pos, Quaternion rot,
                                           std::span<const Vector3> points, std::span<const Quaternion> rotates);
// The place after the whole distance from the first point, `transPos`. It begins again after each `lineLength`.
LinePlace CalculateLineIndex(float distance, float lineLength, Vector3 transPos, std::span<const Vector3> points);
LinePlace CalculateClipIndex(float distance, float lineLength, Vector3 pos, Quaternion rot,
                             std::span<const Vector3> points, std::span<const Quaternion> rotates);

// 1 for less than two points, so that callers may divide by it.
float CalculateLineLength(std::span<const Vector3> points);
// The directions of a line at its points. False, changing nothing, for less than two points.
bool FillRotates(std::span<const Vector3> points, std::vector<Quaternion>& rotates);

}  // namespace Varnok::TrajectoryUtils
