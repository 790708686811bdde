#pragma once

#include "engine/Core/Delegate.h"
#include "engine/UI/Pointer.h"

namespace Engine {

// Shows a part of its content, which the player drags or turns with the wheel. The content is the first node below
// "Viewport", which clips it (ClipArea); a content shorter than that stays at its start. A bar is optional: the node
// "Bar" with a node "Handle" in it.
class ScrollView final : public Widget, public DragHandler, public WheelHandler {
public:
    Rectangle* Content() const;
    Rectangle* Viewport() const;
    void SetDirections(bool horizontal, bool vertical) {
        m_horizontal = horizontal;
        m_vertical = vertical;
    }

    // 0 is the left or lower end, 1 the right or upper one.
    Vector2 Position() const;
    void SetPosition(Vector2 position);
    // Lays out the content first, so that what was just added counts.
    void ScrollToEnd();
    void ScrollTo(Vector2 share);  // so that the view begins there, of the content's whole size
    bool IsAtEnd() const;          // of a content that doesn't fit
    // Moves on by so much, right and down. A content that rolls goes on rolling.
    void Shift(Vector2 by);
    Listeners<void(Vector2 position)> Changed;

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    void OnDragBegin(const PointerEvent&) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override { m_isDragged = false; }
    void OnWheel(const PointerEvent& event) override;
    void ReleaseReferences() override;
    static const FieldTable& Fields();

    // Keeps the contents of all views within their ends; the canvas calls this after the layout.
    static void SettleAll();

private:
    Vector2 Room() const;  // how far the content can move
    void MoveTo(Vector2 offset);
    void Settle();
    bool m_horizontal = false, m_vertical = true;
    bool m_isDragged = false;
    Vector2 m_speed{0, 0}, m_told{-1, -1};
    Ref<Rectangle> m_content, m_viewport;
    Ref<Rectangle> m_handle;
};

}  // namespace Engine
