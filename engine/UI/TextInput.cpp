#include "engine/UI/TextInput.h"

#include "engine/Core/Time.h"
#include "engine/Core/Unicode.h"
#include "engine/UI/Canvas.h"

namespace Engine {

ENGINE_REGISTER(TextInput, Control);

const FieldTable& TextInput::Fields() {
    static const FieldTable fields = StoredFields<TextInput, Control>(
        {StoredField<&TextInput::m_text>("Text"), StoredField<&TextInput::m_limit>("Limit"),
         StoredField<&TextInput::m_secret>("Secret"), StoredField<&TextInput::m_selectsAll>("SelectsAll"),
         StoredField<&TextInput::m_label>("Label"), StoredField<&TextInput::m_placeholder>("Placeholder")});
    return fields;
}

namespace {

size_t Before(std::string_view text, size_t at) {
    while (at > 0 && (static_cast<unsigned char>(text[--at]) & 0xC0) == 0x80) {
    }
    return at;
}
size_t After(std::string_view text, size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && (static_cast<unsigned char>(text[at]) & 0xC0) == 0x80) ++at;
    return at;
}
int Count(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) TakeCharacter(text);
    return count;
}

}  // namespace

void TextInput::Awake() {
    m_caret = m_text.size();
    if (Part(m_label, "Text")) m_labelX = m_label->Node().AnchoredPosition().x;
    Part(m_placeholder, "Placeholder");
    Show();
}

void TextInput::SetPlaceholder(std::string_view text) {
    if (const Ref<Text> placeholder = Part(m_placeholder, "Placeholder")) placeholder->SetText(text);
}
void TextInput::SetLimit(int characters) {
    m_limit = characters;
    SetText(m_text);
}
void TextInput::SetSecret(bool secret) {
    m_secret = secret;
    Show();
}

void TextInput::Change(std::string_view text, bool tell) {
    size_t end = text.size();
    if (m_limit > 0 && Count(text) > m_limit)
        for (int i = end = 0; i < m_limit; ++i) end = After(text, end);
    text = text.substr(0, end);
    if (text == m_text) return;
    m_text = text;
    m_isAllSelected = false;
    m_caret = std::min(m_caret, m_text.size());
    if (m_caret < m_text.size()) m_caret = Before(m_text, m_caret + 1);  // never within a character
    Show();
    // A listener that corrects the text isn't told about its own correction.
    if (!tell || m_telling) return;
    m_telling = true;
    const Ref<TextInput> self(this);
    Changed.FireWhile([&] { return static_cast<bool>(self); }, m_text);
    m_telling = false;
}

// --- Keyboard

bool TextInput::IsFocused() const {
    return Pointers::Focus() == this;
}
void TextInput::Focus() {
    if (!IsInteractable() || !IsRunning()) return;
    Pointers::SetFocus(this);
    ShowState();
    Show();
}
void TextInput::Blur() {
    if (IsFocused()) Pointers::SetFocus({});
    m_composition.clear();
    m_isAllSelected = false;
    ShowState();
    Show();
}
void TextInput::OnDisable() {
    if (IsFocused()) Pointers::SetFocus({});
    Control::OnDisable();
}

void TextInput::OnClick(const PointerEvent& event) {
    if (!IsInteractable()) return;
    m_isAllSelected = m_selectsAll && !IsFocused() && !m_text.empty();
    Focus();
    if (m_isAllSelected) {
        m_caret = m_text.size();
        return Show();
    }
    if (!m_label) return;
    const auto point = ScreenToLocal(m_label->Node(), event.Position);
    if (!point) return;
    const float x = point->x - m_label->Node().Area().x;
    m_caret = 0;
    while (m_caret < m_text.size()) {
        const size_t next = After(m_text, m_caret);
        const float left = m_label->Measure(Shown(m_text.substr(0, m_caret))),
                    right = m_label->Measure(Shown(m_text.substr(0, next)));
        if ((left + right) / 2 > x) break;
        m_caret = next;
    }
    Show();
}

