/*
 * Moves and zooms the main camera over a rectangular area of ground in answer to touches, the
 * mouse and camera events, and lets it glide on after a drag. Awake reads the settings, OnEnable
 * works out the limits and starts listening, and LateUpdate handles input before the glide, which
 * goes on from the velocity of the last drag. Drag and glide steps are clamped to limits that
 * depend on the view, so a change of view has to be followed by CalculateViewRange.
 */
#include "game/World/LegacyUI/CameraInertiaMove.h"

#include "engine/App/Application.h"
#include "engine/Core/Time.h"
#include "engine/Input/Input.h"
#include "engine/Tween/Tween.h"
#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/LegacyUI/InputManager.h"
#include "game/World/LegacyUI/UILayerManager.h"

namespace Varnok {

ENGINE_REGISTER(CameraInertiaMove, Engine::Component);

namespace {

constexpr float Root2 = 1.41421356f;
// Stands for a length of 0.01: on the screen when a drag is tested, in the world for a step of the
// glide.
constexpr float LeastMovement = 0.0001f;  // squared
constexpr float LeastZoom = 0.001f;
constexpr float GlideTime = 1;
constexpr float WheelNotch = 0.1f;  // what zooming was tuned for

float Tangent(float degrees) {
    return std::tan(degrees * Engine::DegreesToRadians);
}

}  // namespace

void CameraInertiaMove::Awake() {
    m_Camera = Object().GetComponent<Engine::CameraView>();
    m_Origin = Object().Position();
    const Engine::Vector3 angles = Object().LocalAngles();
    // A camera tilted by 45 degrees and turned to 315 gets limits of its own. A turn given as -45
    // wouldn't match.
    m_Two45 = std::abs(angles.x - 45) < 0.01f && std::abs(angles.y - 315) < 0.01f;
    if (m_Camera) CameraManager::SetMainCamera(m_Camera);
    const Data::CameraCommonData* data = Data::CameraCommonData::GetData();
    if (!data) return;
    m_HalfSizeX = data->defaultSizeX * 0.5f;
    m_HalfSizeZ = data->defaultSizeZ * 0.5f;
    m_ViewFactor = data->viewFactor;
    m_InertiaPower = data->inertiaPower;
    m_TouchInterval = data->touchInterval;
    // An orthographic camera gets no largest view here; in the 45 degree mode Resize derives it
    // from the area.
    if (!m_Camera || m_Camera->Orthographic) {
        m_ViewMin = data->orthographicViewMin;
    } else {
        m_ViewMin = data->perspectiveViewMin;
        m_ViewMax = data->perspectiveViewMax;
    }
}

void CameraInertiaMove::OnEnable() {
    // Enabling also sets an orthographic camera in the 45 degree mode back to its widest view.
    Resize(static_cast<int32_t>(m_HalfSizeX) * 2, static_cast<int32_t>(m_HalfSizeZ) * 2);
    using namespace Events;
    EventDispatcher::AddEventListener(CameraEvent::MoveOn, {this, &CameraInertiaMove::MoveOn});
    EventDispatcher::AddEventListener(CameraEvent::MoveOff, {this, &CameraInertiaMove::MoveOff});
    EventDispatcher::AddEventListener(CameraEvent::ReturnOrigin, {this, &CameraInertiaMove::ReturnOrigin});
    EventDispatcher::AddEventListener(CameraEvent::Resize, {this, &CameraInertiaMove::Resize});
    EventDispatcher::AddEventListener(CameraEvent::Asymptotic, {this, &CameraInertiaMove::Asymptotic});
}

void CameraInertiaMove::OnDisable() {
    using namespace Events;
    EventDispatcher::RemoveEventListener(CameraEvent::MoveOn, {this, &CameraInertiaMove::MoveOn});
    EventDispatcher::RemoveEventListener(CameraEvent::MoveOff, {this, &CameraInertiaMove::MoveOff});
    EventDispatcher::RemoveEventListener(CameraEvent::ReturnOrigin, {this, &CameraInertiaMove::ReturnOrigin});
    EventDispatcher::RemoveEventListener(CameraEvent::Resize, {this, &CameraInertiaMove::Resize});
    EventDispatcher::RemoveEventListener(CameraEvent::Asymptotic, {this, &CameraInertiaMove::Asymptotic});
    InputManager::UnsetDrag();
}

void CameraInertiaMove::MoveOff() {
    m_Move = false;
    // Without this a glide would only be held up while m_Move is off, and go on at the next
    // MoveOn.
    StopGlide();
}

void CameraInertiaMove::ReturnOrigin() {
    Object().SetPosition(m_Origin);
}

float CameraInertiaMove::View() const {
    return m_Camera->Orthographic ? m_Camera->Size : m_Camera->FieldOfView;
}
void CameraInertiaMove::SetView(float view) {
    (m_Camera->Orthographic ? m_Camera->Size : m_Camera->FieldOfView) = view;
}

void CameraInertiaMove::Resize(int32_t sizeX, int32_t sizeZ) {
    m_HalfSizeX = static_cast<float>(sizeX) * 0.5f;
    m_HalfSizeZ = static_cast<float>(sizeZ) * 0.5f;
    if (!m_Camera) return;
    if (m_Two45 && m_Camera->Orthographic) {
        // Dividing by the aspect turns the width into a height that can be compared with the
        // depth. With halves of 50 and 40 and an aspect of 2, seen is min(25, 40) = 25 and
        // m_ViewMax about 8.84.
        const float seen = std::min(m_HalfSizeX / m_Camera->Current().Aspect(), m_HalfSizeZ);
        m_ViewMax = seen / Root2 * 0.5f;
        // Must be set before CalculateViewRange, which reads it.
        m_Camera->Size = m_ViewMax;
    }
    CalculateViewRange();
    Log();
}

void CameraInertiaMove::CalculateViewRange() {
    const float aspect = m_Camera->Current().Aspect();
    if (m_Two45) {
        if (!m_Camera->Orthographic) return;
        // A Size of 10 and an aspect of 2 give a height of 14.14 and a width of 28.28. With halves
        // of 50, x may then go from -7.57 to 42.93 and z from -39.39 to 14.64.
        const float height = Root2 * m_Camera->Size, width = height * aspect;
        m_LimitMinX = 1.5f * width - m_HalfSizeX;
        m_LimitMaxX = m_HalfSizeX - 0.25f * width;
        m_LimitMinZ = 0.75f * height - m_HalfSizeZ;
        m_LimitMaxZ = m_HalfSizeZ - 2.5f * height;
        return;
    }
    if (!m_Camera->Orthographic) {
        const float half = m_Camera->FieldOfView / 2, height = std::abs(Object().Position().y);
        // Half the width seen from this height is taken off the area. At a height of 20, a field
        // of view of 60 degrees and an aspect of 2 it is 23.09, which leaves 26.91 of a half size
        // of 50.
        float side = m_HalfSizeX - height * Tangent(half) * aspect;
        if (side < 0) {
            LogManager::FormatError("Perspective view maxFov {0} is set too large!", m_Camera->FieldOfView);
            side = -side;
        }
        m_LimitMinX = -side;
        m_LimitMaxX = side;
        // The angle between straight down and the line of sight. With a tilt of 60 and a field of
        // view of 40 it is 30, and the edges of the view lie at 10 and 50 degrees. From a height
        // of 20 over a half size of 50, z may go from about -53.5 to 26.2.
        const float down = 90 - Object().LocalAngles().x;
        m_LimitMinZ = -(height * Tangent(down - half) + m_HalfSizeZ);
        m_LimitMaxZ = m_HalfSizeZ - height * Tangent(down + half);
    }
    ClampPosition();
}

// With a range of 10 to 60 the view runs from 54 to 15. Dragging is off meanwhile, the limits are
// renewed only at the end, and without movable it takes a MoveOn event to let the player move the
// camera again.
void CameraInertiaMove::Asymptotic(float time, bool movable) {
    if (!m_Camera) return;
    MoveOff();
    ReturnOrigin();
    const Engine::Ref<CameraInertiaMove> self(this);
    Engine::Tweens::Start(this, m_ViewMax * 0.9f, m_ViewMin * 1.5f, time, Engine::TweenClock::Real,
                          [self](float view) { self->SetView(view); },
                          {.Ease = Engine::Ease::Linear, .OnComplete = [self, movable] {
                               self->CalculateViewRange();
                               if (movable) self->MoveOn();
                           }});
}

void CameraInertiaMove::Log() const {
    const Engine::Vector3 angles = Object().LocalAngles();
    LogManager::FormatInfo("CameraIncline: EulerX={0} EulerY={1} PosY={2} Projection={3} Two45Mode={4}", angles.x,
                           angles.y, Object().Position().y,
                           m_Camera && !m_Camera->Orthographic ? "Perspective" : "Orthographic", m_Two45);
    LogManager::FormatInfo("CameraRange: Size=({0} x {1}) View=({2} -> {3}) Width=({4} -> {5}) Height=({6} -> {7})",
                           m_HalfSizeX * 2, m_HalfSizeZ * 2, m_ViewMin, m_ViewMax, m_LimitMinX, m_LimitMaxX,
                           m_LimitMinZ, m_LimitMaxZ);
}

void CameraInertiaMove::LateUpdate() {
    // The glide waits as well while one of these holds, since its time advances only in Glide.
    if (!m_Move || !m_Camera || UILayerManager::CheckUIRaycast() || InputManager::IsDragging(this)) return;
    HandleInput();
    Glide();
}

void CameraInertiaMove::HandleInput() {
    const Engine::Input& player = Engine::Application::Player();
    if (player.Touches.size() > 1) {
        const Engine::Touch &a = player.Touches[0], &b = player.Touches[1];
        StopGlide();
        // The old distance minus the new one: fingers that go from 100 to 130 apart give -30,
        // which narrows the view when m_ViewFactor is positive.
        return Zoom(glm::distance(a.Position - a.Movement, b.Position - b.Movement)
                    - glm::distance(a.Position, b.Position));
    }
    if (player.Touches.size() == 1) {
        const Engine::Touch& touch = player.Touches[0];
        if (touch.Phase == Engine::TouchPhase::Began) m_DownPosition = touch.Position;
        if (touch.Phase == Engine::TouchPhase::Moved) Drag(touch.Position - touch.Movement, touch.Position);
        if (touch.Phase == Engine::TouchPhase::Ended) EndDrag();
        return;
    }
    // A wheel movement of 1 becomes -20, the same as two fingers spreading by 20.
    if (player.Wheel.y != 0) return Zoom(player.Wheel.y * -200 * WheelNotch);
    const auto& button = player[Engine::PointerButton::Left];
    if (button.Down)
        m_DownPosition = player.Pointer;
    else if (button.Up)
        EndDrag();
    else if (button.Held)
        Drag(m_DownPosition, player.Pointer);
}

void CameraInertiaMove::Zoom(float change) {
    if (std::abs(change) <= 0.01f) return;
    const float view = std::clamp(View() + change * m_ViewFactor, m_ViewMin, m_ViewMax);
    // At either end of the range the clamped view equals the current one, and there is nothing to
    // work out again.
    if (std::abs(view - View()) <= LeastZoom) return;
    SetView(view);
    CalculateViewRange();
}

std::optional<Engine::Vector3> CameraInertiaMove::GroundAt(Engine::Vector2 screenPoint) const {
    const auto ray = m_Camera->Current().ScreenRay(screenPoint);
    if (ray.Direction.y == 0) return {};
    // The ground is the plane y = 0. From a height of 10, a direction with a y of -0.5 meets it at
    // a distance of 20. A negative distance means that it lies behind the camera.
    const float distance = -ray.Origin.y / ray.Direction.y;
    if (distance < 0 || distance > m_Camera->Far) return {};
    return ray.Origin + ray.Direction * distance;
}

void CameraInertiaMove::Drag(Engine::Vector2 from, Engine::Vector2 to) {
    const Engine::Vector2 movement = to - from;
    if (glm::dot(movement, movement) <= LeastMovement) return;
    InputManager::DragOn(this);
    // What lies under the finger stays there.
    const auto start = GroundAt(from), end = GroundAt(to);
    if (!start || !end) return;
    // The camera goes against the finger, hence start minus end. This is the way of one frame, not
    // a speed per second, and Glide begins with the same step.
    m_Velocity = *start - *end;
    m_Velocity.y = 0;
    MoveBy(m_Velocity);
    // The mouse is measured from here, so the start has to follow it; otherwise each frame would
    // add the whole way again.
    m_DownPosition = to;
}

void CameraInertiaMove::EndDrag() {
    InputManager::DragOff();
    // A negative interval turns the glide off; otherwise at least that much game time lies between
    // the starts of two glides.
    if (m_Inertia || m_TouchInterval < 0 || Engine::Time::Game() < m_NextGlide) return;
    m_NextGlide = Engine::Time::Game() + m_TouchInterval;
    m_Inertia = true;
}

void CameraInertiaMove::Glide() {
    if (!m_Inertia) return;
    m_InertiaTime += Engine::Time::SmoothDelta();
    // The step shrinks evenly to nothing within GlideTime: after 0.25 seconds it is 0.75 of the
    // last drag step. The std::min keeps it from turning round afterwards.
    const Engine::Vector3 step = m_Velocity * (GlideTime - std::min(m_InertiaTime, GlideTime));
    if (glm::dot(step, step) > LeastMovement)
        MoveBy(step * m_InertiaPower);
    else
        StopGlide();
}

void CameraInertiaMove::StopGlide() {
    m_Inertia = false;
    m_InertiaTime = 0;
    m_Velocity = {};
}

void CameraInertiaMove::MoveBy(Engine::Vector3 step) {
    Object().SetPosition(Object().Position() + step);
    ClampPosition();
}

// Leaves the height alone. The upper limit is applied last and wins when the two cross: with 10
// and 4 the result is 4 for any value. std::clamp isn't defined for such limits.
void CameraInertiaMove::ClampPosition() {
    // The limits may cross when the view is larger than the area.
    const auto limit = [](float value, float low, float high) { return std::min(std::max(value, low), high); };
    const Engine::Vector3 here = Object().Position();
    Object().SetPosition({limit(here.x, m_LimitMinX, m_LimitMaxX), here.y, limit(here.z, m_LimitMinZ, m_LimitMaxZ)});
}

}  // namespace Varnok
