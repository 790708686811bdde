#pragma once

#include <string_view>

#include "engine/Render/Sketch.h"

// What drawn pictures are made of.
namespace Engine {

inline constexpr Colour White{1, 1, 1, 1}, Black{0, 0, 0, 1}, Ink{0.07f, 0.05f, 0.09f, 1}, Gold{0.93f, 0.73f, 0.33f, 1},
    Steel{0.74f, 0.79f, 0.86f, 1}, Wood{0.52f, 0.33f, 0.2f, 1}, Paper{0.93f, 0.86f, 0.7f, 1};

inline Colour Hex(uint32_t rgb) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
}
inline Colour Fade(Colour colour, float alpha) {
    colour.a = alpha;
    return colour;
}

struct ThingPart {
    Shape Form;
    Colour Tint;
};
// Within a square of size 1, from back to front.
using Thing = std::vector<ThingPart>;

// Empty when there is no thing of that name.
Thing DrawnThing(std::string_view name, const Colour& accent);
// One of those that fit anywhere, by chance.
Thing DrawnThing(uint32_t choice, const Colour& accent);

}  // namespace Engine
