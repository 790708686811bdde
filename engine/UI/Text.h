#pragma once

#include "engine/UI/Graphic.h"

namespace Engine {

// Where texts with a key come from; the game sets it.
namespace TextTable {

using Source = std::function<std::string(const std::string& key)>;
void SetSource(Source source);
// After a change of language: all texts with a key are read again.
void Refresh();

}  // namespace TextTable

// Words on a canvas. Tags: <color=#RRGGBB> or a name, <size=n>, <link=id>, <sprite=n>, with their ends. EscapeTags
// keeps those in a player's own words from acting.
class Text : public Graphic {
public:
    const std::string& GetText() const { return m_text; }
    void SetText(std::string_view text);
    float FontSize() const { return m_fontSize > 0 ? m_fontSize : Letters().Size; }
    void SetFontSize(float size) { SetAndArrange(m_fontSize, size); }  // 0: that of the style
    const std::string& Style() const { return m_style; }
    void SetStyle(std::string_view style);
    void SetAlign(Align horizontal, Align vertical) {
        Set(m_horizontal, horizontal);
        Set(m_vertical, vertical);
    }

    // A key of the text table below, read when the text first shows and when the language changes. A text that code
    // sets takes its place for good.
    const std::string& Key() const { return m_key; }
    void SetKey(std::string_view key);

    // The id of the link that is drawn under a point of the screen, or nothing.
    std::string LinkAt(Vector2 screenPoint) const;

    // The width of other words in this text's letters.
    float Measure(std::string_view words) const;

    void OnEnable() override;
    void Draw(const DrawItem& base, DrawList& list) override;
    Vector2 PreferredSize(float width) const override;
    static const FieldTable& Fields();

protected:
    Colour OwnColour() const override { return Letters().Colour.Value; }
    // What is laid out: the text with its tags, or what a deriving class makes of it.
    virtual std::string Markup() const { return m_text; }

private:
    friend void TextTable::Refresh();
    const LetterStyle& Letters() const;
    TextStyle StyleNow() const;
    void ReadKey();
    void Forget();

    std::string m_text, m_style, m_key;
    float m_fontSize = 0;
    Align m_horizontal = Align::Start, m_vertical = Align::Centre;
    bool m_wrap = true, m_fit = false;
    int m_keyRead = 0;  // the language in which it was read

    // The text as it was laid out last, and what that depended on.
    std::shared_ptr<const TextLayout> m_layout;
    Vector2 m_layoutSize{0, 0};
    TextStyle m_layoutStyle;
    mutable std::optional<float> m_measuredWidth;
    mutable Vector2 m_measured{0, 0};
};

// The same; some nodes carry this kind and some the other.
class RichText final : public Text {};

// The small pictures of <sprite=n>; the game sets them.
void SetTextIcons(std::function<Ref<const Picture>(int)> icons);

}  // namespace Engine
