/*
 * Follows a target node with a hole and draws darkness around it. LateUpdate works out the hole in
 * the mask's own coordinates, and Draw and the hit test both rely on that one rectangle, so what
 * is seen and what can be clicked agree.
 */
#include "engine/UI/HollowOutMask.h"

namespace Engine {

ENGINE_REGISTER(HollowOutMask, Graphic);

const FieldTable& HollowOutMask::Fields() {
    static const FieldTable fields = StoredFields<HollowOutMask, Graphic>(
        {StoredField<&HollowOutMask::m_target>("Target"), StoredField<&HollowOutMask::m_margin>("Margin"),
         StoredField<&HollowOutMask::m_letsThrough>("LetsThrough")});
    return fields;
}

void HollowOutMask::PointAt(Ref<Rectangle> target) {
    m_target = target;
    // Sets the hole at once, so that it doesn't stay at the old target until the next update.
    LateUpdate();
}

void HollowOutMask::LateUpdate() {
    Rect hole;
    if (m_target && m_target->Object().IsActive()) {
        const auto corners = m_target->WorldCorners();
        const Vector2 low(Object().ToLocal(corners[0])), high(Object().ToLocal(corners[2]));
        const Rect area = Node().Area();
        const Vector2 middle = (low + high) / 2.f;
        // The middle decides: a target scrolled mostly out of the mask gives no hole, and so no
        // mask.
        if (area.Contains(middle))
            hole = {low.x - m_margin, low.y - m_margin, high.x - low.x + 2 * m_margin, high.y - low.y + 2 * m_margin};
    }
    Set(m_hole, hole);
}

void HollowOutMask::Draw(const DrawItem& base, DrawList& list) {
    if (m_hole.width <= 0) return;
    // One frame about the hole that reaches over all edges.
    const float border = base.Area.width + base.Area.height;
    DrawItem frame = base;
    frame.Area = {m_hole.x - border, m_hole.y - border, m_hole.width + 2 * border, m_hole.height + 2 * border};
    // The inner edge of the border has the outer radius less the border's width, which leaves 14
    // for the hole's corners.
    frame.Radius = border + 14;
    frame.Border = border;
    frame.BorderColour = GetColour();
    frame.BorderColour.a *= base.Tint.a;
    frame.Tint.a = 0;
    list.push_back(std::move(frame));
}

}  // namespace Engine
