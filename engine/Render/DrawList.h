#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <vector>

#include "engine/Core/Math.h"
#include "engine/Render/Picture.h"
#include "engine/Render/Placement2D.h"
#include "engine/Render/Text.h"

namespace Engine {

// How much of a picture a fill amount below 1 leaves. Horizontal grows from the left, Vertical from the bottom; the
// radial ones turn clockwise about the lower left corner, the middle of the lower edge, and the centre (from the top).
ENGINE_ENUM(FillMethod, uint8_t, Horizontal, Vertical, Radial90, Radial180, Radial360)

// Convex outlines, counter-clockwise, from back to front: the figures of a canvas.
struct Shapes {
    struct Part {
        std::vector<Vector2> Outline;
        Colour Fill;
    };
    std::vector<Part> Parts;
};

// One thing to draw: a text, a figure, or a rectangle with a picture, with plain colour, or both.
struct DrawItem {
    static constexpr Rect Everywhere{-1e9f, -1e9f, 2e9f, 2e9f};

    Placement2D Place;  // from the node's own coordinates to those of the canvas
    Rect Area;          // in the node's own coordinates, y upwards

    std::shared_ptr<const TextLayout> Text;  // when set: laid out for a box of this area's size

    std::shared_ptr<const Shapes> Figure;  // when set: in the node's own coordinates

    Ref<const Engine::Picture> Picture;  // none: plain colour
    Rect Uv{0, 0, 1, 1};                 // part of the picture, from its lower left corner
    Vector4 Slice{0, 0, 0, 0};           // left, bottom, right and top borders that don't stretch, in picture pixels

    Colour Tint{1, 1, 1, 1};        // alpha holds that of all groups around the node
    Colour TintBelow{-1, 0, 0, 0};  // colour at the lower edge; Tint runs into it when its red isn't negative
    float Radius = 0;               // of the corners
    float Border = 0;               // width of a line along the inside of the edge
    Colour BorderColour{0, 0, 0, 0};
    float Softness = 0;  // width over which the edge fades out, for shadows and glows

    Rect Clip = Everywhere;  // in canvas coordinates
    FillMethod Fill = FillMethod::Horizontal;
    float FillAmount = 1;
    float Grey = 0;   // 0 to 1: how far colours turn into grey
    float Shine = 0;  // 0 to 1: where a band of light crosses the picture; none at both ends
};

// What a canvas shows, first to last: later items cover earlier ones. A list can be kept and drawn again.
using DrawList = std::vector<DrawItem>;

}  // namespace Engine
