#include "game/Screens/Tools/OnceSeen.h"

#include "engine/Core/Time.h"
#include "engine/UI/Curtain.h"
#include "game/Screens/UIRoot.h"

namespace VK_UI {
namespace {

// `seen` is when he has last seen it.
void Wait(UIFormBase& form, std::vector<Engine::Ref<Engine::Button>> buttons, ClickAction action, double seconds,
          std::optional<double> seen) {
    if (seconds <= 0) {
        for (const auto& button : buttons) UIFormBase::AddClick(button, action);
        return;
    }
    form.After(0, UIFormBase::Clock::Real, [=, &form] {
        constexpr double Glance = 0.05;  // nobody sees more of a frame that takes longer
        const double now = Engine::Time::Real();
        if (!form.Object().IsActive() || Engine::Curtain::IsDown(form.Object()) || UIRoot::IsCovered())
            Wait(form, buttons, action, seconds, {});
        else
            Wait(form, buttons, action, seen ? seconds - std::min(now - *seen, Glance) : seconds, now);
    });
}

}  // namespace

void ClickOnceSeen(UIFormBase& form, std::vector<Engine::Ref<Engine::Button>> buttons, ClickAction action,
                   double seconds) {
    for (const auto& button : buttons)
        if (button) button->Clicked.Clear();
    Wait(form, std::move(buttons), std::move(action), seconds, {});
}

}  // namespace VK_UI
