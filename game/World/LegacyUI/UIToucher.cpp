/*
 * Keeps the steps of a click and of the enter key moving from frame to frame, and passes on the
 * pointer's position and click events.
 */
#include "game/World/LegacyUI/UIToucher.h"

#include "engine/App/Application.h"

namespace Varnok {

ENGINE_REGISTER(UIToucher, Engine::Component);
ENGINE_REGISTER(InputClickAssistor, Engine::Component);

Engine::Vector3 UIToucher::MousePosition() {
    return {Engine::Application::Player().Pointer, 0};
}

void UIToucher::LateUpdate() {
    // Began and Ended each last until the next LateUpdate, then turn into Held and Idle.
    for (Step* step : {&ms_ClickStep, &ms_EnterStep}) {
        if (*step == Began) *step = Held;
        if (*step == Ended) *step = Idle;
    }
}

void UIToucher::OnApplicationFocus(bool focused) {
    if (focused) return;
    // A press doesn't stay held while the window is away: it ends now and is Idle after the next
    // LateUpdate.
    for (Step* step : {&ms_ClickStep, &ms_EnterStep})
        if (*step != Idle) *step = Ended;
}

void InputClickAssistor::Awake() {
    ListenTo(Events::InputEvent::Clicked, {this, &InputClickAssistor::Clicked});
}

}  // namespace Varnok
