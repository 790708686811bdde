/*
 * Turns colours into hexadecimal digits and back, and into single float keys. The hexadecimal
 * functions rest on the integer pair at the top, with 0 to 1 scaled by 255 in between, so a colour
 * read back can differ slightly from the one written.
 */
#include "game/Basics/Utilities/ColorUtils.h"

#include <charconv>

#include "engine/Core/Format.h"
#include "engine/Core/Numbers.h"

namespace Varnok {

std::string ColorUtils::IntToHexString(int32_t value) {
    return Engine::Format("{0:X2}", value);
}
int32_t ColorUtils::HexStringToInt(std::string_view hex) {
    std::string_view digits = hex;
    if (digits.starts_with("0x") || digits.starts_with("0X")) digits.remove_prefix(2);
    uint32_t value = 0;
    // The whole text must be digits: from_chars takes no prefix and stops at the first foreign
    // character. The unsigned value lets FFFFFFFF through, which returns -1.
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    if (error != std::errc() || end != digits.data() + digits.size())
        throw std::invalid_argument("no hexadecimal number: " + std::string(hex));
    return static_cast<int32_t>(value);
}
std::string ColorUtils::FloatToHexString(float value) {
    // 0.5 gives 127.5, which rounds to 128 and so to 80.
    return IntToHexString(Engine::RoundEven<int32_t>(value * 255));
}
float ColorUtils::HexStringToFloat(std::string_view hex) {
    return static_cast<float>(HexStringToInt(hex)) / 255;
}

std::string ColorUtils::ColorToHexString(const Colour& color) {
    return FloatToHexString(color.r) + FloatToHexString(color.g) + FloatToHexString(color.b);
}
std::string ColorUtils::ColorToHexStringWithAlpha(const Colour& color) {
    return ColorToHexString(color) + FloatToHexString(color.a);
}
Engine::Colour ColorUtils::HexStringToColor(std::string_view color) {
    if (color.size() < 6) throw std::invalid_argument("no colour: " + std::string(color));
    const auto part = [&](size_t at) { return HexStringToFloat(color.substr(at, 2)); };
    // Without an eighth character alpha is 1, and a seventh alone is ignored.
    return {part(0), part(2), part(4), color.size() >= 8 ? part(6) : 1};
}

float ColorUtils::ConcatRGBA(const Colour& color) {
    return color.r * 255 * 1e9f + color.g * 255 * 1e6f + color.b * 255 * 1e3f + color.a * 255;
}
float ColorUtils::ConcatRGB(const Colour& color) {
    return color.r * 1e9f + color.g * 1e6f + color.b * 1e3f;
}

}  // namespace Varnok
