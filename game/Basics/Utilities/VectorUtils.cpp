/*
 * Packs a direction of length 1 into a single float and unpacks it, and turns vectors into
 * comma-separated text and back. Both packings put two codes into one number, the first in base 16
 * and the finer one in base 32, and unpacking splits the codes before it rebuilds the direction.
 * The text functions share Write, WriteRounded and Read, so the vector types keep one format.
 */
#include "game/Basics/Utilities/VectorUtils.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Text.h"

namespace Varnok {
namespace {

using Engine::Pi, Engine::RoundEven;

template <class V>
std::string Write(const V& vector) {
    std::array<typename V::value_type, V::length()> parts;
    for (int i = 0; i < V::length(); ++i) parts[i] = vector[i];
    return Engine::Join(parts, ",");
}
// Adding 0 turns -0 into 0.
template <class V>
std::string WriteRounded(V vector) {
    for (int i = 0; i < V::length(); ++i) vector[i] = RoundEven(vector[i]) + 0.0f;
    return Write(vector);
}

template <class V>
V Read(std::string_view text) {
    auto parts = Engine::Split(text, ",");
    // Cuts off further parts and fills up missing ones with empty text, which then fails to parse:
    // "3,-2,7" read as a Vector2 gives 3 and -2, while "3" throws.
    parts.resize(V::length());
    V vector;
    for (int i = 0; i < V::length(); ++i) {
        const auto number = Engine::Parse<typename V::value_type>(parts[i]);
        if (!number) throw std::invalid_argument("no vector: " + std::string(text));
        vector[i] = *number;
    }
    return vector;
}

// Writing and reading both take 0 as 1, so they stay each other's inverse and the reading side
// never divides by 0.
float NotZero(float multiple) {
    return multiple == 0 ? 1 : multiple;
}

}  // namespace

float VectorUtils::EncodeFloat(Vector2 f2) {
    // y is the high digit and x the low one: the codes 3 and 5 give (3 + 80) / 255, about 0.325.
    return (f2.x + 16 * f2.y) / 255;
}
float VectorUtils::EncodeFloat(Vector3 f3) {
    return EncodeFloat(EncodeFloat2(f3));
}

Engine::Vector2 VectorUtils::EncodeFloat2(Vector3 f3) {
    const float length = std::sqrt(f3.x * f3.x + f3.z * f3.z);
    // Rounding may push the quotient just past 1, where acos has no result, hence the clamp.
    // Straight up or down there is no azimuth, and 0 stands in: (0, 1, 0) gets the codes 11 and 0.
    const float aside = length > 0.00001f ? std::clamp(f3.x / length, -1.0f, 1.0f) : 0;
    const float azimuth = f3.z < 0 ? -std::acos(aside) : std::acos(aside);
    const float elevation = std::acos(std::clamp(f3.y, -1.0f, 1.0f));
    return {RoundEven((azimuth / Pi + 1) * 0.5f * 15), RoundEven(elevation / Pi * 15)};
}

Engine::Vector2 VectorUtils::DecodeFloat2(float f1) {
    return {std::fmod(256 * f1, 16.0f) / 15, std::floor(16 * f1) / 15};
}

Engine::Vector3 VectorUtils::DecodeFloat3(Vector2 f2) {
    const float angle = 2 * Pi * f2.x - Pi;
    // A second code of 0 gives y = 1, straight up; 0.5 gives y = 0 with the full sideways part.
    const float y = -2 * (f2.y - 0.5f), aside = 1 - std::abs(y);
    return Engine::Normalize(Vector3(std::sin(angle + 2 * Pi) * aside, y, std::cos(angle + Pi) * aside));
}

float VectorUtils::EncodeHoudiniFloat(Vector3 f3) {
    const float s = std::sqrt(8 * f3.z + 8);
    // Only the high digit is floored, the low one keeps its fraction: (0, 0, 1) has s = 4, so 15
    // and 15.5, and the result is 495.5 / 1023.
    const float high = std::floor((f3.x / s + 0.5f) * 31), low = (f3.y / s + 0.5f) * 31;
    return (low + 32 * high) / 1023;
}

Engine::Vector2 VectorUtils::DecodeHoudiniFloat2(float f1) {
    const float code = 1024 * f1, high = std::floor(code * 0.03125f);
    return {high / 31.5f, (code - 32 * high) / 31.5f};
}

Engine::Vector3 VectorUtils::DecodeHoudiniFloat3(Vector2 f2) {
    // Moves 0 to 1 onto -2 to 2, so that (0.5, 0.5) becomes (0, 0, 1).
    const Vector2 f = f2 * 4.0f - 2.0f;
    const float square = LengthSq(f), g = std::sqrt(1 - square / 4);
    const Vector3 normal(f.x * g, f.y * g, 1 - square / 2);
    return glm::dot(normal, normal) > 1 ? Engine::Normalize(normal) : normal;
}

std::string VectorUtils::ConvertString(Vector2 val) {
    return WriteRounded(val);
}
std::string VectorUtils::ConvertString(Vector3 val) {
    return WriteRounded(val);
}
std::string VectorUtils::ConvertString(Vector2Int val) {
    return Write(val);
}
std::string VectorUtils::ConvertString(Vector3Int val) {
    return Write(val);
}
// With 1000, 1.2346 becomes "1235", which reads back as 1.235.
std::string VectorUtils::ConvertStringByMultiple(Vector2 val, float multiple) {
    return WriteRounded(val * NotZero(multiple));
}
std::string VectorUtils::ConvertStringByMultiple(Vector3 val, float multiple) {
    return WriteRounded(val * NotZero(multiple));
}

Engine::Vector2 VectorUtils::ConvertVector2(std::string_view val) {
    return Read<Vector2>(val);
}
Engine::Vector3 VectorUtils::ConvertVector3(std::string_view val) {
    return Read<Vector3>(val);
}
Engine::Vector2Int VectorUtils::ConvertVector2Int(std::string_view val) {
    return Read<Vector2Int>(val);
}
Engine::Vector3Int VectorUtils::ConvertVector3Int(std::string_view val) {
    return Read<Vector3Int>(val);
}
Engine::Vector2 VectorUtils::ConvertVector2ByMultiple(std::string_view val, float multiple) {
    return Read<Vector2>(val) / NotZero(multiple);
}
Engine::Vector3 VectorUtils::ConvertVector3ByMultiple(std::string_view val, float multiple) {
    return Read<Vector3>(val) / NotZero(multiple);
}

}  // namespace Varnok
