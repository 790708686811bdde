/*
 * Looks up the matching handler on the target anew for each pointer event and passes the event on
 * unchanged. Without a target, or without such a handler on it, nothing happens. Clicks and
 * presses are looked up separately, so a target may answer just one of them.
 */
#pragma once

#include "engine/UI/Pointer.h"

namespace Varnok {

// Hands clicks and presses on its object to another one, which lies under it.
class UIClickPermeate : public Engine::Component, public Engine::ClickHandler, public Engine::PressHandler {
public:
    void OnClick(const Engine::PointerEvent& event) override {
        if (auto* handler = On<Engine::ClickHandler>()) handler->OnClick(event);
    }
    void OnPress(const Engine::PointerEvent& event) override {
        if (auto* handler = On<Engine::PressHandler>()) handler->OnPress(event);
    }
    void OnRelease(const Engine::PointerEvent& event) override {
        if (auto* handler = On<Engine::PressHandler>()) handler->OnRelease(event);
    }

    Engine::Ref<Engine::SceneObject> target;
    ENGINE_RECORD(UIClickPermeate, target)

private:
    template <class T>
    T* On() const {
        return target ? target->GetComponent<T>() : nullptr;
    }
};

}  // namespace Varnok
