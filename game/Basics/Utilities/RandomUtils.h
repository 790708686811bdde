#pragma once

#include <array>
#include <optional>
#include <span>
#include <stdexcept>
#include <vector>

#include "engine/Core/Weights.h"

// The chances of the game. Everything draws from Engine::SharedRandom, always in the same order, but for the three
// offsets, which have a source of their own. Main thread only.
namespace Varnok::RandomUtils {

using Engine::Vector2, Engine::Vector3, Engine::Vector2Int, Engine::Quaternion, Engine::Colour;

Engine::Random CreateRandom();
void GenerateNewRandomGenerator();
void GenerateSeedRandomGenerator(int32_t seed);

// --- Numbers. Equal bounds need no draw.

bool GetRandomBoolean();
int32_t GetRandomInt(bool positive = true);      // any at all
int32_t GetRandomInt(int32_t max);               // from 0 to before max, which may be negative
int32_t GetRandomInt(int32_t min, int32_t max);  // from min to before max; max when there is nothing between
int32_t GetRandomInt(Vector2Int range);
uint8_t GetRandomByte();
void GetRandomBytes(std::span<uint8_t> bytes);
float GetRandomFloat();  // from 0 to before 1
float GetRandomFloat(float max);
float GetRandomFloat(float min, float max);  // in either order
float GetRandomFloat(Vector2 range);
float GetRandomFloatClamped();  // from -1 to before 1

// --- One of several. None, or a default, of an empty list; the only one without a draw.

std::optional<int32_t> GetRandomIntByList(std::span<const int32_t> list);
template <class List>
auto GetRandomElement(const List& elementList) {
    using Element = std::remove_cvref_t<decltype(elementList[0])>;
    const auto count = static_cast<int32_t>(std::size(elementList));
    return count == 0 ? Element() : Element(elementList[count == 1 ? 0 : size_t(GetRandomInt(0, count))]);
}
// Different numbers below `limit`, in the order drawn. False, changing nothing, unless more than `condition` are left
// over: callers then take the first ones.
bool GetRandomIndexes(int32_t number, int32_t limit, std::vector<int32_t>& result, int32_t condition = 5);
// A key of a map from keys to weights, the more likely the greater its weight; 0 when there is none. The same draw
// gives the same key as long as the map is walked in the same order.
template <class Map>
int32_t GetProbabilityInt(const Map& probability) {
    if (probability.empty()) return 0;
    if (probability.size() == 1) return (*probability.begin()).first;
    const auto place =
        Engine::DrawByWeight(Engine::SharedRandom(), probability, [](const auto& one) { return one.second; });
    if (!place) return 0;
    auto one = probability.begin();
    for (size_t i = 0; i < *place; ++i) ++one;
    return (*one).first;
}

// --- Chances: a rate of 1 always succeeds, 0 never. `result` is what was drawn against the rate.

bool RateOriginalSuccess(float rate, float* result = nullptr);
bool RateFormulaSuccess(float rate, float* result = nullptr, float multiply = 1, float addition = 0);

// --- Colours and places. Angles are in degrees, from the world's z axis towards x.

Colour GetRandomColor();
Colour GetRandomColor(int32_t alpha);  // 0 to 255
Vector2 GetRandomVector2();            // anywhere
Vector3 GetRandomVector3();
Vector2 GetRandomVector2(float xMax, float yMax = 0);
Vector2 GetRandomVector2(float xMin, float xMax, float yMin, float yMax);
Vector3 GetRandomVector3(float xMax, float yMax = 0, float zMax = 0);
Vector3 GetRandomVector3(float xMin, float xMax, float yMin, float yMax, float zMin, float zMax);
Vector3 GetRandomYZeroVector3(Vector3 center, float radius);  // in a square
Vector3 GetRandomNormalVector3();
Vector3 GetRandomVector3InCircumference(float range, float y = 0);
Vector3 GetRandomVector3InRangeCircle(float range, float y = 0);  // denser towards the centre
Vector3 GetRandomVector3InAnnularFanShaped(float inner, float outer, float angleMin, float angleMax, float y = 0);

// Up to the offset in every direction.
Vector3 GetRandomFloat3(Vector3 offset);
Vector3 GetRandomPositionOffset(Vector3 offset, bool ignoreZ = true);
Quaternion GetRandomRotationOffset(Vector3 offset);  // degrees

}  // namespace Varnok::RandomUtils
