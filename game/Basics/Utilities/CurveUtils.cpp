/*
 * Computes easing values, points and tangents of cubic curves, and the control points that join
 * such curves smoothly through knots. The scalar and vector functions share two templates, and
 * Limit keeps both t and the easing results in 0 to 1. The closed line is solved by the open one
 * on a longer list of knots.
 */
#include "game/Basics/Utilities/CurveUtils.h"

#include "engine/Core/Log.h"

namespace Varnok {
namespace {

// What is no number counts as 1.
float Limit(double value) {
    return static_cast<float>(value <= 1 ? std::max(value, 0.0) : 1);
}

template <class T>
T Bezier(float t, T p0, T p1, T p2, T p3) {
    t = Limit(t);
    const float s = 1 - t;
    return s * s * s * p0 + 3 * s * s * t * p1 + 3 * s * t * t * p2 + t * t * t * p3;
}
template <class T>
T BezierTangent(float t, T p0, T p1, T p2, T p3) {
    t = Limit(t);
    // The derivative of Bezier, sorted by powers of t: 3 * (p1 - p0) at 0 and 3 * (p3 - p2) at 1.
    return 3.0f * p1 - 3.0f * p0 + t * (6.0f * p0 - 12.0f * p1 + 6.0f * p2)
           + t * t * (9.0f * p1 - 3.0f * p0 - 9.0f * p2 + 3.0f * p3);
}

}  // namespace

using Engine::Vector3, Engine::Vector4;

float CurveUtils::Exponential(float x, float power) {
    return Limit(std::pow(double(x), double(power)));
}
float CurveUtils::Linear(float x, float slope) {
    return Limit(x * slope);
}
float CurveUtils::Decay(float t, float mag) {
    return Limit(std::pow(double(mag), double(t)));
}
float CurveUtils::Sigmoid(float t, float k) {
    // Reaches 0 and 1 where t does; a positive k bends it below the straight line: k 1 and t 0.5
    // give 0.5 / 1.5 = 0.333.
    return Limit(t * k / (k - t + 1));
}
float CurveUtils::RaiseFastToSlow(float t, float k) {
    return Limit(1 - std::pow(double(t) - 1, double(k)));
}

float CurveUtils::Bezier1(float t, float p0, float p1, float p2, float p3) {
    return Bezier(t, p0, p1, p2, p3);
}
float CurveUtils::BezierTangent1(float t, float p0, float p1, float p2, float p3) {
    return BezierTangent(t, p0, p1, p2, p3);
}
Vector3 CurveUtils::Bezier3(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3) {
    return Bezier(t, p0, p1, p2, p3);
}
Vector3 CurveUtils::BezierTangent3(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3) {
    return BezierTangent(t, p0, p1, p2, p3);
}

// From two knots on, the entries at the last knot's index stay untouched, as no curve starts
// there.
void CurveUtils::CalculateSmoothControlPoints(std::span<const Vector4> knot, std::span<Vector4> ctrl1,
                                              std::span<Vector4> ctrl2) {
    if (knot.empty() || !ENGINE_EXPECT(ctrl1.size() >= knot.size() && ctrl2.size() >= knot.size())) return;
    if (knot.size() == 1) {
        ctrl1[0] = ctrl2[0] = knot[0];
        return;
    }
    if (knot.size() == 2) {
        ctrl1[0] = knot[0] + (knot[1] - knot[0]) * 0.33333f;
        ctrl2[0] = knot[0] + (knot[1] - knot[0]) * 0.66666f;
        return;
    }
    // Both derivatives are continuous at the inner knots, and the second one is 0 at the ends. That makes one equation
    // for each curve, in which only its neighbours occur.
    const size_t last = knot.size() - 2;  // curve
    // Elimination from the first curve to the last: middle holds what remains of each diagonal
    // entry and ctrl1 the right side, and the way back needs both. Knots 0, 1, 2 give middle 2 and
    // 6, and ctrl1 2 and 8.
    std::vector<float> middle(knot.size());
    middle[0] = 2;
    ctrl1[0] = knot[0] + 2.0f * knot[1];
    for (size_t i = 1; i <= last; ++i) {
        const bool inner = i < last;
        const float factor = (inner ? 1 : 2) / middle[i - 1];
        middle[i] = (inner ? 4 : 7) - factor;
        ctrl1[i] = (inner ? 4.0f * knot[i] + 2.0f * knot[i + 1] : 8.0f * knot[i] + knot[i + 1]) - factor * ctrl1[i - 1];
    }
    ctrl1[last] /= middle[last];
    ctrl2[last] = (knot[last + 1] + ctrl1[last]) * 0.5f;
    // Backwards, since each curve needs the solved ctrl1 of the next. In the example ctrl1 becomes
    // 0.333 and 1.333, ctrl2 0.667 and 1.667. ctrl2 mirrors the next ctrl1 at the knot between
    // them, which keeps the tangent equal on both sides.
    for (size_t i = last; i-- > 0;) {
        ctrl1[i] = (ctrl1[i] - ctrl1[i + 1]) / middle[i];
        ctrl2[i] = 2.0f * knot[i + 1] - ctrl1[i + 1];
    }
}

void CurveUtils::CalculateSmoothControlPointsLooped(std::span<const Vector4> knot, std::span<Vector4> ctrl1,
                                                    std::span<Vector4> ctrl2) {
    const size_t count = knot.size();
    if (count < 2) return CalculateSmoothControlPoints(knot, ctrl1, ctrl2);
    if (!ENGINE_EXPECT(ctrl1.size() >= count && ctrl2.size() >= count)) return;
    // An open line that goes on for some knots at both ends: these hardly feel where it stops.
    const size_t extra = std::min<size_t>(count - 1, 4);
    // Knots A, B, C become B C A B C A B with extra 2. The curves copied from index 2 on start at
    // A, B and C, and the last of them closes the line.
    std::vector<Vector4> line(knot.end() - extra, knot.end());
    line.insert(line.end(), knot.begin(), knot.end());
    line.insert(line.end(), knot.begin(), knot.begin() + extra);
    std::vector<Vector4> line1(line.size()), line2(line.size());
    CalculateSmoothControlPoints(line, line1, line2);
    std::copy_n(line1.begin() + extra, count, ctrl1.begin());
    std::copy_n(line2.begin() + extra, count, ctrl2.begin());
}

}  // namespace Varnok
