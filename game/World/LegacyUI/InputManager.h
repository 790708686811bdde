#pragma once

#include "engine/Core/Task.h"
#include "game/Basics/Timers/TimeRegulator.h"
#include "game/Basics/Utilities/EntityBase.h"

namespace Engine {
class CameraView;
}

namespace Varnok {

// Accepts one touch in a while.
using TouchRegulator = TimeRegulator;

// The player's pointer in the world, below the screens: a finger if there is exactly one, or the mouse.
class InputManager {
    using Camera = Engine::Ref<Engine::CameraView>;
    using Vector3 = Engine::Vector3;

public:
    static void Initialize();
    static void Exit();
    // Lets the player press, drag and release entities, from the event TickOn to TickOff. Once per frame.
    static void Tick();

    // --- Who moves things with the pointer: one at a time.
    static void DragOn(const Engine::Ref<Engine::Counted>& owner) {
        if (!ms_DragOwner) ms_DragOwner = owner;
    }
    static bool IsDragging() { return static_cast<bool>(ms_DragOwner); }
    static bool IsDragging(const Engine::Counted* obj) {  // by anybody else than `obj`
        return ms_DragOwner && ms_DragOwner.Get() != obj;
    }
    static void UnsetDrag();
    static void DragOff();
    // Called once, by the next DragOff.
    static void RegisterDragOffed(Engine::Action<> ended) { ms_DragOffed = std::move(ended); }

    // --- Where it points. Without a camera or a hit the answer is false and the place zero. On the ground:
    static void SetHorizontalMask(int32_t layer) { ms_Mask = 1 << (layer & 31); }
    static void SetEntityFiltMask(int32_t layer) { ms_FiltMask = 1 << (layer & 31); }
    static void SetDetectionPeriod(float seconds) { ms_Regulator.SetPeriodPerSecond(seconds); }
    static bool ScreenCenterPosition(const Camera& camera, Vector3& position);
    static bool TryConvertPosition(const Camera& camera, Vector3& position);
    static bool DetectionClickPosition(const Camera& camera, Vector3& position);  // after a click
    // So far in front of the camera, by default the main one: after a click, and as long as the player presses.
    static bool DetectionClickWorldPosition(const Camera& camera, float depth, Vector3& position);
    static bool AlwaysClickWorldPosition(const Camera& camera, float depth, Vector3& position);
    static bool DetectionClickWorldPosition(float depth, Vector3& position);
    static bool AlwaysClickWorldPosition(float depth, Vector3& position);
    static Vector3 GetClickWorldPosition();
    static Vector3 GetScreenCenterWorldPosition();

private:
    static void TickOn() { ms_Tick = true; }
    static void TickOff() { ms_Tick = false; }
    static void FocusEntityOn(EntityBase* entity);
    static void FocusEntityOff() { ms_FocusEntity = false; }
    static void Press(const Camera& camera, Engine::Vector2 point);
    static void Drag(const Camera& camera, Engine::Vector2 point);
    static void Release(const Camera& camera, Engine::Vector2 point);
    static Engine::Ref<EntityBase> DragEntity();

    static inline bool ms_Tick = false, ms_FocusEntity = false;
    static inline int32_t ms_Mask = 1 << 11, ms_FiltMask = 1 << 13;
    static inline TouchRegulator ms_Regulator{false};
    static inline Engine::Action<> ms_DragOffed;
    static inline Engine::Ref<Engine::Counted> ms_DragOwner;
};

}  // namespace Varnok
