/*
 * Turns one shared stream of random numbers into numbers, picks, chances, colours and places. The
 * larger functions are built from the smaller ones, so how many draws each makes, and in which
 * order, is part of its behaviour: after the same seed the same calls give the same values, and
 * one draw more or less shifts all that follow. This is why some draws stand in statements of
 * their own or in braced lists.
 */
#include "game/Basics/Utilities/RandomUtils.h"

#include "engine/Core/Date.h"
#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Containers/ListPool.h"

namespace Varnok {

using Engine::Colour, Engine::Quaternion, Engine::Vector2, Engine::Vector3;

namespace {

Engine::Random& Source() {
    return Engine::SharedRandom();
}
int32_t Draw() {
    // INT32_MAX itself is never drawn. The result is never negative, so it can be negated without
    // overflow.
    return Source().Int(0, INT32_MAX);
}
Vector3 OnCircle(float degrees, float distance, float y) {
    // 0 degrees gives (0, y, distance) and 90 degrees gives (distance, y, 0), but for rounding.
    const double angle = double(degrees) * std::numbers::pi / 180;
    return {static_cast<float>(std::sin(angle) * distance), y, static_cast<float>(std::cos(angle) * distance)};
}

}  // namespace

Engine::Random RandomUtils::CreateRandom() {
    const int64_t ticks = Engine::DateTime::LocalNow().Ticks();
    // Folds the upper half of the ticks into the lower one, and the cast keeps the lower 32 bits:
    // an upper half of 5 and a lower of 2 give 7. Two calls within the same tick get the same
    // seed.
    return Engine::Random(static_cast<uint32_t>(ticks >> 32 | ticks));
}
void RandomUtils::GenerateNewRandomGenerator() {
    // Replaces the shared generator in place, so whoever else draws from Engine::SharedRandom goes
    // on with the new series too.
    Source() = CreateRandom();
}
void RandomUtils::GenerateSeedRandomGenerator(int32_t seed) {
    Source().Seed(static_cast<uint32_t>(seed));
}

bool RandomUtils::GetRandomBoolean() {
    return GetRandomInt(2) != 0;
}
int32_t RandomUtils::GetRandomInt(bool positive) {
    const int32_t number = Draw();
    if (positive) return number;
    // With a sign it takes two draws: the first only decides the sign, by being odd or even, and
    // the second is the number.
    const int32_t other = Draw();
    return number % 2 ? -other : other;
}
int32_t RandomUtils::GetRandomInt(int32_t max) {
    if (max == 0) return 0;
    // The remainder takes the sign of the left side, so a negative max gives max + 1 to 0: a draw
    // of 7 with max -5 gives -7 % -5 = -2.
    return max > 0 ? Draw() % max : -Draw() % max;
}
int32_t RandomUtils::GetRandomInt(int32_t min, int32_t max) {
    // Bounds in the wrong order aren't swapped, unlike with floats: 7 and 3 give 3, without a
    // draw.
    return min < max ? Source().Int(min, max) : max;
}
int32_t RandomUtils::GetRandomInt(Vector2Int range) {
    return GetRandomInt(range.x, range.y);
}
uint8_t RandomUtils::GetRandomByte() {
    uint8_t byte;
    GetRandomBytes({&byte, 1});
    return byte;
}
void RandomUtils::GetRandomBytes(std::span<uint8_t> bytes) {
    Source().Bytes(bytes);
}
float RandomUtils::GetRandomFloat() {
    return Source().Float();
}
float RandomUtils::GetRandomFloat(float max) {
    return GetRandomFloat() * max;
}
float RandomUtils::GetRandomFloat(float min, float max) {
    // The smaller bound is the base in both cases: 5 and 1 give 1 + 4 * draw.
    if (min < max) return min + (max - min) * GetRandomFloat();
    return min > max ? max + (min - max) * GetRandomFloat() : max;
}
float RandomUtils::GetRandomFloat(Vector2 range) {
    return GetRandomFloat(range.x, range.y);
}
float RandomUtils::GetRandomFloatClamped() {
    return 2 * GetRandomFloat() - 1;
}

std::optional<int32_t> RandomUtils::GetRandomIntByList(std::span<const int32_t> list) {
    return list.empty() ? std::nullopt : std::optional(GetRandomElement(list));
}

bool RandomUtils::GetRandomIndexes(int32_t number, int32_t limit, std::vector<int32_t>& result, int32_t condition) {
    // Tested before `result` is cleared, so a refusal leaves it as it was. With a condition of 5,
    // 3 out of 8 is refused, as just 5 are left over, and 3 out of 9 is accepted.
    if (number <= 0 || number >= limit || limit - number <= condition) return false;
    result.clear();
    const auto left = ListPool<int32_t>::Borrow();
    for (int32_t i = 0; i < limit; ++i) left->push_back(i);
    for (int32_t i = 0; i < number; ++i) {
        // `left` holds the numbers not yet drawn, limit - i of them. The last one moves into the
        // gap: drawing place 1 of 0 1 2 3 gives 1 and leaves 0 3 2. So nothing comes twice, and no
        // draw has to be repeated.
        int32_t& drawn = (*left)[static_cast<size_t>(GetRandomInt(0, limit - i))];
        result.push_back(drawn);
        drawn = left->back();
        left->pop_back();
    }
    return true;
}

bool RandomUtils::RateOriginalSuccess(float rate, float* result) {
    // A certain outcome takes no draw and doesn't look at the data; `result` is then 1 or 0.
    const bool certain = rate >= 1 || rate <= 0;
    const Data::CalculatorData* data = certain ? nullptr : Data::CalculatorData::GetData();
    // What is drawn goes up to this; the chance is the same for every factor.
    const float factor = data ? data->randomFactor : 1;
    const float drawn = certain ? (rate >= 1 ? 1.0f : 0.0f) : GetRandomFloat(0, factor);
    if (result) *result = drawn;
    // Both sides are on the scale of the factor: with a factor of 100 and a rate of 0.25, a draw
    // below 25 succeeds. `result` is on that scale too, not from 0 to 1.
    return certain ? rate >= 1 : drawn < rate * factor;
}
bool RandomUtils::RateFormulaSuccess(float rate, float* result, float multiply, float addition) {
    // The limits of 0 and 1 apply after the formula: 0.5 with a multiply of 2 is already certain.
    return RateOriginalSuccess(rate * multiply + addition, result);
}

Colour RandomUtils::GetRandomColor() {
    std::array<uint8_t, 4> c;
    GetRandomBytes(c);
    return {c[0] / 255.0f, c[1] / 255.0f, c[2] / 255.0f, c[3] / 255.0f};
}
Colour RandomUtils::GetRandomColor(int32_t alpha) {
    std::array<uint8_t, 3> c;
    GetRandomBytes(c);
    // An alpha outside the range is clamped: 300 counts as 255 and gives 1.
    return {c[0] / 255.0f, c[1] / 255.0f, c[2] / 255.0f, static_cast<float>(std::clamp(alpha, 0, 255)) / 255};
}

// The draws of a braced list come in its order.
Vector2 RandomUtils::GetRandomVector2() {
    const auto any = [] {
        // In a statement of its own, because the two sides of a product have no fixed order and
        // both draw. Each coordinate takes three draws: two for the whole number, one for the
        // fraction.
        const auto scale = static_cast<float>(GetRandomInt(false));
        return scale * GetRandomFloat();
    };
    return Vector2{any(), any()};
}
Vector3 RandomUtils::GetRandomVector3() {
    const Vector2 first = GetRandomVector2();
    const auto scale = static_cast<float>(GetRandomInt(false));
    return {first.x, first.y, scale * GetRandomFloat()};
}
Vector2 RandomUtils::GetRandomVector2(float xMax, float yMax) {
    return Vector2{GetRandomFloat(xMax), GetRandomFloat(yMax)};
}
Vector2 RandomUtils::GetRandomVector2(float xMin, float xMax, float yMin, float yMax) {
    return Vector2{GetRandomFloat(xMin, xMax), GetRandomFloat(yMin, yMax)};
}
Vector3 RandomUtils::GetRandomVector3(float xMax, float yMax, float zMax) {
    return Vector3{GetRandomFloat(xMax), GetRandomFloat(yMax), GetRandomFloat(zMax)};
}
Vector3 RandomUtils::GetRandomVector3(float xMin, float xMax, float yMin, float yMax, float zMin, float zMax) {
    return Vector3{GetRandomFloat(xMin, xMax), GetRandomFloat(yMin, yMax), GetRandomFloat(zMin, zMax)};
}
Vector3 RandomUtils::GetRandomYZeroVector3(Vector3 center, float radius) {
    // The height of the center isn't used: y is 0, and its equal bounds take no draw. A center of
    // (10, 5, 0) and a radius of 2 give x from 8 to 12 and z from -2 to 2.
    return GetRandomVector3(center.x - radius, center.x + radius, 0, 0, center.z - radius, center.z + radius);
}
Vector3 RandomUtils::GetRandomNormalVector3() {
    const auto any = [] { return static_cast<float>(GetRandomInt(false)); };
    // The point is drawn in a cube and then pulled to length 1, so directions towards the cube's
    // corners are somewhat more likely than those towards its faces.
    return Engine::Normalize(Vector3{any(), any(), any()});
}
Vector3 RandomUtils::GetRandomVector3InCircumference(float range, float y) {
    return OnCircle(GetRandomFloat(0, 360), range, y);
}
Vector3 RandomUtils::GetRandomVector3InRangeCircle(float range, float y) {
    return GetRandomVector3InAnnularFanShaped(0, range, 0, 360, y);
}
Vector3 RandomUtils::GetRandomVector3InAnnularFanShaped(float inner, float outer, float angleMin, float angleMax,
                                                        float y) {
    // The distance is drawn first, in its own statement, as arguments of a call have no fixed
    // order. It is spread evenly over the length, not the area: with 0 to 10, half of the points
    // lie within 5.
    const float distance = GetRandomFloat(inner, outer);
    return OnCircle(GetRandomFloat(angleMin, angleMax), distance, y);
}

Vector3 RandomUtils::GetRandomFloat3(Vector3 offset) {
    // The offset stretches a point of the unit sphere axis by axis: (2, 0, 0) gives an x from -2
    // to 2 and nothing else. An offset of zero takes no draw.
    return offset == Vector3(0) ? Vector3(0) : Engine::SharedSphereRandom().OnUnitSphere() * offset;
}
Vector3 RandomUtils::GetRandomPositionOffset(Vector3 offset, bool ignoreZ) {
    const Vector3 place = GetRandomFloat3(offset);
    // z is dropped after the draw, so `ignoreZ` doesn't change x and y or the series.
    return {place.x, place.y, ignoreZ ? 0 : place.z};
}
Quaternion RandomUtils::GetRandomRotationOffset(Vector3 offset) {
    return Engine::FromEuler(GetRandomFloat3(offset));
}

}  // namespace Varnok
