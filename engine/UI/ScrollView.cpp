/*
 * Moves a content rectangle inside a viewport and keeps a scroll bar's handle in step. Drag,
 * wheel, rolling and the setters end in MoveTo, which clamps the offset to Room, moves the content
 * and fires Changed when Position has become another. The offset is the content's corner negated,
 * so it grows to the right and downwards, while Position counts upwards vertically. Enabled views
 * stand in s_running, so that SettleAll can bring them back within their ends once a layout has
 * changed sizes.
 */
#include "engine/UI/ScrollView.h"

#include "engine/Core/Time.h"
#include "engine/UI/Canvas.h"

namespace Engine {

ENGINE_REGISTER(ScrollView, Widget);

const FieldTable& ScrollView::Fields() {
    static const FieldTable fields(
        {StoredField<&ScrollView::m_horizontal>("Horizontal"), StoredField<&ScrollView::m_vertical>("Vertical"),
         StoredField<&ScrollView::m_content>("Content"), StoredField<&ScrollView::m_viewport>("Viewport"),
         StoredField<&ScrollView::m_handle>("Handle")});
    return fields;
}

namespace {
std::vector<ScrollView*> s_running;
constexpr float WheelStep = 120;
}  // namespace

void ScrollView::OnEnable() {
    Widget::OnEnable();
    s_running.push_back(this);
}
void ScrollView::OnDisable() {
    std::erase(s_running, this);
    // A view that is enabled again must not go on with the old drag or roll.
    m_isDragged = false;
    m_speed = {0, 0};
    Widget::OnDisable();
}
void ScrollView::SettleAll() {
    // Settle can fire Changed, and a listener may enable or disable views; an index, checked
    // against the size each time, survives that where an iterator would not.
    for (size_t i = 0; i < s_running.size(); ++i) s_running[i]->Settle();
}

Rectangle* ScrollView::Viewport() const {
    if (m_viewport) return m_viewport.Get();
    const Ref<SceneObject> node = Object().Find("Viewport");
    return node ? Rectangle::Of(*node) : &Node();
}
Rectangle* ScrollView::Content() const {
    if (m_content) return m_content.Get();
    const SceneObject& viewport = Viewport()->Object();
    return viewport.ChildCount() > 0 ? Rectangle::Of(viewport.Child(0)) : nullptr;
}

Vector2 ScrollView::Room() const {
    const Rectangle* content = Content();
    return content ? glm::max(content->Size() - Viewport()->Size(), Vector2(0, 0)) : Vector2(0, 0);
}

Vector2 ScrollView::Position() const {
    const Rectangle* content = Content();
    if (!content) return {0, 1};
    const Vector2 room = Room(), offset = -content->Corner();
    // With a content of 1000 in a view of 400 the room is 600, and an offset of 150 gives 1 - 150
    // / 600 = 0.75. A direction without room reports its start: 0 across, 1 upright.
    return {room.x > 0 ? offset.x / room.x : 0, room.y > 0 ? 1 - offset.y / room.y : 1};
}
void ScrollView::SetPosition(Vector2 position) {
    const Vector2 room = Room();
    m_speed = {0, 0};
    MoveTo({position.x * room.x, (1 - position.y) * room.y});
}
void ScrollView::ScrollToEnd() {
    Node().LayOut();
    SetPosition({1, 0});
}
void ScrollView::ScrollTo(Vector2 share) {
    Node().LayOut();
    m_speed = {0, 0};
    // The share is of the whole content, not of the room: 0.5 of 1000 is an offset of 500, while
    // 0.8 would be 800 and MoveTo stops it at a room of 600.
    if (const Rectangle* content = Content()) MoveTo(content->Size() * share);
}
bool ScrollView::IsAtEnd() const {
    const Vector2 room = Room(), position = Position();
    return (m_vertical && room.y > 0 && position.y < 0.001f) || (m_horizontal && room.x > 0 && position.x > 0.999f);
}
void ScrollView::Shift(Vector2 by) {
    if (const Rectangle* content = Content()) MoveTo(-content->Corner() + by);
}

void ScrollView::MoveTo(Vector2 offset) {
    Rectangle* content = Content();
    if (!content) return;
    content->SetCorner(-glm::clamp(offset, Vector2(0, 0), Room()));
    const Vector2 position = Position();
    // m_told starts at -1, which no clamped position equals, so the first move is told even if it
    // stays at the start. It is stored before firing, so a listener that scrolls again is compared
    // with the new value.
    if (position == m_told) return;
    m_told = position;
    Changed.Fire(position);
}

void ScrollView::Settle() {
    Rectangle* content = Content();
    if (!content) return;
    const Vector2 room = Room(), offset = -content->Corner(), good = glm::clamp(offset, Vector2(0, 0), room);
    if (offset != good) MoveTo(good);

    if (!m_handle) {
        const Ref<SceneObject> handle = Object().Find("Bar/Handle");
        if (!handle) return;
        m_handle = handle->GetComponent<Rectangle>();
    }
    const int axis = m_vertical ? 1 : 0;
    // For a content of 1000, a view of 400 and an offset of 150, shown is 0.4 and start 0.15; an
    // upright handle then spans 1 - 0.15 - 0.4 = 0.45 up to 0.85. The lower bound of 1 keeps an
    // empty content from dividing by zero.
    const float whole = std::max(content->Size()[axis], 1.0f), shown = std::min(1.0f, Viewport()->Size()[axis] / whole),
                start = good[axis] / whole;
    Vector2 low(0, 0), high(1, 1);
    low[axis] = m_vertical ? 1 - start - shown : start;
    high[axis] = low[axis] + shown;
    m_handle->SetAnchors(low, high);
    m_handle->Object().SetActive(shown < 1);
}

void ScrollView::OnDragBegin(const PointerEvent&) {
    m_isDragged = true;
    m_speed = {0, 0};
}

void ScrollView::OnDrag(const PointerEvent& event) {
    // Pointer movement is divided by the node's scale to become the content's own units; the tiny
    // minimum avoids dividing by zero.
    const float scale = std::max(Object().Scale().x, 1e-6f);
    const Vector2 move = Vector2(m_horizontal ? -event.Movement.x : 0, m_vertical ? event.Movement.y : 0) / scale;
    Shift(move);
    const float seconds = Time::UnscaledDelta();
    // Half the old speed and half that of this event, which evens out jerks: from rest, 10 units
    // in 0.02 seconds give 250, and the same again 375.
    if (seconds > 0) m_speed = m_speed * 0.5f + move / seconds * 0.5f;
}

void ScrollView::OnWheel(const PointerEvent& event) {
    const Vector2 way = Vector2(event.Wheel.x, -event.Wheel.y) * WheelStep;
    if (m_horizontal && way.x != 0) Shift({way.x, 0});
    if (way.y == 0) return;
    // Downwards it turns the nearest view that goes there, and where none does, one that goes sideways.
    for (const SceneObject* at = &Object(); at; at = at->Parent())
        if (const auto view = at->GetComponent<ScrollView>();
            view && view->IsRunning() && view->m_vertical && view->Room().y > 0)
            return view->Shift({0, way.y});
    if (m_horizontal) Shift({way.y, 0});
}

// Rolls on after a drag.
void ScrollView::LateUpdate() {
    if (m_speed == Vector2(0, 0)) return;
    const float seconds = Time::UnscaledDelta();
    if (!m_isDragged) Shift(m_speed * seconds);
    // The exponential makes the slowing independent of the frame rate. While the pointer is down
    // the speed fades faster, so holding still before letting go leaves little roll. The cut-off
    // below ends a fade that would otherwise never reach zero.
    m_speed *= std::exp(-seconds * (m_isDragged ? 12.0f : 4.0f));
    if (glm::length(m_speed) < 5) m_speed = {0, 0};
}

void ScrollView::ReleaseReferences() {
    Changed.Clear();
    Widget::ReleaseReferences();
}

}  // namespace Engine
