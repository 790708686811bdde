/*
 * Edits one line of text with a caret, and leads the system's keyboard. Positions are byte offsets
 * into UTF-8, kept on the borders of characters, while limits count characters. Typing, erasing
 * and setting run through Change, which cuts, stores, shows and tells. What an input method is
 * composing stays outside m_text until TakeComposition inserts it. Focus and Blur only set flags
 * for the keyboard; LeadKeyboard passes these on to the window. Listeners may destroy the input,
 * so methods that fire hold a reference to themselves and test it afterwards.
 */
#include "engine/UI/TextInput.h"

#include "engine/App/Application.h"
#include "engine/Core/Time.h"
#include "engine/Core/Unicode.h"
#include "engine/Render/Window.h"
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

// Steps back over UTF-8 continuation bytes (10xxxxxx) to the start of a character: in "aé", where
// é has two bytes, 3 becomes 1. At 0 it stays.
size_t Before(std::string_view text, size_t at) {
    while (at > 0 && (static_cast<unsigned char>(text[--at]) & 0xC0) == 0x80) {
    }
    return at;
}
// The counterpart of Before: in "aé" 1 becomes 3, and the end stays the end.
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

// What the keyboard has to hear.
bool s_isCalled = false;           // the player wants to type
bool s_isCompositionOver = false;  // the text has it already

}  // namespace

void TextInput::Awake() {
    m_caret = m_text.size();
    // Show shifts the label for long texts, so its resting place is remembered before the first
    // shift.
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
    // A listener that corrects what is being typed leaves the caret where it is.
    Change(text, m_telling ? m_caret : text.size(), tell);
}
void TextInput::Change(std::string_view text, size_t caret, bool tell) {
    size_t end = text.size();
    // With a limit of 3, "aébc" is cut after 4 bytes, as é takes two; counting bytes could cut
    // through a character.
    if (m_limit > 0 && Count(text) > m_limit)
        for (int i = end = 0; i < m_limit; ++i) end = After(text, end);
    text = text.substr(0, end);
    if (text == m_text) return;
    m_text = text;
    m_isAllSelected = false;
    m_caret = std::min(caret, m_text.size());
    // Going back from one byte further leaves a caret at the start of a character alone and moves
    // one inside a character to its start.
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
    // The other input is left while it still has the focus, so that its unfinished composition
    // lands in its own text.
    if (const auto before = Cast<TextInput>(Pointers::Focus()); before && before != this) before->Blur();
    s_isCalled = true;
    Pointers::SetFocus(this);
    ShowState();
    Show();
}
void TextInput::Blur() {
    const Ref<TextInput> self(this);
    if (IsFocused()) Pointers::SetFocus({});
    m_isAllSelected = false;
    // This can tell listeners that the text has changed, hence the test of self that follows.
    TakeComposition();
    if (!self) return;
    ShowState();
    Show();
}
void TextInput::OnDisable() {
    if (IsFocused()) Blur();
    Control::OnDisable();
}

// Those that the player could tap as well, in the order of drawing; the first comes after the last.
Ref<TextInput> TextInput::Next() const {
    const auto isThere = [](const Ref<TextInput>& input) {
        if (!input->IsInteractable() || !input->IsRunning()) return false;
        const auto corners = input->Node().WorldCorners();
        // Tests what lies uppermost at the centre of the input, between two opposite corners; an
        // input covered by another window is thus passed over.
        const auto under = Pointers::Under(Vector2(corners[0] + corners[2]) * 0.5f);
        return !under.empty() && under.front()->IsBelow(input->Object());
    };
    // The nearest are in the same window.
    for (const SceneObject* around = Object().Parent(); around; around = around->Parent()) {
        auto all = around->GetComponentsInChildren<TextInput>();
        // This input stays in the list even if it is covered itself, because its place there is
        // what the search below needs.
        std::erase_if(all, [&](const auto& input) { return input != this && !isThere(input); });
        // With no other input here, the search widens to the next parent.
        if (all.size() < 2) continue;
        const auto own = std::ranges::find(all, this, &Ref<TextInput>::Get);
        return own + 1 == all.end() ? all.front() : own[1];
    }
    return {};
}

