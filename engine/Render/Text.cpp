/*
 * Turns runs of styled text into placed glyphs, pictures and link areas; nothing is drawn here.
 * The runs are flattened into one list of characters with their advances, the list is cut into
 * lines, and the lines are placed in the box from the top down. Measuring stops after the second
 * step. Lines refer to characters by index and characters point into the caller's runs, so both
 * must live until the placing is done. A small parser makes such runs from tagged text, relying on
 * the flattening to drop the invisible character that escaping puts in.
 */
#include "engine/Render/Text.h"

#include <algorithm>
#include <charconv>

#include "engine/Core/Numbers.h"
#include "engine/Core/Unicode.h"
#include "engine/Render/Font.h"

namespace Engine {
namespace {

// A picture takes part in line breaking as this one character. Text may hold the same code, so the
// placing also asks whether the run has a picture.
constexpr char32_t PictureCode = 0xFFFC;

bool IsBlank(char32_t c) {
    // A no-break space isn't blank here, so between two Latin words it allows no break.
    return c == ' ' || c == 0x3000;
}
// Characters that take no room and show nothing: joiners, marks of direction, variants.
bool IsInvisible(char32_t c) {
    // The newline must get through, since Break ends paragraphs at it.
    return (c < 32 && c != '\n') || (c >= 0x200B && c <= 0x200F) || (c >= 0x2060 && c <= 0x2064)
           || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}
// Chinese and its neighbours may break between any two characters.
bool IsIdeographic(char32_t c) {
    return (c >= 0x2E80 && c < 0xFE00) || (c >= 0xFF00 && c < 0xFFF0) || c >= 0x1F000 || c == PictureCode;
}
bool MayStartLine(char32_t c) {
    // Closing marks stay with the character before them. Break also uses this to leave such marks
    // out when it counts the characters of a last line.
    return std::u32string_view(U"，。、；：？！）》」』】〕〉”’…—～·％,.;:?!)]}%").find(c) == std::u32string_view::npos;
}
bool MayEndLine(char32_t c) {
    return std::u32string_view(U"（《「『【〔〈“‘([{").find(c) == std::u32string_view::npos;
}
// The order of the tests matters: after a blank a break is allowed even before a mark that
// otherwise can't start a line.
bool MayBreakBetween(char32_t before, char32_t after) {
    if (IsBlank(after)) return false;  // blanks stay on the line that they end
    if (IsBlank(before)) return true;
    if (!MayStartLine(after) || !MayEndLine(before)) return false;
    // "well-known" may break after its hyphen and a Latin letter beside a Chinese one may part
    // from it, but two Latin letters hold together.
    return IsIdeographic(before) || IsIdeographic(after) || before == '-' || before == U'·';
}

struct Character {
    char32_t Code;
    float Advance;
    float Size;
    const TextRun* Run;
};

// A range in the list of characters. The next line may start later than First + Count, because
// trailing blanks and the newline belong to neither.
struct Line {
    size_t First, Count;  // without the blanks at its end
    float Width, Height;
};

std::vector<Character> Characters(std::span<const TextRun> runs, const TextStyle& style) {
    std::vector<Character> all;
    for (const TextRun& run : runs) {
        const float size = run.Size.value_or(style.Size);
        if (run.Picture) {
            // A picture is as high as the text and keeps its proportions: 64 by 32 at size 28
            // becomes 56 wide.
            const float shape = float(run.Picture->Width()) / float(std::max(run.Picture->Height(), 1));
            all.push_back({PictureCode, size * shape, size, &run});
        }
        for (std::string_view rest = run.Text; !rest.empty();) {
            char32_t code = TakeCharacter(rest);
            // Must come before the test for invisible characters, which would drop a tab as a
            // control character.
            if (code == '\t') code = ' ';
            if (IsInvisible(code)) continue;
            all.push_back({code, code == '\n' ? 0 : size * Font::Advance(code, style.Weight), size, &run});
        }
    }
    return all;
}

// Goes through the text once and fills each line as far as it can. Without a positive width only
// newlines break. Even an empty text gives one line, so it still has a height.
std::vector<Line> Break(const std::vector<Character>& text, const TextStyle& style, float width) {
    std::vector<Line> lines;
    const auto add = [&](size_t first, size_t end) {
        Line line{first, end - first, 0, 0};
        // An empty line has no character to take its height from, so the style's size serves: 28 *
        // 1.3 = 36.4. Otherwise the largest character decides, trailing blanks included.
        float size = first < end ? 0 : style.Size;
        while (line.Count && IsBlank(text[first + line.Count - 1].Code)) --line.Count;
        for (size_t i = first; i < end; ++i) {
            if (i < first + line.Count) line.Width += text[i].Advance;
            size = std::max(size, text[i].Size);
        }
        line.Height = size * style.LineHeight;
        lines.push_back(line);
    };

    size_t paragraph = 0;  // its first line
    // A single character of Chinese on the last line looks lost: the one before it comes along.
    const auto addLast = [&](size_t first, size_t end) {
        const auto count = std::count_if(text.begin() + first, text.begin() + end,
                                         [](const Character& c) { return MayStartLine(c.Code) && !IsBlank(c.Code); });
        // Only a line of the same paragraph may give up a character, and only if it has more than
        // three, which also keeps first - 2 inside the text. Eleven characters at five to a line
        // become 5, 4 and 2 instead of 5, 5 and 1.
        if (lines.size() > paragraph && count == 1 && IsIdeographic(text[first].Code) && lines.back().Count > 3
            && IsIdeographic(text[first - 1].Code) && MayBreakBetween(text[first - 2].Code, text[first - 1].Code)) {
            const size_t before = lines.back().First;
            lines.pop_back();
            add(before, --first);
        }
        add(first, end);
        paragraph = lines.size();
    };

    // Sums of advances carry rounding errors; a text must fit into the width that was measured for it.
    const float limit = width > 0 ? width * 1.0001f + 0.01f : std::numeric_limits<float>::max();
    size_t first = 0, chance = 0;  // the last place where this line may break
    float reached = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i].Code == '\n') {
            addLast(first, i);
            first = chance = i + 1;
            reached = 0;
            continue;
        }
        if (i > first && MayBreakBetween(text[i - 1].Code, text[i].Code)) chance = i;
        // A blank never starts a new line; it may run over the edge, and add leaves it out of the
        // width. Asking for i > first puts at least one character on each line, however narrow the
        // box.
        if (reached + text[i].Advance > limit && i > first && !IsBlank(text[i].Code)) {
            const size_t end = chance > first ? chance : i;  // a word longer than the line breaks anywhere
            add(first, end);
            first = chance = end;
            reached = 0;
            // What stood after the break moves down and counts again. With advances of 10 and a
            // width of 60, "ab cdefg" overflows at f: "ab" becomes a line and the next begins with
            // c, d and e, so at 30.
            for (size_t k = first; k < i; ++k) reached += text[k].Advance;
        }
        reached += text[i].Advance;
    }
    addLast(first, text.size());
    return lines;
}

