#pragma once

#include "engine/Core/Task.h"
#include "engine/UI/Control.h"

namespace VK_UI {

// What a click does. When that is a task, the button waits until it has ended.
class ClickAction {
public:
    ClickAction() : ClickAction([] {}) {}
    template <class F>
    requires std::is_invocable_r_v<Engine::Task<>, F&> || std::is_void_v<std::invoke_result_t<F&>> ClickAction(F action)
        : m_run([action = std::move(action)]() mutable -> Engine::Task<> {
              if constexpr (std::is_void_v<std::invoke_result_t<F&>>) {
                  action();
                  return Engine::Task<>::Done();
              } else {
                  return action();
              }
          }) {}

    Engine::Task<> operator()() const { return m_run(); }

private:
    std::function<Engine::Task<>()> m_run;
};

// The click guard of a button: for a while after a click, further ones count as the same. It belongs to the button, so
// it holds whatever the click changes, the button's action included.
class ButtonDataComponent final : public Engine::Component {
public:
    bool IsSingle() const override { return true; }

    // The button's only action from now on, with its sound. After a click it waits for so long, in real time, and until
    // the action has ended. `bShow`: the button is grey and silent while it waits.
    static void Listen(const Engine::Ref<Engine::Button>& button, ClickAction action, int32_t milSecond, bool bShow);
    // The last click that has done something, and the last one on any button; they are counted.
    int64_t LastAction() const { return m_lastAction; }
    static int64_t Actions() { return s_actions; }

private:
    Engine::FreeTask<> HoldUntil(Engine::Task<> end);
    int32_t m_holds = 0;  // what it waits for
    int64_t m_lastAction = 0;
    static inline int64_t s_actions = 0;
};

}  // namespace VK_UI
