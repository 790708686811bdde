#include "game/Screens/Widgets/ButtonDataComponent.h"

#include "game/Framework/Timers/Timer.h"
#include "game/Screens/Widgets/SoundComponent.h"

namespace VK_UI {

void ButtonDataComponent::StartWait(int32_t milSecond, bool bShow) {
    const auto button = Object().GetComponent<Engine::Button>();
    ++m_holds;
    button->SetResting(bShow);
    AI::Timer::WaitSecond(
        milSecond,
        [self = Engine::Ref(this), button] {
            if (!self || !button) return;
            --self->m_holds;
            button->SetResting(false);
        },
        true);
}

void ButtonDataComponent::WaitFor(const Engine::Task<>& work) {
    if (work.IsDone()) return;
    ++m_holds;
    Release(this, work);
}

Engine::Task<> ButtonDataComponent::Release(Engine::Ref<ButtonDataComponent> self, Engine::Task<> work) {
    struct Hold {
        ButtonDataComponent& Of;
        ~Hold() { --Of.m_holds; }
    } const hold{*self};
    co_await work;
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
        own->StartWait(milSecond, bShow);
        action();
    });
}

void ButtonDataComponent::Listen(const Engine::Ref<Engine::Button>& button, std::function<Engine::Task<>()> action,
                                 int32_t milSecond) {
    if (!button) return;
    const auto guard = Engine::Weak(button->Object().GetOrAddComponent<ButtonDataComponent>());
    const auto begin = [guard, action = std::move(action)] {
        const auto work = action();
        if (const auto own = guard.Lock()) own->WaitFor(work);
    };
    Listen(button, begin, milSecond, false);
}

}  // namespace VK_UI
