/*
 * Reads the one finger or the left mouse button each frame and turns it into press, drag and
 * release calls on a single entity. Tick picks the phase and passes the point to Press, Drag or
 * Release, which share ms_DragOwner and ms_FocusEntity: an entity is dragged only while it owns
 * the drag and the focus is set. The remaining methods turn screen points into places on the
 * ground or in front of a camera. Ticking starts with the event TickOn, so Initialize has to run
 * first.
 */
#include "game/World/LegacyUI/InputManager.h"

#include <optional>

#include "engine/App/Application.h"
#include "engine/Input/Input.h"
#include "engine/UI/Canvas.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Utilities/ExUtils.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/LegacyUI/UILayerManager.h"

namespace Varnok {

using Engine::Ref, Engine::TouchPhase, Engine::Vector2, Engine::Vector3;
using namespace Events;

namespace {

struct Finger {
    TouchPhase Phase;
    Vector2 At;
};

// None while nobody presses, and while two fingers do.
std::optional<Finger> TheFinger() {
    const Engine::Input& player = Engine::Application::Player();
    if (player.Touches.size() == 1) return Finger{player.Touches[0].Phase, player.Touches[0].Position};
    const auto& button = player[Engine::PointerButton::Left];
    // Two or more touches end here even if a mouse button is held as well, so the mouse can't
    // stand in for them.
    if (!player.Touches.empty() || !(button.Down || button.Up || button.Held)) return {};
    // A held button counts as Moved even when the mouse stands still, so Drag runs in each such
    // frame.
    return Finger{button.Down ? TouchPhase::Began : button.Up ? TouchPhase::Ended : TouchPhase::Moved, player.Pointer};
}

bool Ground(const Ref<Engine::CameraView>& camera, Vector2 point, int32_t mask, Vector3& position) {
    position = {};
    return camera && ExUtils::IsCameraRaycast(camera, point, mask, position);
}

// `points` is the caller's own condition. The place is zeroed before it is checked, so an old
// value in the caller's variable can't pass for an answer.
bool InFront(const Ref<Engine::CameraView>& camera, bool points, Vector2 point, float depth, Vector3& position) {
    position = {};
    if (!camera || !points) return false;
    position = camera->Current().ScreenToWorld({point, depth});
    return true;
}

}  // namespace

void InputManager::Initialize() {
    EventDispatcher::AddEventListener(InputEvent::TickOn, &InputManager::TickOn);
    EventDispatcher::AddEventListener(InputEvent::TickOff, &InputManager::TickOff);
    EventDispatcher::AddEventListener(InputEvent::FocusEntityOn, &InputManager::FocusEntityOn);
    EventDispatcher::AddEventListener(InputEvent::FocusEntityOff, &InputManager::FocusEntityOff);
    // The state is static and would outlast an earlier run.
    FocusEntityOff();
}

void InputManager::Exit() {
    EventDispatcher::RemoveEventListener(InputEvent::TickOn, &InputManager::TickOn);
    EventDispatcher::RemoveEventListener(InputEvent::TickOff, &InputManager::TickOff);
    EventDispatcher::RemoveEventListener(InputEvent::FocusEntityOn, &InputManager::FocusEntityOn);
    EventDispatcher::RemoveEventListener(InputEvent::FocusEntityOff, &InputManager::FocusEntityOff);
    TickOff();
    // UnsetDrag rather than DragOff: on exit the registered callback is dropped without being
    // called.
    UnsetDrag();
    ms_DragOffed = nullptr;
}

// --- Entities

void InputManager::UnsetDrag() {
    // The callback in ms_DragOffed stays registered; only DragOff and Exit take it away.
    ms_DragOwner = {};
    FocusEntityOff();
}

void InputManager::DragOff() {
    UnsetDrag();
    // The callback is taken out before it runs, so one that it registers itself is kept for the
    // next DragOff. The owner is already cleared by then.
    if (const auto ended = std::exchange(ms_DragOffed, nullptr)) ended();
}

void InputManager::FocusEntityOn(EntityBase* entity) {
    if (!entity) return;
    // DragOn leaves an existing owner in place, which is why Press first checks that nobody else
    // has the pointer.
    DragOn(entity);
    ms_FocusEntity = true;
}

Ref<EntityBase> InputManager::DragEntity() {
    // The owner can be any counted object that called DragOn, so it needs both the focus and the
    // cast to count as an entity.
    return ms_FocusEntity ? Engine::Cast<EntityBase>(ms_DragOwner) : Ref<EntityBase>();
}

void InputManager::Tick() {
    const auto camera = CameraManager::MainCamera();
    if (!ms_Tick || !camera) return;
    // A drag may cross what lies on the screen, and end there.
    if (!ms_FocusEntity && UILayerManager::CheckUIRaycast()) return;
    const auto finger = TheFinger();
    if (!finger) return;
    if (finger->Phase == TouchPhase::Began) Press(camera, finger->At);
    if (finger->Phase == TouchPhase::Moved) Drag(camera, finger->At);
    if (finger->Phase == TouchPhase::Ended) Release(camera, finger->At);
}

void InputManager::Press(const Camera& camera, Vector2 point) {
    Vector3 place;
    Ref<EntityBase> entity;
    if (ms_FocusEntity || !ExUtils::IsEntityRaycast(camera, point, ms_FiltMask, place, entity)) return;
    if (IsDragging(entity.Get())) return;
    // The entity owns the drag before ClickDown runs, so IsDragging already answers for it there.
    FocusEntityOn(entity.Get());
    entity->ClickDown(place);
}

void InputManager::Drag(const Camera& camera, Vector2 point) {
    Vector3 place;
    const auto entity = DragEntity();
    // The place is looked up with the ground mask, not the entity mask, so the entity gets the
    // ground under the finger. CaptureDrag is asked only if there is a hit.
    if (entity && Ground(camera, point, ms_Mask, place) && entity->CaptureDrag()) entity->ClickDrag(place);
}

// A focused entity gets its release wherever the finger is, provided that the ground is hit there.
// Without one, the entity under the finger gets it. Each way out goes through DragOff, so the drag
// also ends on a miss.
void InputManager::Release(const Camera& camera, Vector2 point) {
    Vector3 place;
    Ref<EntityBase> entity = DragEntity();
    if (entity) {
        if (!Ground(camera, point, ms_Mask, place)) return DragOff();
    } else if (!ExUtils::IsEntityRaycast(camera, point, ms_FiltMask, place, entity)) {
        // A click on nothing is reported only if nobody was dragging; otherwise it is just the end
        // of that drag.
        if (!IsDragging()) EventDispatcher::TriggerEvent(InputEvent::NullClick);
        return DragOff();
    }
    // While somebody else owns the drag, the entity under the finger gets no ClickUp.
    if (!IsDragging(entity.Get())) entity->ClickUp(place);
    DragOff();
}

// --- Places

bool InputManager::ScreenCenterPosition(const Camera& camera, Vector3& position) {
    return Ground(camera, Engine::Canvas::ScreenSize() / 2.0f, ms_Mask, position);
}
bool InputManager::TryConvertPosition(const Camera& camera, Vector3& position) {
    const auto& player = Engine::Application::Player();
    // Unlike TheFinger, this takes the first of several touches, and the mouse without any button
    // pressed.
    return Ground(camera, player.Touches.empty() ? player.Pointer : player.Touches[0].Position, ms_Mask, position);
}
bool InputManager::DetectionClickPosition(const Camera& camera, Vector3& position) {
    position = {};
    const auto finger = TheFinger();
    // The regulator is asked only in a frame where the finger lifts.
    return finger && finger->Phase == TouchPhase::Ended && ms_Regulator.IsReady()
           && Ground(camera, finger->At, ms_Mask, position);
}
bool InputManager::DetectionClickWorldPosition(const Camera& camera, float depth, Vector3& position) {
    const auto finger = TheFinger();
    return InFront(camera, finger && finger->Phase == TouchPhase::Ended, finger ? finger->At : Vector2(), depth,
                   position);
}
bool InputManager::AlwaysClickWorldPosition(const Camera& camera, float depth, Vector3& position) {
    const auto finger = TheFinger();
    // A finger that rests without moving still counts as pressing.
    const bool presses = finger && finger->Phase != TouchPhase::Ended && finger->Phase != TouchPhase::Cancelled;
    return InFront(camera, presses, finger ? finger->At : Vector2(), depth, position);
}
bool InputManager::DetectionClickWorldPosition(float depth, Vector3& position) {
    return DetectionClickWorldPosition(CameraManager::MainCamera(), depth, position);
}
bool InputManager::AlwaysClickWorldPosition(float depth, Vector3& position) {
    return AlwaysClickWorldPosition(CameraManager::MainCamera(), depth, position);
}
Vector3 InputManager::GetClickWorldPosition() {
    Vector3 position;
    TryConvertPosition(CameraManager::MainCamera(), position);
    // A miss gives zero, which the caller can't tell from a hit at the origin.
    return position;
}
Vector3 InputManager::GetScreenCenterWorldPosition() {
    Vector3 position;
    ScreenCenterPosition(CameraManager::MainCamera(), position);
    return position;
}

}  // namespace Varnok
