/*
 * Binds one action to a button and drops clicks that come too soon after the last accepted one.
 * Listen puts the guard on the button, and each accepted click starts a wait whose timer frees the
 * guard again.
 */
#include "game/DuveDez/VK_UI/Widgets/ButtonDataComponent.h"

#include "game/BaseHot/Timers/Timer.h"
#include "game/DuveDez/VK_UI/Widgets/SoundComponent.h"

namespace VK_UI {

void ButtonDataComponent::StartWait(int32_t milSecond, bool bShow) {
    const auto button = Object().GetComponent<Engine::Button>();
    mbFree = false;
    button->SetResting(bShow);
    AI::Timer::WaitSecond(
        milSecond,
        [self = Engine::Ref(this), button] {
            // Either may be gone by the time the timer fires.
            if (!self || !button) return;
            self->mbFree = true;
            button->SetResting(false);
        },
        true);
}

void ButtonDataComponent::Listen(const Engine::Ref<Engine::Button>& button, std::function<void()> action,
                                 int32_t milSecond, bool bShow) {
    if (!button) return;
    const auto guard = button->Object().GetOrAddComponent<ButtonDataComponent>();
    button->Clicked.Clear();
    button->Clicked.Add([guard = Engine::Weak(guard), action = std::move(action), milSecond, bShow] {
        const auto own = guard.Lock();
        if (!own) return;
        SoundComponent::PlayClick(own->Object());
        if (!own->IsFree()) return;
        // The wait starts before the action, so a click that the action itself raises is dropped
        // too.
        own->StartWait(milSecond, bShow);
        action();
    });
}

}  // namespace VK_UI
