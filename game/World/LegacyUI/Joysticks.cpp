/*
 * Turns a finger's press and drags into a direction, which the sticks below send on to the hero, a
 * PlayerController or the units' destination. Take binds a finger and places the base, Follow
 * measures the finger against the base, and SetInput stores the result and moves the knob. The
 * subclasses read Direction in Update while the stick is held, and Released lets them stop. Awake
 * has to run before SetMode, since it stores the position that a fixed base returns to. The
 * clicker at the end works without a stick.
 */
#include "game/World/LegacyUI/Joysticks.h"

#include "engine/App/Application.h"
#include "engine/Input/Input.h"
#include "engine/UI/Canvas.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Movement/DestinationManager.h"
#include "game/World/Units/PlayerController.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {

using Engine::PointerEvent, Engine::Rectangle, Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(JoystickElement, Engine::Component);
ENGINE_REGISTER(FixedJoystick, JoystickElement);
ENGINE_REGISTER(FloatingJoystick, JoystickElement);
ENGINE_REGISTER(MovementJoystick, JoystickElement);
ENGINE_REGISTER(VariableJoystick, JoystickElement);
ENGINE_REGISTER(PromptJoystick, JoystickElement);
ENGINE_REGISTER(UIEventJoystick, PromptJoystick);
ENGINE_REGISTER(UIEventVariableJoystick, UIEventJoystick);
ENGINE_REGISTER(UIOrcaJoystick, PromptJoystick);
ENGINE_REGISTER(AimJoystick, PromptJoystick);
ENGINE_REGISTER(UIBoidTargetJoystick, AimJoystick);
ENGINE_REGISTER(UIDestinationClicker, Engine::Component);

void JoystickElement::Awake() {
    if (!Object().GetComponentInParent<Engine::Canvas>())
        LogManager::Error("Joystick element is not placed inside a canvas!");
    for (float* length : {&m_HandleRange, &m_Deadzone, &m_MoveThreshold}) *length = std::abs(*length);
    if (m_Background) {
        // It is placed by its middle from now on.
        const Vector2 middle =
            m_Background->AnchoredPosition() + (Vector2(0.5f) - m_Background->Pivot()) * m_Background->Size();
        // A new pivot alone would shift the base, so its position changes with it: at (100, 100)
        // with pivot (0, 0) and size (200, 200) the middle is (200, 200).
        m_Background->SetPivot(Vector2(0.5f));
        m_Background->SetAnchoredPosition(middle);
        m_FixedPosition = middle;
    }
    SetMode(m_Mode);
}
void JoystickElement::OnDisable() {
    // Letting go here zeroes the input and runs Released, so a stick that is disabled while held
    // doesn't go on steering. OnRelease needs no more than the id.
    if (IsHeld()) OnRelease({.Id = *m_Finger});
}
void JoystickElement::ReleaseReferences() {
    m_Background = m_Handle = {};
    m_Rest = {};
}

void JoystickElement::SetMode(Mode mode) {
    m_Mode = mode;
    if (mode == Mode::Fixed && m_Background) m_Background->SetAnchoredPosition(m_FixedPosition);
    ShowBase(mode == Mode::Fixed);
}
void JoystickElement::ShowBase(bool show) {
    if (m_Background) m_Background->Object().SetActive(show);
    if (m_Rest) m_Rest->SetActive(!show);
}

// --- The finger; a second one changes nothing, unless the first only rests