Vector2 SizeOf(const std::vector<Line>& lines) {
    Vector2 size(0, 0);
    for (const Line& line : lines) size = {std::max(size.x, line.Width), size.y + line.Height};
    return size;
}

// How much of the free room lies before the text. A line of 60 in a box of 100 starts at 0, 20 or
// 40; a centred line of 140 starts at -20.
float Share(Align align) {
    return align == Align::Start ? 0 : align == Align::Centre ? 0.5f : 1;
}

}  // namespace

// The layout copies what it needs from the runs, so they may go once this returns.
std::shared_ptr<const TextLayout> LayOutText(std::span<const TextRun> runs, const TextStyle& style,
                                             const TextBox& box) {
    const auto characters = Characters(runs, style);
    const auto lines = Break(characters, style, box.Wrap ? box.Size.x : 0);

    auto layout = std::make_shared<TextLayout>();
    layout->Style = style;
    layout->Size = SizeOf(lines);
    layout->Lines = int(lines.size());
    // Heights count upward. In a box 100 high, a text of 40 has its top at 100, 70 or 40.
    float top = box.Size.y - (box.Size.y - layout->Size.y) * Share(box.Vertical);
    for (const Line& line : lines) {
        // A Chinese character reaches 0.88 of its size above the base line and 0.12 below.
        const float size = line.Height / style.LineHeight;
        // The room beyond the largest size is split above and below. At size 28 and line height
        // 1.3 that is 4.2 above, so the base line lies 4.2 + 24.64 = 28.84 below the top.
        Vector2 pen((box.Size.x - line.Width) * Share(box.Horizontal), top - (line.Height - size) / 2 - 0.88f * size);
        for (size_t i = line.First; i < line.First + line.Count; ++i) {
            const Character& c = characters[i];
            const Rect area{pen.x, pen.y - 0.12f * c.Size, c.Advance, c.Size};
            // Comes before the test for blanks, so the gaps between the words of a link belong to
            // it too.
            if (!c.Run->Link.empty()) layout->Links.push_back({area, c.Run->Link});
            if (c.Code == PictureCode && c.Run->Picture)
                layout->Icons.push_back({area, c.Run->Picture});
            else if (!IsBlank(c.Code))
                layout->Glyphs.push_back({c.Code, pen, c.Size, c.Run->Colour.value_or(style.Colour)});
            pen.x += c.Advance;
        }
        top -= line.Height;
    }
    return layout;
}

std::shared_ptr<const TextLayout> LayOutText(std::string_view text, const TextStyle& style, const TextBox& box) {
    const TextRun run{std::string(text), {}, {}, {}};
    return LayOutText({&run, 1}, style, box);
}

