/*
 * Gives a button a single action and drops clicks while an earlier one is still being handled. The
 * click handler starts a hold for the delay and another for the action's task. Both count in
 * m_holds, and the last to end wakes the button.
 */
#include "game/Screens/Widgets/ButtonDataComponent.h"

#include "game/Screens/Widgets/SoundComponent.h"

namespace VK_UI {

Engine::FreeTask<> ButtonDataComponent::HoldUntil(Engine::Task<> end) {
    // The count drops in the destructor, so it also drops when the awaited task throws. With a
    // delay of 500 and an action of 2000 it goes from 2 to 1 to 0, and only the 0 wakes the
    // button.
    struct Hold {
        explicit Hold(ButtonDataComponent& of) : Of(of) { ++Of.m_holds; }
        ~Hold() {
            if (--Of.m_holds > 0 || !Of.IsAlive()) return;
            if (const auto button = Of.Object().GetComponent<Engine::Button>()) button->SetResting(false);
        }
        ButtonDataComponent& Of;
    } const hold(*this);
    co_await end;
}

void ButtonDataComponent::Listen(const Engine::Ref<Engine::Button>& button, ClickAction action, int32_t milSecond,
                                 bool bShow) {
    if (!button) return;
    const auto guard = button->Object().GetOrAddComponent<ButtonDataComponent>();
    button->Clicked.Clear();
    button->Clicked.Add([guard = Engine::Weak(guard), action = std::move(action), milSecond, bShow] {
        const auto own = guard.Lock();
        if (!own) return;
        SoundComponent::PlayClick(own->Object());
        if (own->m_holds > 0) return;
        own->m_lastAction = ++s_actions;
        if (milSecond > 0) own->HoldUntil(Engine::Tasks::Delay(milSecond));
        // This comes before the action, whose hold may end at once; resting set after that would
        // have no hold left to undo it.
        if (bShow) own->Object().GetComponent<Engine::Button>()->SetResting(true);
        own->HoldUntil(action());
    });
}

}  // namespace VK_UI
