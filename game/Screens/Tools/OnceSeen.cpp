/*
 * Holds back the action of buttons until the player has had the form before his eyes for long
 * enough. ClickOnceSeen removes the old listeners, then Wait schedules itself again and again
 * through the form, taking off the time seen, and adds the action when nothing is left.
 */
#include "game/Screens/Tools/OnceSeen.h"

#include "engine/Core/Time.h"
#include "game/Screens/UIRoot.h"

namespace VK_UI {

bool IsSeen(const Engine::SceneObject& node) {
    // One inactive ancestor is enough to hide the node, and so is one that isn't drawn before the
    // current frame.
    for (const Engine::SceneObject* at = &node; at; at = at->Parent())
        if (!at->IsActiveSelf() || at->DrawnFrom >= Engine::Time::FrameCount()) return false;
    return true;
}

namespace {

// `seen` is when he has last seen it.
void Wait(UIFormBase& form, std::vector<Engine::Ref<Engine::Button>> buttons, ClickAction action, double seconds,
          std::optional<double> seen) {
    if (seconds <= 0) {
        for (const auto& button : buttons) UIFormBase::AddClick(button, action);
        return;
    }
    form.After(0, UIFormBase::Clock::Real, [=, &form] {
        // A frame of 0.2 seconds takes off only 0.05, so half a second needs about ten looks at
        // least.
        constexpr double Glance = 0.05;  // nobody sees more of a frame that takes longer
        const double now = Engine::Time::Real();
        // While the form is hidden or covered the remaining seconds stay as they are and only the
        // time of the last look is dropped. The first look afterwards just sets that time again.
        if (!IsSeen(form.Object()) || UIRoot::IsCovered())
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
