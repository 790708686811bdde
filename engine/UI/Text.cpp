/*
 * Lays out and draws words, which come from code or by key from a text table. Draw keeps the
 * finished layout until the size, the style or the words change, and PreferredSize keeps its last
 * measurement in the same way; Forget drops both. Texts with a key compare the language they were
 * read in with s_language, which Refresh raises, so each reads its words again once. The source,
 * the icons and the listener for long texts are shared by all texts.
 */
#include "engine/UI/Text.h"

#include "engine/Core/Unicode.h"
#include "engine/Scene/SceneObject.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Layout.h"
#include "engine/UI/LongTexts.h"

namespace Engine {

ENGINE_REGISTER(Text, Graphic);
ENGINE_REGISTER(RichText, Text);

const FieldTable& Text::Fields() {
    static const FieldTable fields = StoredFields<Text, Graphic>(
        {StoredField<&Text::m_text>("Text"), StoredField<&Text::m_key>("Key"), StoredField<&Text::m_style>("Style"),
         StoredField<&Text::m_fontSize>("Size"), StoredField<&Text::m_horizontal>("Horizontal"),
         StoredField<&Text::m_vertical>("Vertical"), StoredField<&Text::m_wrap>("Wrap"),
         StoredField<&Text::m_fit>("Fit")});
    return fields;
}

namespace {

TextTable::Source s_source;
int s_language = 1;
std::function<Ref<const Picture>(int)> s_icons;
std::function<void(const Text&)> s_tellLong;

// Letters that nobody can read on a phone help nobody: what doesn't fit at this size ends with "…".
constexpr float SmallestLetters = 22, ClosestLines = 1.05f;

// One unit of tolerance keeps rounding from counting as overflow. A width of 0 measures without
// wrapping.
bool Fits(std::span<const TextRun> runs, const TextStyle& style, Vector2 room, bool wrap) {
    const Vector2 needed = MeasureText(runs, style, wrap ? room.x : 0);
    return needed.x <= room.x + 1 && needed.y <= room.y + 1;
}

// The longest piece that isn't to be broken. Chinese may break anywhere.
std::string LongestWord(std::span<const TextRun> runs) {
    std::string_view longest;
    for (const TextRun& run : runs)
        for (size_t start = 0, end = 0; end <= run.Text.size(); ++end) {
            // Only visible ASCII holds a piece together; a space or a byte of any other character
            // ends it. In "Hi, world" the pieces are "Hi," and "world". The loop runs one step
            // past the end to close the last piece.
            const bool goes = end < run.Text.size() && run.Text[end] > ' ' && run.Text[end] < 127;
            if (!goes) {
                if (end - start > longest.size()) longest = std::string_view(run.Text).substr(start, end - start);
                start = end + 1;
            }
        }
    return std::string(longest);
}

// Makes the letters smaller, then brings the lines closer together, then leaves out the end. Whether all words stay.
bool Fit(std::vector<TextRun>& runs, TextStyle& style, Vector2 room, bool wrap) {
    // Letters that are already smaller than the limit are never enlarged to it, nor made smaller
    // still.
    const float least = std::min(style.Size, SmallestLetters);
    room.y = std::max(room.y, least * style.LineHeight);  // one line always stays, if a little higher than its place
    const std::string word = wrap ? LongestWord(runs) : std::string();
    // A word that is too wide only counts while the letters can still shrink. At the least size it
    // may be broken, or the loop would cut text for its sake.
    const auto isBroken = [&] { return style.Size > least && MeasureText(word, style).x > room.x; };
    bool hasAll = true;
    while (!Fits(runs, style, room, wrap) || isBroken()) {
        if (style.Size > least) {
            // A size of 30 goes to 27.6, about 25.4, about 23.4 and then stops at 22.
            style.Size = std::max(least, style.Size * 0.92f);
            continue;
        }
        if (style.LineHeight > ClosestLines) {
            style.LineHeight = ClosestLines;
            continue;
        }
        hasAll = false;
        TextRun& last = runs.back();
        // The mark of the previous round goes first, so that each round takes away a real
        // character rather than the "…" itself.
        if (last.Text.ends_with("…")) last.Text.resize(last.Text.size() - std::string_view("…").size());
        if (!last.Text.empty()) last.Text.resize(Utf16ToByte(last.Text, Utf16Length(last.Text) - 1));
        while (last.Text.ends_with(' ')) last.Text.pop_back();
        // An emptied run is dropped and the mark moves to the end of the run before it.
        if (last.Text.empty()) {
            runs.pop_back();
            if (runs.empty()) break;
        }
        runs.back().Text += "…";
    }
    return hasAll;
}

}  // namespace

void TextTable::SetSource(Source source) {
    s_source = std::move(source);
    Refresh();
}
void TextTable::Refresh() {
    // Raising the number makes what was read earlier out of date; a text that isn't reached here
    // notices it in OnEnable.
    ++s_language;
    for (const auto& text : SceneObject::FindComponents<Text>()) text->ReadKey();
}
void TellLongTexts(std::function<void(const Text&)> tell) {
    s_tellLong = std::move(tell);
}
void SetTextIcons(std::function<Ref<const Picture>(int)> icons) {
    s_icons = std::move(icons);
}

void Text::Forget() {
    m_layout.reset();
    m_measuredWidth.reset();
}

void Text::SetText(std::string_view text) {
    // The key goes even if the words are the same, or the next change of language would overwrite
    // what code has set.
    m_key.clear();
    if (m_text == text) return;
    m_text = text;
    Forget();
    Rearrange();
}

void Text::SetStyle(std::string_view style) {
    if (m_style == style) return;
    m_style = style;
    Rearrange();
}

void Text::SetKey(std::string_view key) {
    if (m_key == key) return;
    m_key = key;
    // s_language starts at 1 and only rises, so 0 means not read yet.
    m_keyRead = 0;
    if (IsRunning()) ReadKey();
}

void Text::OnEnable() {
    Graphic::OnEnable();
    ReadKey();
}

void Text::ReadKey() {
    // Without a source nothing is marked as read, so setting one later still fills the text.
    if (m_key.empty() || m_keyRead == s_language || !s_source) return;
    m_keyRead = s_language;
    // SetText clears m_key, as it does for any caller, so the key is kept here and put back
    // afterwards.
    const std::string key = m_key;
    SetText(s_source(key));
    m_key = key;
}

const LetterStyle& Text::Letters() const {
    return Theme::Letters(m_style);
}

TextStyle Text::StyleNow() const {
    const LetterStyle& letters = Letters();
    TextStyle style;
    style.Size = m_fontSize > 0 ? m_fontSize : letters.Size;
    // Opacity is applied when drawing, so that fading needs no new layout.
    style.Colour = GetColour();
    style.Colour.a = 1;
    style.Weight = letters.Weight;
    style.LineHeight = letters.LineHeight;
    style.Outline = letters.Outline;
    style.OutlineColour = letters.OutlineColour.Value;
    style.Shadow = letters.Shadow;
    style.ShadowColour = letters.ShadowColour.Value;
    return style;
}

void Text::Draw(const DrawItem& base, DrawList& list) {
    if (m_text.empty()) return;
    const Vector2 size(base.Area.width, base.Area.height);
    const TextStyle style = StyleNow();
    if (!m_layout || size != m_layoutSize || !(style == m_layoutStyle)) {
        m_layoutSize = size;
        m_layoutStyle = style;
        auto runs = ParseTags(Markup(), s_icons);
        // Fit shrinks a copy. m_layoutStyle keeps the style that was asked for; comparing with the
        // shrunken one would cause a new layout at each drawing.
        TextStyle fitting = style;
        const bool hasAll = !m_fit || Fit(runs, fitting, size, m_wrap);
        m_layout = LayOutText(runs, fitting, {size, m_horizontal, m_vertical, m_wrap});
        // Checked only when the layout is made anew, so a text that is too long isn't reported
        // with every frame.
        const bool isLong = !hasAll || m_layout->Size.x > size.x + 1;
        if (s_tellLong && isLong && !Object().GetComponent<ContentSize>()) s_tellLong(*this);  // others grow
    }
    DrawItem item = base;
    item.Text = m_layout;
    item.Tint.a *= Alpha();
    list.push_back(std::move(item));
}

std::string Text::LinkAt(Vector2 screenPoint) const {
    const auto point = ScreenToLocal(Node(), screenPoint);
    if (!m_layout || !point) return {};
    // The links' areas count from the corner of the text's own area, so that corner is taken off
    // the point. Before the first drawing there is no layout and thus no link.
    const Rect area = Node().Area();
    for (const auto& link : m_layout->Links)
        if (link.Area.Contains(*point - Vector2(area.x, area.y))) return link.Id;
    return {};
}

float Text::Measure(std::string_view words) const {
    return words.empty() ? 0 : MeasureText(ParseTags(words, s_icons), StyleNow()).x;
}

Vector2 Text::PreferredSize(float width) const {
    // Without wrapping the width doesn't matter, and one stored measurement serves for all widths.
    if (!m_wrap) width = 0;
    if (m_measuredWidth != width) {
        m_measuredWidth = width;
        m_measured = m_text.empty() ? Vector2(0, 0) : MeasureText(ParseTags(Markup(), s_icons), StyleNow(), width);
        // Rounded up, so that the text isn't broken by the last digits of its own width.
        m_measured = glm::ceil(m_measured);
    }
    return m_measured;
}

}  // namespace Engine
