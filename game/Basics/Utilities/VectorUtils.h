#pragma once

#include <string>
#include <string_view>

#include "engine/Core/Math.h"

namespace Varnok::VectorUtils {

using Engine::Vector2, Engine::Vector3, Engine::Vector2Int, Engine::Vector3Int;

// --- A direction of length 1 in one number, for textures and corners of shapes. Shaders read these: the divisors stay
// as they are, also where two of them don't match, and DecodeFloat3 turns x into -z and z into x.

float EncodeFloat(Vector2 f2);     // two codes from 0 to 15
float EncodeFloat(Vector3 f3);     // a direction
Vector2 EncodeFloat2(Vector3 f3);  // the two codes of a direction
Vector2 DecodeFloat2(float f1);    // the codes divided by 15
Vector3 DecodeFloat3(Vector2 f2);
inline Vector3 DecodeFloat3(float f1) {
    return DecodeFloat3(DecodeFloat2(f1));
}

// The finer form in baked animations.
float EncodeHoudiniFloat(Vector3 f3);
Vector2 DecodeHoudiniFloat2(float f1);
Vector3 DecodeHoudiniFloat3(Vector2 f2);
inline Vector3 DecodeHoudiniFloat3(float f1) {
    return DecodeHoudiniFloat3(DecodeHoudiniFloat2(f1));
}

// --- In the plane

inline float Determinant(Vector2 f1, Vector2 f2) {
    return f1.x * f2.y - f1.y * f2.x;
}
inline float LengthSq(Vector2 f2) {
    return f2.x * f2.x + f2.y * f2.y;
}
inline float Length(Vector2 f2) {
    return std::sqrt(LengthSq(f2));
}

// --- As text, "3,-2": rounded to whole numbers, halves to the even one. The ByMultiple forms keep decimals: they
// multiply first, and divide after reading.

std::string ConvertString(Vector2 val);
std::string ConvertString(Vector3 val);
std::string ConvertString(Vector2Int val);
std::string ConvertString(Vector3Int val);
std::string ConvertStringByMultiple(Vector2 val, float multiple = 1000);
std::string ConvertStringByMultiple(Vector3 val, float multiple = 1000);

// Further parts are ignored. Throw std::invalid_argument when one is missing or no number.
Vector2 ConvertVector2(std::string_view val);
Vector3 ConvertVector3(std::string_view val);
Vector2Int ConvertVector2Int(std::string_view val);
Vector3Int ConvertVector3Int(std::string_view val);
Vector2 ConvertVector2ByMultiple(std::string_view val, float multiple = 1000);
Vector3 ConvertVector3ByMultiple(std::string_view val, float multiple = 1000);

}  // namespace Varnok::VectorUtils
