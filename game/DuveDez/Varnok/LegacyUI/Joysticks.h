#pragma once

#include "engine/UI/Pointer.h"

namespace Varnok {

ENGINE_ENUM(AxisPair, int32_t, XY = 0, XZ = 1, YZ = 2)  // the plane of a direction

// A stick on the screen: a press on its area, and where it drags from there, is a direction of up to 1.
class JoystickElement : public Engine::Component, public Engine::PressHandler, public Engine::DragHandler {
public:
    ENGINE_NESTED_ENUM(Axis, int32_t, Both = 0, Horizontal = 1, Vertical = 2)
    // Its base stands where the template has it; comes to the finger; or comes to it, and follows it.
    ENGINE_NESTED_ENUM(Mode, int32_t, Fixed = 0, Floating = 1, Movement = 2)

    explicit JoystickElement(Mode mode = Mode::Fixed) : m_Mode(mode) {}

    float Horizontal() const { return m_FastH ? ConvertFast(m_Input.x, Axis::Horizontal) : m_Input.x; }
    float Vertical() const { return m_FastV ? ConvertFast(m_Input.y, Axis::Vertical) : m_Input.y; }
    Engine::Vector2 Direction() const { return {Horizontal(), Vertical()}; }
    // -1, 0 or 1: one of eight directions.
    float ConvertFast(float value, Axis axis) const;
    void SetMode(Mode mode);

    void Awake() override;
    void OnDisable() override;
    void ReleaseReferences() override;
    void OnPress(const Engine::PointerEvent& event) override;
    void OnRelease(const Engine::PointerEvent& event) override;
    void OnDragBegin(const Engine::PointerEvent& event) override { OnDrag(event); }
    void OnDrag(const Engine::PointerEvent& event) override;
    void OnDragEnd(const Engine::PointerEvent&) override {}

    ENGINE_RECORD(JoystickElement, m_FastH, m_FastV, m_Axis, m_Mode, m_HandleRange, m_Deadzone, m_MoveThreshold,
                  m_Background, m_Handle)

protected:
    bool IsHeld() const { return m_Finger.has_value(); }
    void SetInput(Engine::Vector2 input);
    virtual void Released() {}

private:
    void ShowBase(bool show);
    void Follow(const Engine::PointerEvent& event);

    bool m_FastH = false, m_FastV = false;
    Axis m_Axis = Axis::Both;
    Mode m_Mode;
    float m_HandleRange = 1;    // how far the knob goes, in radii of the base
    float m_Deadzone = 0;       // what is no farther counts as nothing
    float m_MoveThreshold = 1;  // from here on the base follows
    Engine::Ref<Engine::Rectangle> m_Background, m_Handle;
    Engine::Vector2 m_FixedPosition{0, 0}, m_Input{0, 0};
    std::optional<int64_t> m_Finger;
};

class FixedJoystick final : public JoystickElement {};
class FloatingJoystick final : public JoystickElement {
public:
    FloatingJoystick() : JoystickElement(Mode::Floating) {}
};
class MovementJoystick final : public JoystickElement {
public:
    MovementJoystick() : JoystickElement(Mode::Movement) {}
};
class VariableJoystick final : public JoystickElement {};

// Steers the player's hero, as long as it is held. Without a finger on it, the keyboard does.
class UIEventJoystick : public JoystickElement {
public:
    void Update() override;
    void ReleaseReferences() override;

    ENGINE_RECORD_OF(UIEventJoystick, JoystickElement, m_Plane, m_Prompt)

protected:
    void Released() override { Stop(); }

private:
    void Stop();
    float CalculateAngle() const;

    AxisPair m_Plane = AxisPair::XY;
    Engine::Ref<Engine::SceneObject> m_Prompt;  // an arrow
    bool m_Steers = false, m_ByKeys = false;
};
class UIEventVariableJoystick final : public UIEventJoystick {};

}  // namespace Varnok
