#pragma once

#include <vector>

#include "engine/App/WorldView.h"

namespace Varnok {

ENGINE_ENUM(SymmetryMode, int32_t, Horizontal = 0, Vertical = 1)
ENGINE_ENUM(OutsideLocateMode, int32_t, ReverseCenter = 0, Horizontal = 1, Vertical = 2, Random = 3, Up = 4, Down = 5,
            Left = 6, Right = 7)
ENGINE_ENUM(OffscreenDirection, int32_t, Up = 0, Down = 1, Left = 2, Right = 3)

// Places in the world that the screen defines: beyond an edge, in the other half, all that can be seen. Positions keep
// their depth. Without a locator in the scene they come back as they are.
class CameraCenterLocator : public Engine::Component {
    using Vector3 = Engine::Vector3;
    using Vector4 = Engine::Vector4;

public:
    static Vector3 LocatorForward();
    static Vector3 LocatorPosition(float zOffset = 0);
    static std::vector<Vector3> LocateRandomPositions(int32_t count, float radius);  // around the camera

    static Vector3 LocateCenter(float z = 50);
    static float ConvertZ(Vector3 worldPos);  // the depth
    static Vector3 ConvertWorld(Vector3 screenPos, float z);
    // What the screen shows at that depth, without some parts of it at each side: smallest x, largest x, smallest y,
    // largest y.
    static Vector4 LocateBoundary(Vector3 position, float wPercent, float hPercent);
    static Vector4 LocateBoundary(float z, float wPercent, float hPercent);
    static Vector3 LocateSymmetry(Vector3 position, SymmetryMode mode);  // moved by half a screen

    // These leave alone what is outside already.
    static Vector3 LocatePosition(Vector3 position, OutsideLocateMode mode);
    static Vector3 LocatePosition(Vector3 position, float outside, OutsideLocateMode mode);
    // At a random place beyond an edge, and at least `distance` pixels away from straight across.
    static Vector3 RandomOffscreen(Vector3 position, float offset, OffscreenDirection direction, float distance);
    static float LocateOffscreen(Vector3 position, float offset, OffscreenDirection direction);  // x, or y

    void Awake() override;
    void ReleaseReferences() override { m_Camera = nullptr; }

    float m_Outside = 10;  // pixels beyond the edge
    Engine::Ref<Engine::CameraView> m_Camera;
    ENGINE_RECORD(CameraCenterLocator, m_Outside, m_Camera)

private:
    static Engine::Ref<CameraCenterLocator> Find() { return ms_Instance.Lock(); }
    static Engine::Ref<Engine::CameraView> Camera();
    static bool IsOutside(Vector3 position);

    static inline Engine::Weak<CameraCenterLocator> ms_Instance;
    static inline float ms_HalfWidth = 960, ms_HalfHeight = 540, ms_Distance = 1000;
    static inline Engine::Vector2 ms_Center{0, 0};
};

}  // namespace Varnok
