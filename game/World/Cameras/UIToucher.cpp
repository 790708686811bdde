/*
 * Turns pointer events into steps that can be asked for at any time; Began and Ended last only
 * until the next LateUpdate, which makes them Held and Idle.
 */
#include "game/World/Cameras/UIToucher.h"

#include "engine/App/Application.h"

namespace Varnok {

ENGINE_REGISTER(UIToucher, Engine::Component);

Engine::Vector3 UIToucher::MousePosition() {
    const Engine::Input& player = Engine::Application::Player();
    const auto finger = std::ranges::find(player.Touches, ms_Finger, &Engine::Touch::Id);
    const bool touches = Touches() && finger != player.Touches.end();
    return {touches ? finger->Position : player.Pointer, 0};
}

void UIToucher::OnPress(const Engine::PointerEvent& event) {
    ms_ClickStep = Began;
    ms_Finger = event.Id;
}
void UIToucher::OnRelease(const Engine::PointerEvent& event) {
    // Other fingers may lift without ending the press.
    if (event.Id == ms_Finger) ms_ClickStep = Ended;
}

void UIToucher::LateUpdate() {
    for (Step* step : {&ms_ClickStep, &ms_EnterStep}) {
        if (*step == Began) *step = Held;
        if (*step == Ended) *step = Idle;
    }
}

void UIToucher::OnApplicationFocus(bool focused) {
    if (focused) return;
    // Ended instead of Idle, so that Up and Exit still report the end until LateUpdate.
    for (Step* step : {&ms_ClickStep, &ms_EnterStep})
        if (*step != Idle) *step = Ended;
}

}  // namespace Varnok
