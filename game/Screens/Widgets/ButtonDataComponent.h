#pragma once

#include <functional>

#include "engine/Core/Task.h"
#include "engine/UI/Control.h"

namespace VK_UI {

// The click guard of a button: for a while after a click, further ones count as the same. It belongs to the button, so
// it holds whatever the click changes, the button's action included.
class ButtonDataComponent final : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    bool IsFree() const { return m_holds == 0; }
    void StartWait(int32_t milSecond, bool bShow);  // real time
    void WaitFor(const Engine::Task<>& work);       // until it ends

    // The button's only action from now on, with its sound. `bShow`: the button is grey and silent while it waits.
    static void Listen(const Engine::Ref<Engine::Button>& button, std::function<void()> action, int32_t milSecond,
                       bool bShow);
    // The same for an action that takes its time: the button waits until it has ended.
    static void Listen(const Engine::Ref<Engine::Button>& button, std::function<Engine::Task<>()> action,
                       int32_t milSecond);

private:
    static Engine::Task<> Release(Engine::Ref<ButtonDataComponent> self, Engine::Task<> work);
    int32_t m_holds = 0;  // what it waits for
};

}  // namespace VK_UI