Vector2 MeasureText(std::span<const TextRun> runs, const TextStyle& style, float width) {
    return SizeOf(Break(Characters(runs, style), style, width));
}

Vector2 MeasureText(std::string_view text, const TextStyle& style, float width) {
    const TextRun run{std::string(text), {}, {}, {}};
    return MeasureText({&run, 1}, style, width);
}

namespace {

// Gathers the colour as red, green, blue and alpha in 32 bits; names and six digits get full
// alpha, so "#E5564B" becomes 0xE5564BFF.
std::optional<Colour> ParseColour(std::string_view name) {
    // Words in them lie on dark ground, beside light ones.
    static const std::unordered_map<std::string_view, uint32_t> names = {
        {"red", 0xE5564B},    {"green", 0x6FCB74},  {"blue", 0x5FA8E8},   {"white", 0xFFFFFF}, {"black", 0x000000},
        {"yellow", 0xF0CD7A}, {"orange", 0xF2A03A}, {"purple", 0xA77BEA}, {"grey", 0xA3ABBF},  {"gray", 0xA3ABBF}};
    uint32_t bits = 0;
    if (const auto known = names.find(name); known != names.end()) {
        bits = known->second << 8 | 255;
    } else {
        if (!name.starts_with('#') || (name.size() != 7 && name.size() != 9)) return {};
        const auto [end, error] = std::from_chars(name.data() + 1, name.data() + name.size(), bits, 16);
        // from_chars stops at the first character that is no digit, so "#12G456" is refused here.
        if (error != std::errc() || end != name.data() + name.size()) return {};
        if (name.size() == 7) bits = bits << 8 | 255;
    }
    const auto part = [&](int shift) { return float(bits >> shift & 255) / 255; };
    return Colour{part(24), part(16), part(8), part(0)};
}

}  // namespace

std::vector<TextRun> ParseTags(std::string_view text, const std::function<Ref<const Picture>(int)>& icon) {
    std::vector<TextRun> runs(1);
    // Colours and sizes are stacks: an end tag brings back the outer value. A link is a single
    // value that a further link replaces.
    std::vector<Colour> colours;
    std::vector<float> sizes;
    std::string link;
    // Text after a tag looks different from the text before.
    const auto next = [&] {
        // A run that is still empty is used again, so "<color=red><size=40>a" gives one run.
        if (!runs.back().Text.empty() || runs.back().Picture) runs.emplace_back();
        runs.back().Colour = colours.empty() ? std::nullopt : std::optional(colours.back());
        runs.back().Size = sizes.empty() ? std::nullopt : std::optional(sizes.back());
        runs.back().Link = link;
    };
    // Returns false for a tag that it doesn't understand, before anything has changed; the caller
    // then keeps it as text.
    const auto act = [&](std::string_view tag) {
        const size_t equals = tag.find('=');
        const std::string_view name = tag.substr(0, equals);
        std::string_view value = equals == tag.npos ? std::string_view() : tag.substr(equals + 1);
        if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
        if (name == "color") {
            const auto colour = ParseColour(value);
            if (!colour) return false;
            colours.push_back(*colour);
        } else if (name == "size") {
            const auto size = Parse<float>(value);
            // Written as a negation so that NaN is refused as well.
            if (!size || !(*size > 0 && *size < 1000)) return false;
            sizes.push_back(*size);
        } else if (name == "sprite") {
            const auto number = Parse<int32_t>(value);
            if (!number) return false;
            // Characters puts a run's picture before its text, so the picture needs a fresh run;
            // the text that follows joins it there.
            next();
            if (icon) runs.back().Picture = icon(*number);
            return true;
        } else if (name == "link" && !value.empty()) {
            link = value;
        } else if (tag == "/link" && !link.empty()) {
            link.clear();
        } else if (tag == "/color" && !colours.empty()) {
            colours.pop_back();
        } else if (tag == "/size" && !sizes.empty()) {
            sizes.pop_back();
        } else {
            return false;
        }
        next();
        return true;
    };
    while (!text.empty()) {
        const size_t open = text.find('<'), close = text.find('>', open);
        runs.back().Text += text.substr(0, open);
        if (open == text.npos) break;
        if (close == text.npos || !act(text.substr(open + 1, close - open - 1))) {
            // Only the bracket becomes text and the search goes on right behind it. In "a < b
            // <size=40>c" the size tag is therefore still found.
            runs.back().Text += '<';
            text.remove_prefix(open + 1);
        } else {
            text.remove_prefix(close + 1);
        }
    }
    return runs;
}

std::string EscapeTags(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        escaped += c;
        // With this behind the bracket no tag name matches, so ParseTags keeps "<size=40>" as
        // text.
        if (c == '<') escaped += "\u2060";  // joins two characters without being seen
    }
    return escaped;
}

}  // namespace Engine
