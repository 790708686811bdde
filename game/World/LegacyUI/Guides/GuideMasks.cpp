/*
 * Lets a guide lie over the running screen while its target stays usable and visible. The pointer
 * takes touches, runs the callbacks of the step and passes the touches on to the target. The masks
 * draw a frame whose hole shrinks onto the target and then follows it. The canvas switcher moves
 * its canvas to screen space between the begin and the end of a guide.
 */
#include "game/World/LegacyUI/Guides/GuideMasks.h"

#include "engine/Core/Time.h"
#include "game/World/LegacyUI/UIClickPermeate.h"

namespace Varnok {

using Engine::Vector2;

ENGINE_REGISTER(GuidePermeatePointer, Engine::Component);
ENGINE_REGISTER(GuideCircleMaskController, Engine::Graphic);
ENGINE_REGISTER(GuideRectMaskController, Engine::Graphic);
ENGINE_REGISTER(GuideCanvasRenderModeSwitcher, Engine::Component);

// --- The pointer

void GuidePermeatePointer::SetCallbacks(Callbacks callbacks) {
    m_Callbacks = std::move(callbacks);
    // A press that began in the step before mustn't count as a long press in this one.
    m_Pressing = false;
}

void GuidePermeatePointer::ReleaseReferences() {
    Component::ReleaseReferences();
    m_Callbacks = {};
    m_Pressed = {};
    m_Target = {};
}

// The callback may prepare the next step, so what is handed on goes to the target of this one.
void GuidePermeatePointer::OnClick(const Engine::PointerEvent& event) {
    const auto target = m_Target;
    // A copy, because the callback may lead to SetCallbacks, which would replace the function
    // while it runs. Without a Click callback the target gets no click either.
    const auto click = m_Callbacks.Click;
    if (!click) return;
    click();
    PointedAt<Engine::ClickHandler>(target, event).Tell(&Engine::ClickHandler::OnClick, event);
}

void GuidePermeatePointer::OnPress(const Engine::PointerEvent& event) {
    const auto target = m_Target;
    // Set before the callback, so that a SetCallbacks from within it has the last word.
    m_Pressing = true;
    m_PressTime = Engine::Time::Game();
    if (const auto down = m_Callbacks.Down) down();
    // Remembered for OnRelease, so that the press and its release reach the same object.
    m_Pressed = PointedAt<Engine::PressHandler>(target, event);
    m_Pressed.Tell(&Engine::PressHandler::OnPress, event);
}

void GuidePermeatePointer::OnRelease(const Engine::PointerEvent& event) {
    const auto target = m_Target;
    m_Pressing = false;
    if (const auto up = m_Callbacks.Up) up();
    // It may be released elsewhere.
    const auto pressed = std::exchange(m_Pressed, {});
    (pressed ? pressed : PointedAt<Engine::PressHandler>(target, event)).Tell(&Engine::PressHandler::OnRelease, event);
}

void GuidePermeatePointer::Update() {
    if (!m_Pressing || !m_Callbacks.Press || Engine::Time::Game() - m_PressTime <= m_PressInterval) return;
    // Cleared first, so that holding on calls Press only once.
    m_Pressing = false;
    const auto press = m_Callbacks.Press;
    press();
}

// --- The masks

GuideMaskController::Hole GuideMaskController::Around() const {
    const auto corners = m_Target->WorldCorners();
    const Vector2 low(Object().ToLocal(corners[0])), high(Object().ToLocal(corners[2]));
    const Vector2 half = (high - low) / 2.0f;
    // A round hole takes half the diagonal as its radius and so encloses the target: 80 by 60
    // gives halves of 40 and 30 and a radius of 50.
    return {(low + high) / 2.0f, m_Round ? Vector2(glm::length(half)) : half};
}

void GuideMaskController::SetTarget(Engine::Ref<Engine::Rectangle> target) {
    m_Target = std::move(target);
    if (!m_Target) return;
    m_Current = Around();
    // It begins beyond all edges.
    const Engine::Rect all = Node().Area();
    // The distance to the farther edge on each axis. With an area from -400 to 400 and a centre at
    // 100, that is 500.
    const Vector2 reach = glm::max(glm::abs(m_Current.Centre - Vector2(all.x, all.y)),
                                   glm::abs(m_Current.Centre - Vector2(all.Right(), all.Top())));
    // A round hole has to reach the farthest corner: 400 and 300 give 500. The maximum keeps a
    // target larger than the area from starting with too small a hole.
    m_Current.Half = glm::max(m_Current.Half, m_Round ? Vector2(glm::length(reach)) : reach);
    m_ShrinkVelocity = {0, 0};
    Redraw();
}

void GuideMaskController::LateUpdate() {
    if (!m_Target) return;
    constexpr float ShrinkTime = 0.5f;
    Hole next = Around();
    // Only the size is eased; the centre comes straight from Around, so the hole stays on a moving
    // target.
    for (const int axis : {0, 1})
        next.Half[axis] = Engine::SmoothDamp(m_Current.Half[axis], next.Half[axis], m_ShrinkVelocity[axis], ShrinkTime,
                                             Engine::Time::Delta());
    Set(m_Current, next);
}

void GuideMaskController::Draw(const Engine::DrawItem& base, Engine::DrawList& list) {
    if (!m_Target) return;
    // One frame about the hole that reaches over all edges.
    const float border = base.Area.width + base.Area.height;
    // The border grows outwards from the hole. With an area of 800 by 600 it is 1400 wide, and a
    // half of 50 gives a frame of 2900 that leaves 100 open.
    const Vector2 corner = m_Current.Centre - m_Current.Half - border, size = (m_Current.Half + border) * 2.0f;
    Engine::DrawItem frame = base;
    frame.Area = {corner.x, corner.y, size.x, size.y};
    // The inner radius is the outer one less the border: the hole's own for a circle, 0 and thus
    // square corners for a rectangle.
    frame.Radius = border + (m_Round ? m_Current.Half.x : 0);
    frame.Border = border;
    frame.BorderColour = GetColour();
    frame.BorderColour.a *= base.Tint.a;
    // Keeps the inside clear; the fade of the base is already in the border's colour.
    frame.Tint.a = 0;
    list.push_back(std::move(frame));
}

// --- The canvas

void GuideCanvasRenderModeSwitcher::Awake() {
    ListenTo(Events::GuideEvent::GuideBegin, {this, &GuideCanvasRenderModeSwitcher::GuideBegin});
    ListenTo(Events::GuideEvent::GuideEnded, {this, &GuideCanvasRenderModeSwitcher::GuideEnded});
}
void GuideCanvasRenderModeSwitcher::GuideBegin() {
    const auto canvas = Object().GetComponent<Engine::Canvas>();
    if (!canvas) return;
    // Relies on GuideBegin coming once for each guide. A second one before the end would store
    // Screen here and lose the original space.
    m_RenderMode = canvas->RenderSpace();
    canvas->SetRenderSpace(Engine::Canvas::Space::Screen);
}
void GuideCanvasRenderModeSwitcher::GuideEnded() {
    if (const auto canvas = Object().GetComponent<Engine::Canvas>()) canvas->SetRenderSpace(m_RenderMode);
}

}  // namespace Varnok
