#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"
#include "engine/Render/Picture.h"

namespace Engine {

ENGINE_ENUM(FontWeight, uint8_t, Regular, Bold)
ENGINE_ENUM(Align, uint8_t, Start, Centre, End)  // left or top, middle, right or bottom

struct TextStyle {
    float Size = 28;  // height of a Chinese character
    Engine::Colour Colour{1, 1, 1, 1};
    FontWeight Weight = FontWeight::Regular;
    float LineHeight = 1.3f;  // times the size
    float Outline = 0;
    Engine::Colour OutlineColour{0, 0, 0, 1};
    Vector2 Shadow{0, 0};  // offset
    Engine::Colour ShadowColour{0, 0, 0, 0.7f};
    bool operator==(const TextStyle&) const = default;
};

// A piece of text with a colour or size of its own, or a small picture.
struct TextRun {
    std::string Text;
    std::optional<Engine::Colour> Colour;
    std::optional<float> Size;
    Ref<const Engine::Picture> Picture;
    std::string Link = {};  // what a click on it means
};

struct TextBox {
    Vector2 Size{0, 0};
    Align Horizontal = Align::Start;
    Align Vertical = Align::Start;
    bool Wrap = true;  // at the width of the box
};

// Where each character stands, from the lower left corner of the box. Made once and kept while text, style and box stay
// the same; needs no graphics card. What doesn't fit runs over the edges on the side away from the alignment.
struct TextLayout {
    struct Glyph {
        char32_t Code;
        Vector2 Pen;  // on the base line
        float Size;
        Engine::Colour Colour;
    };
    struct Icon {
        Rect Area;
        Ref<const Engine::Picture> Picture;
    };
    // A character that belongs to a link.
    struct LinkPart {
        Rect Area;
        std::string Id;
    };
    std::vector<Glyph> Glyphs;
    std::vector<Icon> Icons;
    std::vector<LinkPart> Links;
    TextStyle Style;
    Vector2 Size{0, 0};  // what the text takes up
    int Lines = 0;
};

std::shared_ptr<const TextLayout> LayOutText(std::span<const TextRun> runs, const TextStyle& style, const TextBox& box);
std::shared_ptr<const TextLayout> LayOutText(std::string_view text, const TextStyle& style, const TextBox& box);

// Width and height of a text; it is broken into lines when a width is given.
Vector2 MeasureText(std::span<const TextRun> runs, const TextStyle& style, float width = 0);
Vector2 MeasureText(std::string_view text, const TextStyle& style, float width = 0);

// Understands <color=#RRGGBB> or <color=red>, <size=n>, <link=id>, their ends, and <sprite=n>, whose picture `icon`
// gives. Whatever else stands between < and > stays text.
std::vector<TextRun> ParseTags(std::string_view text, const std::function<Ref<const Picture>(int)>& icon = {});
// Keeps tags in a player's own words from acting.
std::string EscapeTags(std::string_view text);

}  // namespace Engine
