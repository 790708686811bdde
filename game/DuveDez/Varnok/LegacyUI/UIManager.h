#pragma once

#include "game/DuveDez/Varnok/LegacyUI/UIElement.h"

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
    // Also when somebody else is on top: then nothing happens.
    static void PopElement(int32_t uiID);
    static void PopElement();
    static void ClearStack();
    // Made when it is first asked for; none, and an error in the log, when it can't be.
    static Engine::Ref<UIElement> GetUIElement(int32_t uiID);

    // Forgets them; a change of scenes has destroyed the objects.
    static void ClearElements();
    static void RemoveUIElement(int32_t uiID) { ms_Elements.erase(uiID); }

private:
    static void PushElement(int32_t uiID);
    static inline std::map<int32_t, Engine::Ref<UIElement>> ms_Elements;
    static inline std::vector<Engine::Ref<UIElement>> ms_Stack;
};

}  // namespace Varnok
