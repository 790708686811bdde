/*
 * Keeps a number and shows it by moving the anchors of a fill and a handle. Pointer presses and
 * drags go through Follow, which turns a screen point into a value; that and the setters meet in
 * Change, which rounds, stores, redraws and, if asked, tells Changed.
 */
#include "engine/UI/Slider.h"

#include "engine/Core/Numbers.h"
#include "engine/UI/Canvas.h"

namespace Engine {

ENGINE_REGISTER(Slider, Control).Method("SetValue", &Slider::SetValue);

const FieldTable& Slider::Fields() {
    static const FieldTable fields = StoredFields<Slider, Control>(
        {StoredField<&Slider::m_min>("Min"), StoredField<&Slider::m_max>("Max"), StoredField<&Slider::m_value>("Value"),
         StoredField<&Slider::m_whole>("Whole"), StoredField<&Slider::m_upright>("Upright"),
         StoredField<&Slider::m_fill>("Fill"), StoredField<&Slider::m_handle>("Handle")});
    return fields;
}

float Slider::Share() const {
    // An empty or reversed range counts as 0 instead of being divided by.
    return m_max > m_min ? Clamp01((m_value - m_min) / (m_max - m_min)) : 0;
}

void Slider::SetRange(float min, float max) {
    if (min == m_min && max == m_max) return;
    m_min = min;
    m_max = max;
    Show();
}

void Slider::Change(float value, bool tell) {
    // Rounding comes before the comparison, so a drag within the same whole number tells nobody.
    if (m_whole) value = RoundEven(value);
    if (value == m_value) return;
    m_value = value;
    Show();
    // A listener may destroy the slider; the reference lets the firing stop then.
    const Ref<Slider> self(this);
    if (tell) Changed.FireWhile([&] { return static_cast<bool>(self); }, value);
}

void Slider::Show() {
    const int axis = m_upright ? 1 : 0;
    const float share = Share();
    if (const Ref<Rectangle> fill = Part(m_fill, "Fill")) {
        Vector2 end = fill->AnchorMax();
        end[axis] = share;
        fill->SetAnchors(fill->AnchorMin(), end);
    }
    if (const Ref<Rectangle> handle = Part(m_handle, "Handle")) {
        Vector2 low = handle->AnchorMin(), high = handle->AnchorMax();
        // Both anchors get the same share, so the handle keeps its own size and only its place
        // moves.
        low[axis] = high[axis] = share;
        handle->SetAnchors(low, high);
    }
}

void Slider::Follow(const PointerEvent& event) {
    const auto point = ScreenToLocal(Node(), event.Position);
    if (!point || !IsInteractable()) return;
    const Rect area = Node().Area();
    const float share = m_upright ? (point->y - area.y) / area.height : (point->x - area.x) / area.width;
    // Clamping keeps a drag past the end at the end: in a range of 10 to 20, a share of 0.3 gives
    // 13 and one of 1.4 gives 20.
    SetValue(m_min + Clamp01(share) * (m_max - m_min));
}

void Slider::OnPress(const PointerEvent& event) {
    Control::OnPress(event);
    Follow(event);
}
void Slider::OnRelease(const PointerEvent& event) {
    Control::OnRelease(event);
    if (IsInteractable()) Released.Fire();
}

void Slider::ReleaseReferences() {
    Changed.Clear();
    Released.Clear();
    Control::ReleaseReferences();
}

}  // namespace Engine
