#pragma once

#include <algorithm>

#include "engine/UI/PointerTarget.h"

namespace Varnok {

// Who answers on an object, if the pointer is over it, whatever lies above.
template <class Handler>
Engine::PointerTarget<Handler> PointedAt(const Engine::Ref<Engine::SceneObject>& target,
                                         const Engine::PointerEvent& event) {
    const auto under = Engine::Pointers::Under(event.Position);
    const bool isUnder = target && std::ranges::find(under, target) != under.end();
    return isUnder ? Engine::PointerTarget<Handler>(*target) : Engine::PointerTarget<Handler>();
}

// Hands clicks and presses on its object to another one, which lies under it.
class UIClickPermeate : public Engine::Component, public Engine::ClickHandler, public Engine::PressHandler {
public:
    void OnClick(const Engine::PointerEvent& event) override {
        PointedAt<Engine::ClickHandler>(target, event).Tell(&Engine::ClickHandler::OnClick, event);
    }
    void OnPress(const Engine::PointerEvent& event) override {
        PointedAt<Engine::PressHandler>(target, event).Tell(&Engine::PressHandler::OnPress, event);
    }
    void OnRelease(const Engine::PointerEvent& event) override {
        PointedAt<Engine::PressHandler>(target, event).Tell(&Engine::PressHandler::OnRelease, event);
    }

    Engine::Ref<Engine::SceneObject> target;
    ENGINE_RECORD(UIClickPermeate, target)
};

}  // namespace Varnok
