#pragma once

#include "game/World/LegacyUI/UIElement.h"

namespace Varnok {

// Opens panels by number. The table UIElement.json says for each which template it is, in which layer it hangs, and
// whether it goes on the stack, where only the top one answers the player. There is one panel of a number at a time.
// The screens of the game are forms instead (VKUIManager).
class UIManager {
public:
    // Of its tables and templates.
    static std::string Address(std::string_view name) { return std::string("LegacyUI/").append(name); }

    static void Initialize();
    static void ShowElement(int32_t uiID);
    static void HideElement(int32_t uiID);
    static void ShowRoot() { ShowElement(0); }

    // --- The stack, whatever the table says
    static void PushElement(int32_t uiID);
    // Also when somebody else is on top: then nothing happens.
    static void PopElement(int32_t uiID);
    static void PopElement();
    static void ClearStack();
    static Engine::Ref<UIElement> TopPeek() { return ms_Stack.empty() ? Engine::Ref<UIElement>() : ms_Stack.back(); }
    static void TopPause() {
        if (const auto top = TopPeek()) top->UIPause();
    }
    static void TopResume() {
        if (const auto top = TopPeek()) top->UIResume();
    }

    // Made when it is first asked for; none, and an error in the log, when it can't be.
    static Engine::Ref<UIElement> GetUIElement(int32_t uiID);

    // With the scene that they belong to; the root in which they hang stays.
    static void ClearElements();
    // Called by a panel that is destroyed.
    static void RemoveUIElement(UIElement& element);

private:
    static inline std::map<int32_t, Engine::Ref<UIElement>> ms_Elements;
    static inline std::vector<Engine::Ref<UIElement>> ms_Stack;
};

}  // namespace Varnok