void TextInput::OnClick(const PointerEvent& event) {
    if (!IsInteractable()) return;
    const Ref<TextInput> self(this);
    // The composition belongs at the old caret, so it is inserted before the tap moves the caret.
    TakeComposition();
    if (!self) return;
    // Asked before Focus, which would make the answer always no. Only the tap that enters the
    // input selects everything; a second one places the caret.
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
    // The caret goes to the nearer side of the character that was hit: for one reaching from 20 to
    // 30, a tap at 24 lands before it and one at 26 behind it. Measuring what Shown returns makes
    // this right for dots, too.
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
    const Ref<TextInput> self(this);
    const bool focused = IsFocused();
    // Catches a focus that was taken away without Blur, so that the selection and the composition
    // are still cleared up.
    if (std::exchange(m_wasFocused, focused) && !focused) Blur();
    if (!self) return;
    // The caret is on for 0.6 of each second; a selection doesn't blink.
    if (m_mark) m_mark->SetEnabled(focused && (m_isAllSelected || std::fmod(Time::Real(), 1.0) < 0.6));
}

// What is beyond the limit is left out, instead of pushing out the end of the text. Of a screen that is closing nobody
// is told.
void TextInput::Insert(std::string_view typed) {
    if (m_limit > 0) {
        std::string_view rest = typed;
        // With a limit of 5 and 3 characters present, typing "abc" leaves "c" as the rest, and
        // "ab" is inserted.
        for (int room = m_limit - Count(m_text); room > 0 && !rest.empty(); --room) TakeCharacter(rest);
        typed.remove_suffix(rest.size());
    }
    std::string text = m_text;
    text.insert(m_caret, typed);
    Change(text, m_caret + typed.size(), IsRunning());
}

// What an input method is still putting together stays, as the player sees it.
void TextInput::TakeComposition() {
    if (m_composition.empty()) return;
    s_isCompositionOver = true;
    // Emptied here as well, or the next OnTyping would take the same composition in again.
    Application::Player().Composition.clear();
    Insert(std::exchange(m_composition, {}));
}

void TextInput::OnTyping(const Input& input) {
    // Without news there is nothing to do. A changed composition counts as news even if no text or
    // key came.
    if (input.Text.empty() && input.Keys.empty() && input.Composition == m_composition) return;
    const Ref<TextInput> self(this);
    m_composition = input.Composition;
    const auto isErasing = [](Key key) { return key == Key::Backspace || key == Key::Delete; };
    // Typing or erasing replaces the selected whole; other keys, such as the arrows, only end the
    // selection.
    const bool replaces = m_isAllSelected && (!input.Text.empty() || std::ranges::any_of(input.Keys, isErasing));
    if (!input.Keys.empty()) m_isAllSelected = false;
    if (replaces) Change("", 0, true);
    if (!self) return;
    if (!input.Text.empty()) {
        std::string typed = input.Text;
        // Control characters, line breaks among them, don't enter the text; keys such as Enter are
        // handled below.
        std::erase_if(typed, [](char c) { return static_cast<unsigned char>(c) < ' '; });
        Insert(typed);
        if (!self) return;
    }
    for (const Key key : input.Keys) {
        // Worked out anew for each key, as the one before may have moved the caret or changed the
        // text.
        const size_t before = Before(m_text, m_caret), after = After(m_text, m_caret);
        switch (key) {
            case Key::Left: m_caret = before; break;
            case Key::Right: m_caret = after; break;
            case Key::Home: m_caret = 0; break;
            case Key::End: m_caret = m_text.size(); break;
            case Key::Backspace: {
                Change(m_text.substr(0, before) + m_text.substr(m_caret), before, true);
                break;
            }
            case Key::Delete: Change(m_text.substr(0, m_caret) + m_text.substr(after), m_caret, true); break;
            case Key::Enter: Submitted.FireWhile([&] { return static_cast<bool>(self); }, m_text); break;
            case Key::Escape: Blur(); break;
            case Key::Tab:
                if (const Ref<TextInput> next = Next()) next->Focus();
                break;
            default: break;
        }
        // Enter, Escape, Tab or a listener may have taken the focus away; the remaining keys are
        // then no longer for this input.
        if (!self || !IsFocused()) return;
    }
    Show();
}

