#pragma once

#include "engine/Core/Type.h"
#include "engine/Core/Xml.h"
#include "engine/Render/DrawList.h"

namespace Engine {

// A colour in data: "#RRGGBB", "#RRGGBBAA", "r,g,b,a", or the name of one in the theme, with its own opacity if wanted:
// "Gold", "Gold 50%".
struct Paint {
    Colour Value{1, 1, 1, 1};
    bool IsGiven = false;
    bool operator==(const Paint&) const = default;
};
bool FromText(std::string_view text, Paint& paint);

// How a rectangle without a picture looks.
struct BoxStyle {
    std::string Name;
    Paint Fill, FillBelow;  // the colour runs from the upper to the lower edge
    float Radius = 0;
    float Border = 0;
    Paint BorderColour;
    float Inset = 0;  // distance of a second, finer line within the border; 0 for none
    Paint InsetColour;
    float Shadow = 0;  // width
    float ShadowDrop = 0;
    Paint ShadowColour{{0, 0, 0, 0.5f}};
    std::string Picture;  // instead of the fill
    Vector4 Slice{0, 0, 0, 0};
    ENGINE_RECORD(BoxStyle, Name, Fill, FillBelow, Radius, Border, BorderColour, Inset, InsetColour, Shadow, ShadowDrop,
                  ShadowColour, Picture, Slice)
};

struct LetterStyle {
    std::string Name;
    float Size = 28;
    Paint Colour;
    FontWeight Weight = FontWeight::Regular;
    float LineHeight = 1.3f;
    float Outline = 0;
    Paint OutlineColour{{0, 0, 0, 1}};
    Vector2 Shadow{0, 0};
    Paint ShadowColour{{0, 0, 0, 0.7f}};
    ENGINE_RECORD(LetterStyle, Name, Size, Colour, Weight, LineHeight, Outline, OutlineColour, Shadow, ShadowColour)
};

// Colours of a control in its states. They are multiplied into what it shows.
struct StateColours {
    Colour Normal{1, 1, 1, 1}, Highlighted{1, 1, 1, 1}, Pressed{0.78f, 0.78f, 0.78f, 1}, Selected{1, 1, 1, 1},
        Disabled{0.78f, 0.78f, 0.78f, 0.5f};
    float Multiplier = 1;
    float FadeTime = 0.1f;
    bool operator==(const StateColours&) const = default;
    ENGINE_RECORD(StateColours, Normal, Highlighted, Pressed, Selected, Disabled, Multiplier, FadeTime)
};

// The look of the game: one file with colours, boxes and letters, which widgets use by name. A name that isn't there is
// reported once and looks plain.
namespace Theme {

// content/UI/Theme.xml, read when something first asks for it.
const BoxStyle& Box(const std::string& name);
const LetterStyle& Letters(const std::string& name);  // "Body" when empty
bool HasBox(const std::string& name);
bool HasLetters(const std::string& name);
std::optional<Colour> FindColour(std::string_view name);
const StateColours& Controls();
// What the file got wrong, with file and line.
const std::vector<std::string>& Problems();

}  // namespace Theme

// A file of the content folder; a missing or damaged one is reported, with its line.
std::optional<Xml> ReadContentXml(const std::string& address);

}  // namespace Engine
