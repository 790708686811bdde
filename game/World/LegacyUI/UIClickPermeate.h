#pragma once

#include <algorithm>

#include "engine/UI/Pointer.h"

namespace Varnok {

// Hands an event on to an object, if the pointer is over it, whatever lies above: PassPointer(target, event,
// &ClickHandler::OnClick).
template <class Handler>
bool PassPointer(const Engine::Ref<Engine::SceneObject>& target, const Engine::PointerEvent& event,
                 void (Handler::*call)(const Engine::PointerEvent&)) {
    if (!target) return false;
    const auto under = Engine::Pointers::Under(event.Position);
    if (std::ranges::find(under, target) == under.end()) return false;
    if (Handler* handler = target->GetComponent<Handler>()) (handler->*call)(event);
    return true;
}

// Hands clicks and presses on its object to another one, which lies under it.
class UIClickPermeate : public Engine::Component, public Engine::ClickHandler, public Engine::PressHandler {
public:
    void OnClick(const Engine::PointerEvent& event) override {
        PassPointer(target, event, &Engine::ClickHandler::OnClick);
    }
    void OnPress(const Engine::PointerEvent& event) override {
        PassPointer(target, event, &Engine::PressHandler::OnPress);
    }
    void OnRelease(const Engine::PointerEvent& event) override {
        PassPointer(target, event, &Engine::PressHandler::OnRelease);
    }

    Engine::Ref<Engine::SceneObject> target;
    ENGINE_RECORD(UIClickPermeate, target)
};

}  // namespace Varnok
