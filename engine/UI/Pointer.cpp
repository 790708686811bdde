#include "engine/UI/Pointer.h"

#include <list>

#include "engine/Core/Time.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/PointerTarget.h"

namespace Engine {
namespace {

constexpr float DragDistance = 10, RollingThumb = 0.02f;  // the latter of the screen's height

Ref<SceneObject> TopAt(Vector2 position) {
    const auto hits = Canvas::Hits(position);
    return hits.empty() ? Ref<SceneObject>() : Ref<SceneObject>(&hits.front()->Object());
}

// The last one that has met something, with whatever finger.
class LastClick {
public:
    using Target = PointerTarget<ClickHandler>;
    // Whether another click so soon, there where the first one has met its target, was meant for that: something else
    // has come to its place since.
    bool Claims(const Target& next, Vector2 position) {
        constexpr float SamePlace = 0.08f;  // of the screen's height
        const double now = Time::Real();
        // What came during a long frame, as when a screen first opens, is heard in the next one.
        const bool isSoon = now < m_end || Time::FrameCount() <= m_frame + 1;
        if (!isSoon || next == m_target || !m_area.Contains(position)
            || glm::distance(position, m_position) >= SamePlace * Canvas::ScreenSize().y
            || Target::Around(TopAt(m_position).Get()) == m_target)
            return false;
        constexpr double Hammering = 0.26;  // Whoever goes on faster than that doesn't look ...
        constexpr double Longest = 1;       // ... but it has to end.
        m_end = std::max(m_end, std::min(now + Hammering, m_time + Longest));
        return true;
    }
    void Note(const Target& target, Vector2 position) {
        m_target = target;
        m_position = position;
        m_time = Time::Real();
        m_end = m_time + 0.5;
        m_frame = Time::FrameCount();
        const Rectangle* node = target.Object() ? Rectangle::Of(*target.Object()) : nullptr;
        const auto corners = node ? node->WorldCorners() : std::array<Vector3, 4>();
        // Small buttons, as the × of a window, also listen beside what shows of them.
        const float beside = 0.023f * Canvas::ScreenSize().y;
        m_area = {corners[0].x - beside, corners[0].y - beside, corners[2].x - corners[0].x + 2 * beside,
                  corners[2].y - corners[0].y + 2 * beside};
    }

private:
    Target m_target;
    Rect m_area;
    Vector2 m_position{0, 0};
    double m_time = 0, m_end = 0;
    int64_t m_frame = 0;
};
LastClick& Last() {
    static auto* last = new LastClick;  // never destroyed, as it refers to objects
    return *last;
}

// What one pointer is doing.
class Pointer {
public:
    explicit Pointer(int64_t id) { m_event.Id = id; }
    int64_t Id() const { return m_event.Id; }

    void Move(Vector2 position) {
        m_event.Movement = position - m_event.Position;
        m_event.Position = position;
        m_moved = m_event.Movement != Vector2(0, 0);
        const float thumb = m_clicked ? RollingThumb * Canvas::ScreenSize().y : 0;
        if (m_isDown && !m_dragging
            && glm::distance(position, m_event.PressPosition) >= std::max(DragDistance, thumb)) {
            m_dragging = true;
            m_dragged = PointerTarget<DragHandler>::Around(m_pressedObject.Get());
            m_dragged.Tell(&DragHandler::OnDragBegin, m_event);
        }
        if (m_dragging && m_moved) m_dragged.Tell(&DragHandler::OnDrag, m_event);
    }

    void Hover() {
        const auto now = PointerTarget<HoverHandler>::Around(Top().Get());
        if (now == m_hovered) return;
        const PointerTarget<HoverHandler> before = std::exchange(m_hovered, now);
        before.Tell(&HoverHandler::OnLeave, m_event);
        now.Tell(&HoverHandler::OnEnter, m_event);
    }
    void Leave() { std::exchange(m_hovered, {}).Tell(&HoverHandler::OnLeave, m_event); }

    void Press() {
        if (m_isDown) Release(false);
        m_isDown = true;
        m_dragging = false;
        m_event.PressPosition = m_event.Position;
        m_pressedObject = Top();
        m_pressed = PointerTarget<PressHandler>::Around(m_pressedObject.Get());
        m_clicked = PointerTarget<ClickHandler>::Around(m_pressedObject.Get());
        if (Pointers::Focus() && !m_pressed.Has(Pointers::Focus())) Pointers::SetFocus({});
        m_pressed.Tell(&PressHandler::OnPress, m_event);
    }

