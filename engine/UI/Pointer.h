#pragma once

#include "engine/Input/Input.h"
#include "engine/Render/Camera.h"
#include "engine/UI/Graphic.h"

namespace Engine {

struct PointerEvent {
    static constexpr int64_t Mouse = -1;

    int64_t Id = Mouse;                                           // or that of a touch
    Vector2 Position{0, 0}, PressPosition{0, 0}, Movement{0, 0};  // pixels from the lower left
    Vector2 Wheel{0, 0};
    const Camera* PressCamera = nullptr;  // none on the screen canvas
};

// Components that answer the pointer implement some of these. Of the topmost graphic under the pointer and its parents,
// the nearest with an enabled one answers, and all that it has hear of it.
class PressHandler {
public:
    virtual void OnPress(const PointerEvent&) = 0;
    virtual void OnRelease(const PointerEvent&) = 0;  // wherever it happens

protected:
    ~PressHandler() = default;
};
// Released over the handler that was pressed, unless a drag has begun. A second click at the same place, less than half
// a second later, was meant for what stood there: it doesn't reach what has come there since. Nor do those that follow
// quickly, for up to a second.
class ClickHandler {
public:
    virtual void OnClick(const PointerEvent&) = 0;

protected:
    ~ClickHandler() = default;
};
class HoverHandler {
public:
    virtual void OnEnter(const PointerEvent&) = 0;
    virtual void OnLeave(const PointerEvent&) = 0;

protected:
    ~HoverHandler() = default;
};
// A drag begins after 10 pixels, and where there is something to click after 2% of the screen's height; it always ends.
class DragHandler {
public:
    virtual void OnDragBegin(const PointerEvent&) = 0;
    virtual void OnDrag(const PointerEvent&) = 0;
    virtual void OnDragEnd(const PointerEvent&) = 0;

protected:
    ~DragHandler() = default;
};
class WheelHandler {
public:
    virtual void OnWheel(const PointerEvent&) = 0;

protected:
    ~WheelHandler() = default;
};

// What the player types goes to one component, the focus.
class TypingHandler {
public:
    virtual void OnTyping(const Input& input) = 0;

protected:
    ~TypingHandler() = default;
};

namespace Pointers {

// Lets the canvases answer what the player did; the frame loop calls this with Application::Player().
void Answer(const Input& input);

// The objects under a point of the screen, the topmost first.
std::vector<Ref<SceneObject>> Under(Vector2 screenPoint);
// True when a graphic of the screen canvas lies there.
bool IsOverCanvas(Vector2 screenPoint);

// The first handler on an object or its nearest parent; null without one. For handing an event on to all of them there
// is PointerTarget.
template <class Handler>
Handler* Find(const SceneObject* object, Ref<Component>* owner = nullptr) {
    for (; object; object = object->Parent())
        for (const auto& component : object->Components()) {
            if (!component->IsRunning()) continue;
            if (auto* handler = dynamic_cast<Handler*>(component.Get())) {
                if (owner) *owner = component;
                return handler;
            }
        }
    return nullptr;
}

// The component that typed text goes to, a TypingHandler, or none.
Ref<Component> Focus();
void SetFocus(Ref<Component> component);

// Forgets presses and drags without telling anybody; between tests.
void Reset();

}  // namespace Pointers
}  // namespace Engine