void JoystickElement::Take(const PointerEvent& event) {
    m_Finger = event.Id;
    m_HasSteered = false;
    const Rectangle* area = Rectangle::Of(Object());
    if (m_Mode != Mode::Fixed && m_Background && area) {
        // The point is measured from the area's pivot, but the base from its anchor. With the
        // anchor at (0, 0), the pivot at (0.5, 0.5) and an area of (400, 400), the point (-50,
        // -50) becomes (150, 150). The press position is used, so the way dragged since then
        // already counts.
        if (const auto point = ScreenToLocal(*area, event.PressPosition, event.PressCamera))
            m_Background->SetAnchoredPosition(*point - (m_Background->AnchorMax() - area->Pivot()) * area->Size());
        ShowBase(true);
    }
}
void JoystickElement::OnPress(const PointerEvent& event) {
    if (IsHeld()) return;
    Take(event);
    Follow(event);
}
void JoystickElement::OnDrag(const PointerEvent& event) {
    // Another finger takes over if none holds the stick or the holder hasn't steered yet.
    // IsRunning keeps a finger that is still dragging from taking a stick that was disabled.
    if (event.Id != m_Finger && !(IsHeld() && m_HasSteered) && IsRunning()) Take(event);
    if (event.Id == m_Finger) Follow(event);
}
void JoystickElement::OnRelease(const PointerEvent& event) {
    if (event.Id != m_Finger) return;
    // The finger is cleared first and the input zeroed before Released, so subclasses find the
    // stick free and centred there.
    m_Finger.reset();
    ShowBase(m_Mode == Mode::Fixed);
    SetInput({0, 0});
    Released();
}

void JoystickElement::Follow(const PointerEvent& event) {
    if (!m_Background) return;
    const auto point = ScreenToLocal(*m_Background, event.Position, event.PressCamera);
    const Vector2 radius = m_Background->Size() * 0.5f;
    if (!point || radius.x <= 0 || radius.y <= 0) return;
    // In radii of the base: on a base 200 wide, a finger 50 right of the centre gives x = 0.5.
    Vector2 input = (*point - m_Background->Area().Centre()) / radius;
    // The locked axis is dropped before the length is taken, so it counts neither for the dead
    // zone nor for the threshold.
    if (m_Axis == Axis::Vertical) input.x = 0;
    if (m_Axis == Axis::Horizontal) input.y = 0;
    const float length = glm::length(input);
    // The base moves by the excess only: at length 1.5, threshold 1 and radius 100 it follows by
    // 50. The threshold isn't negative after Awake, so the length divided by is above zero.
    if (m_Mode == Mode::Movement && length > m_MoveThreshold)
        m_Background->SetAnchoredPosition(m_Background->AnchoredPosition()
                                          + input / length * (length - m_MoveThreshold) * radius);
    // Longer inputs are cut to length 1, so (3, 4) becomes (0.6, 0.8), while shorter ones keep
    // their length.
    SetInput(length <= m_Deadzone ? Vector2(0, 0) : input / std::max(length, 1.f));
}

void JoystickElement::SetInput(Vector2 input) {
    m_Input = input;
    // Stays set until the next Take, so a finger that steered and came back to the middle keeps
    // the stick.
    m_HasSteered |= input != Vector2(0, 0);
    if (m_Handle && m_Background) m_Handle->SetAnchoredPosition(input * m_Background->Size() * 0.5f * m_HandleRange);
}

float JoystickElement::ConvertFast(float value, Axis axis) const {
    if (value == 0) return 0;
    const float sign = value > 0 ? 1 : -1;
    if (m_Axis != Axis::Both) return sign;
    // 0 is up, 90 level and 180 down. Each axis is silent within 22.5 degrees of the other: (0.1,
    // 0.9) lies about 6 degrees from up and gives only vertical, (0.6, 0.8) about 37 and gives
    // both.
    const float fromUp = glm::degrees(std::atan2(std::abs(m_Input.x), m_Input.y));
    if (axis == Axis::Horizontal) return fromUp < 22.5f || fromUp > 157.5f ? 0 : sign;
    if (axis == Axis::Vertical) return fromUp > 67.5f && fromUp < 112.5f ? 0 : sign;
    return value;
}

// --- The arrow