// --- Display

std::string TextInput::Shown(std::string_view text) const {
    // Tags that the player types appear as plain characters instead of acting. A secret text gets
    // one dot per character, so the caret still matches the characters.
    if (!m_secret) return EscapeTags(text);
    std::string dots;
    for (int i = Count(text); i > 0; --i) dots += "•";
    return dots;
}

void TextInput::Show() {
    if (m_placeholder) m_placeholder->SetEnabled(m_text.empty() && m_composition.empty());
    if (!m_label) return;
    const std::string before = m_text.substr(0, m_caret);
    // The composition is shown at the caret without being part of m_text.
    m_label->SetText(Shown(before) + Shown(m_composition) + Shown(m_text.substr(m_caret)));
    if (!IsFocused()) return m_label->Node().SetAnchoredX(m_labelX);

    // The caret's image is made when it is first needed. Anchored to the label's left edge, it
    // shares the label's measurements and moves along with it.
    if (!m_mark) {
        m_mark = SceneObject::Create("Caret", &m_label->Object())->AddComponent<Image>();
        m_mark->SetTakesHits(false);
        m_mark->SetColour(m_label->GetColour());
        m_mark->Node().SetAnchors({0, 0.5f}, {0, 0.5f});
    }
    const float caret = m_label->Measure(Shown(before) + Shown(m_composition));
    const float height = m_label->FontSize() * 1.2f;
    // When all is selected the caret stands at the end, so its position is also the text's width:
    // the same image becomes a pale band, centred at half of it.
    m_mark->Node().SetSize({m_isAllSelected ? caret : 2, height});
    m_mark->SetAlpha(m_isAllSelected ? 0.3f : 1);
    m_mark->Node().SetAnchoredX(m_isAllSelected ? caret / 2 : caret);
    // A long text moves along, so that the caret stays in sight.
    m_label->Node().SetAnchoredX(m_labelX - std::max(0.0f, caret + 4 - m_label->Node().Size().x));
}

// --- The system's keyboard

Rect TextInput::TypingArea() const {
    const auto corners = (m_mark ? m_mark->Node() : Node()).WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

void TextInput::LeadKeyboard(Window& window, const Input& input) {
    const Ref<TextInput> typing = Cast<TextInput>(Pointers::Focus());
    // Both flags are taken and reset in each call, so a request counts once. Ending the old
    // composition comes before beginning to type, as the other order would close the keyboard that
    // was just called.
    const bool isCalled = std::exchange(s_isCalled, false);
    // The input method forgets it, too.
    if (std::exchange(s_isCompositionOver, false)) window.EndTyping();
    if (!typing) {
        // A tap may be on its way to the next input, for which the keyboard stays.
        if (input.Touches.empty() && !input[PointerButton::Left].Held) window.EndTyping();
    } else if (isCalled) {
        window.BeginTyping(typing->TypingArea());
    } else if (window.IsTyping()) {
        // The caret moves while typing, so the window is told its new place.
        window.SetTextArea(typing->TypingArea());
    } else {
        typing->Blur();  // the player has put the keyboard away
    }
}

void TextInput::ReleaseReferences() {
    Changed.Clear();
    Submitted.Clear();
    m_mark = {};
    Control::ReleaseReferences();
}

}  // namespace Engine
