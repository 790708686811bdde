#pragma once

#include "engine/UI/Control.h"

namespace Engine {

// A value between two ends. The node "Fill" below it reaches up to the value, and "Handle" stands there; both are
// optional and hang on a node of their own size. Without Interactable it is a progress bar.
class Slider final : public Control, public DragHandler {
public:
    float Value() const { return m_value; }
    void SetValue(float value) { Change(value, true); }
    void SetValueSilently(float value) { Change(value, false); }
    float Min() const { return m_min; }
    float Max() const { return m_max; }
    void SetRange(float min, float max);
    // The value as a part of the range; what shows.
    float Share() const;

    Listeners<void(float value)> Changed;  // also when code sets it
    Listeners<void()> Released;            // by the player

    void Awake() override { Show(); }
    void OnPress(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;
    void OnDragBegin(const PointerEvent& event) override { Follow(event); }
    void OnDrag(const PointerEvent& event) override { Follow(event); }
    void OnDragEnd(const PointerEvent&) override {}
    void ReleaseReferences() override;
    static const FieldTable& Fields();

private:
    void Change(float value, bool tell);
    void Follow(const PointerEvent& event);
    void Show();
    float m_min = 0, m_max = 1, m_value = 0;
    bool m_whole = false, m_upright = false;
    Ref<Rectangle> m_fill, m_handle;
};

}  // namespace Engine
