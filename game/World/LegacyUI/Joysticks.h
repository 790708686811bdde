#pragma once

#include "engine/Core/Curve.h"
#include "engine/UI/Pointer.h"
#include "game/Basics/Utilities/GeometryUtils.h"

namespace Varnok {

// A stick on the screen: a press on its area, and where it drags from there, is a direction of up to 1. A finger that
// only rests there leaves it to the first one that moves.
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
                  m_Background, m_Handle, m_Rest)

protected:
    bool IsHeld() const { return m_Finger.has_value(); }
    void SetInput(Engine::Vector2 input);
    virtual void Released() {}

private:
    void ShowBase(bool show);
    void Take(const Engine::PointerEvent& event);
    void Follow(const Engine::PointerEvent& event);

    bool m_FastH = false, m_FastV = false;
    Axis m_Axis = Axis::Both;
    Mode m_Mode;
    float m_HandleRange = 1;    // how far the knob goes, in radii of the base
    float m_Deadzone = 0;       // what is no farther counts as nothing
    float m_MoveThreshold = 1;  // from here on the base follows
    Engine::Ref<Engine::Rectangle> m_Background, m_Handle;
    Engine::Ref<Engine::SceneObject> m_Rest;  // shows where the stick is, while its base doesn't
    Engine::Vector2 m_FixedPosition{0, 0}, m_Input{0, 0};
    std::optional<int64_t> m_Finger;
    bool m_HasSteered = false;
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

// A stick with an arrow that turns where it points.
class PromptJoystick : public JoystickElement {
public:
    void ReleaseReferences() override;

    ENGINE_RECORD_OF(PromptJoystick, JoystickElement, m_Prompt)

protected:
    void UpdatePrompt();

private:
    Engine::Ref<Engine::SceneObject> m_Prompt;
};

// Steers the player's hero, as long as it is held.
class UIEventJoystick : public PromptJoystick {
public:
    void Update() override;

    ENGINE_RECORD_OF(UIEventJoystick, PromptJoystick, m_Plane)

protected:
    void Released() override { Stop(); }

private:
    void Stop();

    AxisPair m_Plane = AxisPair::XY;
};
class UIEventVariableJoystick final : public UIEventJoystick {};

// Moves a PlayerController, as long as it is held.
class UIOrcaJoystick final : public PromptJoystick {
public:
    void Update() override;

    AxisPair m_Plane = AxisPair::XY;
    ENGINE_RECORD_OF(UIOrcaJoystick, PromptJoystick, m_Plane)

private:
    void Released() override;
};

// A stick that points at a place of the screen, from its middle to its edges.
class AimJoystick : public PromptJoystick {
public:
    // How much farther it reaches on its way from an axis (0) to a diagonal (1). At 1 it reaches the corners.
    std::vector<Engine::Curve::Key> m_Curve;
    ENGINE_RECORD_OF(AimJoystick, PromptJoystick, m_Curve)

protected:
    Engine::Vector2 Aim() const;  // in pixels
};

// Moves the place that the player sends his units to.
class UIBoidTargetJoystick final : public AimJoystick {
public:
    void Update() override;
};

// Sends them where the player taps.
class UIDestinationClicker final : public Engine::Component {
public:
    void Update() override;

    float m_Z = 0;  // how far in front of the camera that is
    ENGINE_RECORD(UIDestinationClicker, m_Z)
};

}  // namespace Varnok
