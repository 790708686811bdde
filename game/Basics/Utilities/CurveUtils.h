#pragma once
// In reserve: for tools that lay smooth lines through given points.

#include <span>

#include "engine/Core/Math.h"

namespace Varnok::CurveUtils {

using Engine::Vector3, Engine::Vector4;

// --- Easing: the result is limited to 0 to 1.

float Exponential(float x, float power = 2);
float Linear(float x, float slope = 1);
float Decay(float t, float mag);
float Sigmoid(float t, float k);
float RaiseFastToSlow(float t, float k = 4);  // k is a whole number

// --- Curves from p0 to p3 that p1 and p2 bend; t is limited to 0 to 1. The tangent is the change by t.

float Bezier1(float t, float p0, float p1, float p2, float p3);
float BezierTangent1(float t, float p0, float p1, float p2, float p3);
Vector3 Bezier3(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3);
Vector3 BezierTangent3(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3);

// The control points that make a smooth line of such curves through the knots: the curve from one knot to the next has
// the points of the first one's index. All three have room for the same number. For baking, not for every frame.
void CalculateSmoothControlPoints(std::span<const Vector4> knot, std::span<Vector4> ctrl1, std::span<Vector4> ctrl2);
// The same for a closed line.
void CalculateSmoothControlPointsLooped(std::span<const Vector4> knot, std::span<Vector4> ctrl1,
                                        std::span<Vector4> ctrl2);

}  // namespace Varnok::CurveUtils
