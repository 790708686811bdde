#pragma once
// In reserve: for data and tools that write colours in hexadecimal digits.

#include <string>
#include <string_view>

#include "engine/Core/Math.h"

// Colours as "RRGGBB" or "RRGGBBAA". Reading throws std::invalid_argument for what is no colour.
namespace Varnok::ColorUtils {

using Engine::Colour;

std::string IntToHexString(int32_t value);  // at least two digits
int32_t HexStringToInt(std::string_view hex);
std::string FloatToHexString(float value);  // 0 to 1 as two digits
float HexStringToFloat(std::string_view hex);

std::string ColorToHexString(const Colour& color);
std::string ColorToHexStringWithAlpha(const Colour& color);
inline std::string ColorToHexString(float r, float g, float b) {
    return ColorToHexString(Colour{r, g, b});
}
inline std::string ColorToHexString(float r, float g, float b, float a) {
    return ColorToHexStringWithAlpha({r, g, b, a});
}
Colour HexStringToColor(std::string_view color);

// With one part replaced.
inline Colour R(Colour color, float r) {
    color.r = r;
    return color;
}
inline Colour G(Colour color, float g) {
    color.g = g;
    return color;
}
inline Colour B(Colour color, float b) {
    color.b = b;
    return color;
}
inline Colour A(Colour color, float a) {
    color.a = a;
    return color;
}

// Rough keys, whose last digits get lost.
float ConcatRGBA(const Colour& color);
float ConcatRGB(const Colour& color);

}  // namespace Varnok::ColorUtils
