/*
 * Decides whether a drag moves the item or scrolls the list around it. OnDragBegin chooses by
 * direction, and the later events go to the list or to Lift, Follow and Drop. A scroll can turn
 * into a lift, but a lift never turns back.
 */
#include "game/Screens/Widgets/Draggable.h"

#include "engine/UI/Canvas.h"

namespace VK_UI {

void Draggable::OnDragBegin(const Engine::PointerEvent& event) {
    if (!CanDrag()) return;
    const Engine::Vector2 way = glm::abs(event.Position - event.PressPosition);
    // The list wins only when the move along it is more than twice the move across. In a Down list
    // (10, 25) scrolls, while (10, 15) lifts the item.
    const bool turnsList =
        (InList() == List::Down && way.y > 2 * way.x) || (InList() == List::Sideways && way.x > 2 * way.y);
    m_scrolls = turnsList ? Engine::Pointers::Find<DragHandler>(DraggedNode().Parent(), &m_list) : nullptr;
    if (m_scrolls) return m_scrolls->OnDragBegin(event);
    m_isDragging = true;
    Lift(event);
}

void Draggable::OnDrag(const Engine::PointerEvent& event) {
    if (m_scrolls && m_list) {
        const auto& list = *Engine::Rectangle::Of(m_list->Object());
        const auto place = ScreenToLocal(list, event.Position);
        if (place && list.Area().Contains(*place)) return m_scrolls->OnDrag(event);
        // The pointer has left the list, so its scroll is ended before the item is lifted, and the
        // list won't get a second end.
        std::exchange(m_scrolls, nullptr)->OnDragEnd(event);
        m_isDragging = CanDrag();
        if (m_isDragging) Lift(event);
    }
    if (m_isDragging) Follow(event);
}

void Draggable::OnDragEnd(const Engine::PointerEvent& event) {
    if (const auto scrolls = std::exchange(m_scrolls, nullptr); scrolls && m_list) return scrolls->OnDragEnd(event);
    if (std::exchange(m_isDragging, false)) Drop(event);
}

}  // namespace VK_UI
