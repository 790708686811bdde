// What the elements of a template may say about the rectangle of their node (docs/screens.md lists it), and where the
// ready-made parts come from.
#include "engine/Assets/Content.h"
#include "engine/Core/Serial.h"
#include "engine/Scene/Template.h"
#include "engine/UI/Rectangle.h"
#include "engine/UI/Theme.h"

namespace Engine {
namespace {

// A missing attribute gives the fallback; one that can't be read throws with the attribute's name,
// so a typing mistake doesn't pass for a default.
template <class T>
T Read(const Xml& element, const char* attribute, T otherwise = {}) {
    const std::string* text = element.Attribute(attribute);
    if (text && !ReadText(*text, TypeOf<T>(), &otherwise)) throw std::invalid_argument(attribute);
    return otherwise;
}

// Reads all five placing attributes together, since they depend on each other. ReadAttribute may
// therefore call it once for each of them, in whatever order: the same element gives the same
// result again.
void Place(Rectangle& node, const Xml& element) {
    enum { Low, Middle, High, Stretch };
    int side[2] = {-1, -1};
    bool fill = false;
    const std::string* at = element.Attribute("at");
    if (at)
        for (const std::string_view word : Split(Trim(*at), " ")) {
            if (word == "fill")
                fill = true;
            else if (word == "left" || word == "right")
                side[0] = word == "left" ? Low : High;
            else if (word == "top" || word == "bottom")
                side[1] = word == "top" ? High : Low;
            else if (word == "centre")
                side[0] = Middle;
            else if (word == "middle")
                side[1] = Middle;
            else
                throw std::invalid_argument("at");
        }
    const auto margin = Read<Edges>(element, "margin");
    const float low[] = {margin.Left, margin.Bottom}, high[] = {margin.Right, margin.Top};
    const auto size = Read<Vector2>(element, "size", node.SizeDelta());
    const auto offset = Read<Vector2>(element, "offset");

    Vector2 anchorMin(0, 0), anchorMax(0, 0), pivot(0, 0), delta = size;
    for (int i = 0; i < 2; ++i) {
        // A direction that "at" doesn't name is stretched if "fill" is there, else centred. So
        // "fill top" makes a strip at the top over the full width.
        const int where = side[i] >= 0 ? side[i] : fill ? Stretch : Middle;
        anchorMin[i] = where == Stretch ? 0 : static_cast<float>(where) / 2;
        anchorMax[i] = where == Stretch ? 1 : anchorMin[i];
        pivot[i] = where == Stretch ? 0.5f : anchorMin[i];
        // A stretched side is measured against the parent, so margins of 10 and 30 make it -40; a
        // given size has no effect there.
        if (where == Stretch) delta[i] = -low[i] - high[i];
    }
    pivot = Read<Vector2>(element, "pivot", pivot);
    // Where the node would lie with that pivot if it lay against its edge, then moved inwards.
    Vector2 position(0, 0);
    // Stretched with margins 10 and 30 and pivot 0.5, the position is 5 - 15 = -10. At the low
    // edge with pivot 0.5, size 100 and margin 8 it is 50 + 8 = 58. An edge heeds only its own
    // margin; a centred node takes the low one minus the high one.
    for (int i = 0; i < 2; ++i) {
        if (anchorMin[i] != anchorMax[i])
            position[i] = low[i] * (1 - pivot[i]) - high[i] * pivot[i];
        else
            position[i] = (pivot[i] - anchorMin[i]) * size[i] + (anchorMin[i] < 1 ? low[i] : 0)
                          - (anchorMin[i] > 0 ? high[i] : 0);
    }
    node.SetPivot(pivot);
    node.SetAnchors(anchorMin, anchorMax);
    node.SetSizeDelta(delta);
    node.SetAnchoredPosition(position + offset);
}

bool ReadAttribute(SceneObject& object, const std::string& name, const Xml& element) {
    // The rectangle is fetched only once a name has matched, so an attribute that belongs to
    // someone else doesn't add one to the object.
    const auto node = [&]() -> Rectangle& { return *object.GetOrAddComponent<Rectangle>(); };
    if (name == "grow")
        node().SetGrow(Read<float>(element, "grow"));
    else if (name == "free")
        node().SetFree(Read<bool>(element, "free"));
    else if (name == "at" || name == "size" || name == "margin" || name == "offset" || name == "pivot")
        Place(node(), element);
    else
        return false;
    return true;
}

// The initializer runs before main and does the registering; the variable itself is not needed.
[[maybe_unused]] const bool s_added = [] {
    Template::AddAttributes(ReadAttribute);
    Template::SetParts([] {
        constexpr const char* File = "UI/Parts.xml";
        // Asking first keeps a project without this file from logging an error; it then simply has
        // no ready-made parts.
        return Content::Find(File) ? ReadContentXml(File).value_or(Xml()) : Xml();
    });
    return true;
}();

}  // namespace

// Both a missing and an unparsable file are logged here and give nothing, so a caller only has to
// choose what to use instead.
std::optional<Xml> ReadContentXml(const std::string& address) {
    const auto text = Content::Read(address);
    if (!text) {
        Log::Error("there is no " + address + " in " + Content::Folder().string());
        return std::nullopt;
    }
    try {
        return Xml::Parse(*text);
    } catch (const ParseError& error) {
        Log::Error(address + ": " + error.what());
        return std::nullopt;
    }
}

}  // namespace Engine