void PromptJoystick::UpdatePrompt() {
    if (!m_Prompt) return;
    // Negating both parts adds the half turn for that: a stick to the right turns the arrow by 180
    // degrees.
    const float angle = glm::degrees(std::atan2(-Vertical(), -Horizontal()));  // its tip is on its left
    m_Prompt->SetLocalRotation(Engine::FromEuler({0, 0, angle}));
}
void PromptJoystick::ReleaseReferences() {
    JoystickElement::ReleaseReferences();
    m_Prompt = {};
}

// --- The hero

namespace {

bool IsCentred(Vector2 stick) {
    return std::abs(stick.x) < 1e-5f && std::abs(stick.y) < 1e-5f;
}
Vector3 InWorld(AxisPair plane, Vector2 stick) {
    return plane == AxisPair::XY   ? Vector3(stick, 0)
           : plane == AxisPair::XZ ? Vector3(stick.x, 0, stick.y)
                                   : Vector3(0, stick.y, stick.x);
}

}  // namespace

void UIEventJoystick::Update() {
    if (!IsHeld()) return;
    const Vector2 stick = Direction();
    // A held stick in the middle sends Stop in every frame, and the arrow keeps its last angle.
    if (IsCentred(stick)) return Stop();
    const Vector3 direction = InWorld(m_Plane, stick);
    // Only the event carries the factor dirSignal; SyncJoystick gets the plain direction.
    EventDispatcher::TriggerEvent(Events::JoystickEvent::Movement, direction * PlayerSelfDatabase::dirSignal);
    PlayerSelfDatabase::SyncJoystick(direction);
    UpdatePrompt();
}

void UIEventJoystick::Stop() {
    EventDispatcher::TriggerEvent(Events::JoystickEvent::Stop);
    PlayerSelfDatabase::SyncJoystick({0, 0, 0});
}

// --- Others

void UIOrcaJoystick::Update() {
    const Vector2 stick = Direction();
    // Unlike UIEventJoystick, a centred stick sends nothing here; the player is told only on
    // release.
    if (!IsHeld() || IsCentred(stick)) return;
    const Vector3 direction = InWorld(m_Plane, stick);
    EventDispatcher::TriggerEvent(Events::JoystickEvent::Movement, direction);
    if (const auto player = PlayerController::Instance()) player->Movement(direction);
    UpdatePrompt();
}
void UIOrcaJoystick::Released() {
    if (const auto player = PlayerController::Instance()) player->AnimMovement({});
}

Vector2 AimJoystick::Aim() const {
    const Vector2 way = Direction(), half = Engine::Canvas::ScreenSize() * 0.5f;
    // Straight up would be 90 degrees, but 0 gives the same diagonal of 0 and avoids dividing by
    // zero.
    const float fromAxis = way.x == 0 ? 0 : glm::degrees(std::atan(std::abs(way.y / way.x)));
    const float diagonal = 1 - std::abs(fromAxis - 45) / 45;
    // On a screen of 1920 by 1080, a full push at 45 degrees with a curve value of 1 gives 0.707 *
    // 1.414 of each half, about (960, 540): the corner. The clamp below holds larger curve values
    // on the screen.
    const Vector2 offset = way * half * (1 + 0.414f * Engine::Curve(m_Curve).Evaluate(diagonal));
    return half + glm::clamp(offset, -half, half);
}

void UIBoidTargetJoystick::Update() {
    if (!IsHeld()) return;
    // A held stick in the middle aims at the middle of the screen. Nothing is sent on release, so
    // the last target stands.
    DestinationManager::SetTarget(Vector3(Aim(), 0));
    UpdatePrompt();
}

void UIDestinationClicker::Update() {
    const Engine::Input& player = Engine::Application::Player();
    const auto camera = CameraManager::MainCamera();
    if (camera && player[Engine::PointerButton::Left].Up)
        DestinationManager::SetTarget(camera->Current().ScreenToWorld(Vector3(player.Pointer, m_Z)));
}

}  // namespace Varnok
