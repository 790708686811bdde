/*
 * Gathers the events between two frames into one state. BeginFrame clears what holds for one
 * frame, then the other calls add to it: movements are summed, and a button may be both down and
 * up in the same frame.
 */
#include "engine/Input/Input.h"

namespace Engine {

void Input::BeginFrame() {
    for (Button& button : Buttons) button.Down = button.Up = false;
    // An ended touch has been visible for the frame in which it ended; it goes only now.
    std::erase_if(Touches, [](const Touch& touch) { return touch.Phase >= TouchPhase::Ended; });
    for (Touch& touch : Touches) {
        touch.Phase = TouchPhase::Stationary;
        touch.Movement = {0, 0};
    }
    PointerMovement = Wheel = {0, 0};
    Keys.clear();
    Text.clear();
    FocusLost = FocusGained = Resized = QuitRequested = false;
}

void Input::MovePointer(Vector2 position) {
    PointerMovement += position - Pointer;
    Pointer = position;
}

void Input::Press(PointerButton button) {
    Button& state = Buttons[size_t(button)];
    // A second press without a release between them changes nothing, so Down isn't set again.
    if (!state.Held) state.Down = state.Held = true;
}

void Input::Release(PointerButton button) {
    Button& state = Buttons[size_t(button)];
    if (state.Held) state.Up = true;
    state.Held = false;
}

void Input::BeginTouch(int64_t id, Vector2 position) {
    Touches.push_back({id, TouchPhase::Began, position, {0, 0}});
}

void Input::MoveTouch(int64_t id, Vector2 position) {
    for (Touch& touch : Touches) {
        // An ended touch stays listed until the next BeginFrame, and a new one with the same id
        // must not move it.
        if (touch.Id != id || touch.Phase >= TouchPhase::Ended) continue;
        touch.Movement += position - touch.Position;
        touch.Position = position;
        // Who looks once a frame must see the beginning, even when the finger has moved since.
        if (touch.Phase != TouchPhase::Began) touch.Phase = TouchPhase::Moved;
    }
}

void Input::EndTouch(int64_t id, bool cancelled) {
    for (Touch& touch : Touches)
        if (touch.Id == id && touch.Phase < TouchPhase::Ended)
            touch.Phase = cancelled ? TouchPhase::Cancelled : TouchPhase::Ended;
}

void Input::LoseFocus() {
    FocusLost = true;
    Composition.clear();
    // By way of Release, so that Up is set for those that were held and for no others.
    for (const PointerButton button : {PointerButton::Left, PointerButton::Right, PointerButton::Middle})
        Release(button);
    for (Touch& touch : Touches)
        if (touch.Phase < TouchPhase::Ended) touch.Phase = TouchPhase::Cancelled;
}

}  // namespace Engine
