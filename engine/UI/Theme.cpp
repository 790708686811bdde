/*
 * Reads UI/Theme.xml once, on the first request that finds the file, and answers lookups of
 * colours, boxes, letters and control colours from it. The lookups go through Get, which holds the
 * one set of contents. Reading a colour runs back into Get through FromText and FindColour, so an
 * entry can use what has been read before it. Mistakes in the file are logged and kept in
 * Problems, and reading goes on with the next entry.
 */
#include "engine/UI/Theme.h"

#include "engine/Assets/Content.h"
#include "engine/Core/Log.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Serial.h"

namespace Engine {
namespace {

// Never destroyed: widgets may go later than static objects do.
struct Contents {
    // The transparent comparison lets FindColour search by string_view without making a string
    // first.
    std::map<std::string, Colour, std::less<>> Colours;
    // Find hands out references into the two style maps. Adding other styles doesn't move an
    // element of an unordered_map, so those references stay valid.
    std::unordered_map<std::string, BoxStyle> Boxes;
    std::unordered_map<std::string, LetterStyle> Letters;
    StateColours Controls;
    std::vector<std::string> Problems;
};

Contents& Get() {
    static auto* contents = new Contents;
    static bool read = false;
    const std::string file = "UI/Theme.xml";
    // Without the file nothing is marked as read: callers get the defaults, and the next call
    // looks again.
    if (read || !Content::Find(file)) return *contents;
    // Set before the reading starts, because FromText below comes back here through FindColour and
    // must get the half-filled contents, not begin a second reading. A file that can't be parsed
    // isn't tried again either.
    read = true;
    const auto report = [&](int line, const std::string& problem) {
        contents->Problems.push_back(file + ":" + std::to_string(line) + ": " + problem);
        Log::Error(contents->Problems.back());
    };
    const auto xml = ReadContentXml(file);
    if (!xml) return *contents;
    const auto style = [&]<class T>(const Xml& element, std::unordered_map<std::string, T>& styles) {
        Reading reading;
        reading.Report = [&](const std::string& where, int line, const std::string& problem) {
            report(line, where + ": " + problem);
        };
        T read{};
        // A style may start from another one.
        Xml own = element;
        // The base must be of the same kind and stand higher up in the file, as only the styles
        // read so far are searched. Its values are copied first, and what the element gives itself
        // is read over them.
        if (const std::string* base = element.Attribute("Like")) {
            if (const auto found = styles.find(*base); found != styles.end())
                read = found->second;
            else
                report(element.Line, "there is no style " + *base);
            // Like is no field of a style, so it is taken out of the copy before the fields are
            // read.
            std::erase_if(own.Attributes, [](const auto& attribute) { return attribute.first == "Like"; });
        }
        ReadXml(own, TypeOf<T>(), &read, reading, element.Name);
        styles[read.Name] = read;
    };
    for (const Xml& element : xml->Children) {
        if (element.Name == "Colours") {
            for (const auto& [name, text] : element.Attributes) {
                Paint paint;
                if (FromText(text, paint))
                    contents->Colours[name] = paint.Value;
                else
                    report(element.Line, name + ": \"" + text + "\" is no colour");
            }
        } else if (element.Name == "Box") {
            style(element, contents->Boxes);
        } else if (element.Name == "Letters") {
            style(element, contents->Letters);
        } else if (element.Name == "Controls") {
            Reading reading;
            reading.Report = [&](const std::string& where, int line, const std::string& problem) {
                report(line, where + ": " + problem);
            };
            ReadXml(element, TypeOf<StateColours>(), &contents->Controls, reading, element.Name);
        } else {
            report(element.Line, "a theme has no " + element.Name);
        }
    }
    return *contents;
}

// An unknown name is logged on the first request only, since the plain style entered for it
// answers the next one. An empty name gets the plain style without a report.
template <class T>
const T& Find(std::unordered_map<std::string, T>& styles, const std::string& name, const std::string& what) {
    const auto found = styles.find(name);
    if (found != styles.end()) return found->second;
    if (!name.empty()) Log::Error("the theme has no " + what + " \"" + name + "\"");
    return styles[name];  // plain from now on
}

}  // namespace

// Cuts the opacity off the end, then tries the rest as a theme colour and after that as a
// written-out one. On failure the paint stays as it was. In "Gold 50%" the blank is at 4, so the
// number has 8 - 4 - 2 = 2 characters, "50", and the opacity is 0.5.
bool FromText(std::string_view text, Paint& paint) {
    text = Trim(text);
    float opacity = 1;
    if (text.ends_with('%')) {
        const size_t blank = text.rfind(' ');
        // A percentage needs a colour before it, so "50%" alone is refused.
        if (blank == text.npos) return false;
        const auto percent = Parse<float>(text.substr(blank + 1, text.size() - blank - 2));
        if (!percent) return false;
        opacity = *percent / 100;
        text = Trim(text.substr(0, blank));
    }
    Colour colour;
    if (const auto named = Theme::FindColour(text))
        colour = *named;
    else if (!ReadText(text, TypeOf<Colour>(), &colour))
        return false;
    // Multiplied, not replaced: a colour with alpha 0.8 at 50% ends at 0.4.
    colour.a *= opacity;
    paint = {colour, true};
    return true;
}

const BoxStyle& Theme::Box(const std::string& name) {
    return Find(Get().Boxes, name, "box");
}
const LetterStyle& Theme::Letters(const std::string& name) {
    static const std::string usual = "Body";
    return Find(Get().Letters, name.empty() ? usual : name, "letters");
}
// Asks without a report and without entering a plain style, unlike Box.
bool Theme::HasBox(const std::string& name) {
    return Get().Boxes.contains(name);
}
bool Theme::HasLetters(const std::string& name) {
    return Get().Letters.contains(name);
}
std::optional<Colour> Theme::FindColour(std::string_view name) {
    const auto& colours = Get().Colours;
    const auto found = colours.find(name);
    return found != colours.end() ? std::optional(found->second) : std::nullopt;
}
const StateColours& Theme::Controls() {
    return Get().Controls;
}
const std::vector<std::string>& Theme::Problems() {
    return Get().Problems;
}

}  // namespace Engine
