#pragma once

#include "engine/UI/Control.h"
#include "engine/UI/Text.h"

namespace Engine {

class Window;

// A line that the player types. It shows its text in the node "Text" below it, and the node "Placeholder" while there
// is none. A click gives it the keyboard, and Tab hands that on to the next one. With SelectsAll, the first click also
// selects a text that was only suggested: typing takes its place.
class TextInput final : public Control, public ClickHandler, public TypingHandler {
public:
    const std::string& GetText() const { return m_text; }
    void SetText(std::string_view text) { Change(text, true); }
    void SetTextSilently(std::string_view text) { Change(text, false); }
    void SetPlaceholder(std::string_view text);
    // In characters; 0 is none.
    void SetLimit(int characters);
    void SetSecret(bool secret);  // shows dots

    Listeners<void(const std::string& text)> Changed;    // also when code sets it
    Listeners<void(const std::string& text)> Submitted;  // by the enter key

    void Focus();
    void Blur();
    bool IsFocused() const;
    // The system's keyboard and input method follow the input that has the focus; the canvas calls this in each frame.
    static void LeadKeyboard(Window& window, const Input& input);

    void AddRequired(SceneObject& object) override {
        Control::AddRequired(object);
        object.GetOrAddComponent<ClipArea>();
    }
    void Awake() override;
    void Update() override;
    void OnDisable() override;
    void OnClick(const PointerEvent& event) override;
    void OnTyping(const Input& input) override;
    void ReleaseReferences() override;
    static const FieldTable& Fields();

protected:
    bool IsSelected() const override { return IsFocused(); }

private:
    void Change(std::string_view text, bool tell);  // by code
    void Change(std::string_view text, size_t caret, bool tell);
    void Insert(std::string_view typed);
    void TakeComposition();
    Ref<TextInput> Next() const;
    Rect TypingArea() const;
    void Show();
    std::string Shown(std::string_view text) const;
    std::string m_text, m_composition;
    int m_limit = 0;
    bool m_secret = false, m_telling = false, m_wasFocused = false;
    bool m_selectsAll = false, m_isAllSelected = false;
    size_t m_caret = 0;  // in bytes
    float m_labelX = 0;
    Ref<Text> m_label, m_placeholder;
    Ref<Image> m_mark;  // at the caret, or on what is selected
};

}  // namespace Engine