void TextInput::Update() {
    const bool focused = IsFocused();
    if (m_wasFocused && !focused) Blur();
    m_wasFocused = focused;
    if (m_mark) m_mark->SetEnabled(focused && (m_isAllSelected || std::fmod(Time::Real(), 1.0) < 0.6));
}

void TextInput::OnTyping(const Input& input) {
    const Ref<TextInput> self(this);
    const auto isErasing = [](Key key) { return key == Key::Backspace || key == Key::Delete; };
    const bool replaces = m_isAllSelected && (!input.Text.empty() || std::ranges::any_of(input.Keys, isErasing));
    if (!input.Keys.empty()) m_isAllSelected = false;
    if (replaces) Change("", true);
    if (!self) return;
    if (!input.Text.empty()) {
        std::string typed;
        for (const char c : input.Text)
            if (static_cast<unsigned char>(c) >= ' ') typed += c;
        const std::string before = m_text.substr(0, m_caret), after = m_text.substr(m_caret);
        // What is beyond the limit is left out, instead of pushing out the end of the text.
        while (m_limit > 0 && !typed.empty() && Count(before + typed + after) > m_limit)
            typed.resize(Before(typed, typed.size()));
        m_caret += typed.size();
        Change(before + typed + after, true);
        if (!self) return;
    }
    for (const Key key : input.Keys) {
        const size_t before = Before(m_text, m_caret), after = After(m_text, m_caret);
        switch (key) {
            case Key::Left: m_caret = before; break;
            case Key::Right: m_caret = after; break;
            case Key::Home: m_caret = 0; break;
            case Key::End: m_caret = m_text.size(); break;
            case Key::Backspace: {
                const std::string text = m_text.substr(0, before) + m_text.substr(m_caret);
                m_caret = before;
                Change(text, true);
                break;
            }
            case Key::Delete: Change(m_text.substr(0, m_caret) + m_text.substr(after), true); break;
            case Key::Enter: Submitted.FireWhile([&] { return static_cast<bool>(self); }, m_text); break;
            case Key::Escape: Blur(); break;
            default: break;
        }
        if (!self || !IsFocused()) return;
    }
    m_composition = input.Composition;
    Show();
}

// --- Display

std::string TextInput::Shown(std::string_view text) const {
    if (!m_secret) return EscapeTags(text);
    std::string dots;
    for (int i = Count(text); i > 0; --i) dots += "•";
    return dots;
}

void TextInput::Show() {
    if (m_placeholder) m_placeholder->SetEnabled(m_text.empty() && m_composition.empty());
    if (!m_label) return;
    const std::string before = m_text.substr(0, m_caret);
    m_label->SetText(Shown(before) + EscapeTags(m_composition) + Shown(m_text.substr(m_caret)));
    if (!IsFocused()) return m_label->Node().SetAnchoredX(m_labelX);

    if (!m_mark) {
        m_mark = SceneObject::Create("Caret", &m_label->Object())->AddComponent<Image>();
        m_mark->SetTakesHits(false);
        m_mark->SetColour(m_label->GetColour());
        m_mark->Node().SetAnchors({0, 0.5f}, {0, 0.5f});
    }
    const float caret = m_label->Measure(Shown(before) + EscapeTags(m_composition));
    const float height = m_label->FontSize() * 1.2f;
    m_mark->Node().SetSize({m_isAllSelected ? caret : 2, height});
    m_mark->SetAlpha(m_isAllSelected ? 0.3f : 1);
    m_mark->Node().SetAnchoredX(m_isAllSelected ? caret / 2 : caret);
    // A long text moves along, so that the caret stays in sight.
    m_label->Node().SetAnchoredX(m_labelX - std::max(0.0f, caret + 4 - m_label->Node().Size().x));
}

std::optional<Rect> TextInput::TypingArea() {
    const Ref<TextInput> input = Cast<TextInput>(Pointers::Focus());
    if (!input) return {};
    const auto corners = (input->m_mark ? input->m_mark->Node() : input->Node()).WorldCorners();
    return Rect{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

void TextInput::ReleaseReferences() {
    Changed.Clear();
    Submitted.Clear();
    m_mark = {};
    Control::ReleaseReferences();
}

}  // namespace Engine