    void Release(bool mayClick) {
        if (!m_isDown) return;
        m_isDown = false;
        const PointerTarget<DragHandler> dragged = std::exchange(m_dragged, {});
        const PointerTarget<PressHandler> pressed = std::exchange(m_pressed, {});
        const PointerTarget<ClickHandler> clicked = std::exchange(m_clicked, {});
        m_pressedObject = {};
        // Asked first: what the handlers below do to the screen doesn't change what was clicked.
        const bool isClick = mayClick && !m_dragging && clicked
                             && clicked == PointerTarget<ClickHandler>::Around(Top().Get())
                             && !Last().Claims(clicked, m_event.Position);
        if (isClick) Last().Note(clicked, m_event.Position);
        pressed.Tell(&PressHandler::OnRelease, m_event);
        if (isClick) clicked.Tell(&ClickHandler::OnClick, m_event);
        if (m_dragging) dragged.Tell(&DragHandler::OnDragEnd, m_event);
        m_dragging = false;
    }

    void Wheel(Vector2 notches) {
        m_event.Wheel = notches;
        PointerTarget<WheelHandler>::Around(Top().Get()).Tell(&WheelHandler::OnWheel, m_event);
        m_event.Wheel = {0, 0};
    }

private:
    Ref<SceneObject> Top() const { return TopAt(m_event.Position); }

    PointerEvent m_event;
    bool m_isDown = false, m_dragging = false, m_moved = false;
    Ref<SceneObject> m_pressedObject;
    PointerTarget<PressHandler> m_pressed;
    PointerTarget<ClickHandler> m_clicked;
    PointerTarget<DragHandler> m_dragged;
    PointerTarget<HoverHandler> m_hovered;
};

struct State {
    Pointer Mouse{PointerEvent::Mouse};
    std::list<Pointer> Touches;
    Ref<Component> Focus;
};
State& Get() {
    static auto* state = new State;  // never destroyed, as it refers to objects
    return *state;
}

}  // namespace

void Pointers::Answer(const Input& input) {
    State& state = Get();
    // First, since what is typed after a tap comes in the next frame.
    if (const Ref<Component> focus = Focus())
        if (auto* typing = dynamic_cast<TypingHandler*>(focus.Get()))
            Guarded("typing", [&] { typing->OnTyping(input); });
    for (const Touch& touch : input.Touches) {
        auto pointer = std::find_if(state.Touches.begin(), state.Touches.end(),
                                    [&](const Pointer& p) { return p.Id() == touch.Id; });
        const bool isNew = pointer == state.Touches.end();
        // A quick tap has ended before anybody saw it begin.
        if (isNew && touch.Phase != TouchPhase::Began && touch.Phase != TouchPhase::Ended) continue;
        if (isNew) pointer = state.Touches.emplace(state.Touches.end(), touch.Id);
        pointer->Move(touch.Position);
        if (isNew) {
            pointer->Hover();
            pointer->Press();
        }
        if (touch.Phase < TouchPhase::Ended) continue;
        pointer->Release(touch.Phase == TouchPhase::Ended);
        pointer->Leave();
        state.Touches.erase(pointer);
    }

    Pointer& mouse = state.Mouse;
    const Input::Button& button = input[PointerButton::Left];
    if (!input.Touches.empty()) {
        // Else what it has let go of meanwhile would follow it afterwards.
        if (!button.Held) mouse.Release(false);
        return;
    }
    mouse.Move(input.Pointer);
    mouse.Hover();
    // Both can happen within one frame; what is held at its end tells the order.
    if (button.Up && (button.Held || !button.Down)) mouse.Release(!input.FocusLost);
    if (button.Down) mouse.Press();
    if (button.Up && button.Down && !button.Held) mouse.Release(!input.FocusLost);
    if (input.Wheel != Vector2(0, 0)) mouse.Wheel(input.Wheel);
}

std::vector<Ref<SceneObject>> Pointers::Under(Vector2 screenPoint) {
    std::vector<Ref<SceneObject>> objects;
    for (const auto& graphic : Canvas::Hits(screenPoint))
        if (objects.empty() || objects.back() != &graphic->Object()) objects.emplace_back(&graphic->Object());
    return objects;
}
bool Pointers::IsOverCanvas(Vector2 screenPoint) {
    return !Canvas::Hits(screenPoint).empty();
}

Ref<Component> Pointers::Focus() {
    return Get().Focus ? Get().Focus : Ref<Component>();
}
void Pointers::SetFocus(Ref<Component> component) {
    Get().Focus = std::move(component);
}
void Pointers::Reset() {
    Get() = State();
    Last() = LastClick();
}

}  // namespace Engine
