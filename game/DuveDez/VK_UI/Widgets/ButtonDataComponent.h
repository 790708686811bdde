#pragma once

#include <functional>

#include "engine/UI/Control.h"

namespace VK_UI {

// The click guard of a button: for a while after a click, further ones count as the same. It belongs to the button, so
// it holds whatever the click changes, the button's action included.
class ButtonDataComponent final : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    bool IsFree() const { return mbFree; }
    void StartWait(int32_t milSecond, bool bShow);  // real time

    // The button's only action from now on, with its sound. `bShow`: the button is grey and silent while it waits.
    static void Listen(const Engine::Ref<Engine::Button>& button, std::function<void()> action, int32_t milSecond,
                       bool bShow);

private:
    bool mbFree = true;
};

}  // namespace VK_UI
