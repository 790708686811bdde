#pragma once

#include <cstdint>
#include <vector>

#include "engine/Render/Text.h"

// The typeface of the game: whatever the machine has for Chinese. Used by text layout and drawing; from any thread.
namespace Engine::Font {

// The step from one character to the next, for type of size 1. Without any typeface, a fixed one.
float Advance(char32_t character, FontWeight weight);

// How much of a character covers each pixel, 0 to 255, rows from the top.
struct GlyphImage {
    int Width = 0, Height = 0;
    int Left = 0, Top = 0;  // from the pen to the upper left corner
    std::vector<uint8_t> Coverage;
};
// `size` and `outline` are in pixels; `shift` moves the character right by a part of a pixel. Empty for blanks.
GlyphImage Draw(char32_t character, FontWeight weight, float size, float outline = 0, float shift = 0);

}  // namespace Engine::Font
