#pragma once
// In reserve: for scenes on a map that the player drags.

#include "engine/App/WorldView.h"

namespace Varnok {

// A camera that looks down on a flat area, which the player drags and zooms. It keeps its height and its angles, and
// glides on after a drag. Events of the category CameraEvent drive it; at first it doesn't move.
class CameraInertiaMove : public Engine::Component {
public:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

    void MoveOn() { m_Move = true; }
    void MoveOff();
    void ReturnOrigin();
    void Resize(int32_t sizeX, int32_t sizeZ);  // of the area
    // Comes near over some seconds, and may be moved then.
    void Asymptotic(float time, bool movable);
    void Log() const;

private:
    void HandleInput();
    void Drag(Engine::Vector2 from, Engine::Vector2 to);
    void EndDrag();
    void Zoom(float change);
    float View() const;
    void SetView(float view);
    void CalculateViewRange();
    void Glide();
    void StopGlide();
    void MoveBy(Engine::Vector3 step);
    void ClampPosition();
    std::optional<Engine::Vector3> GroundAt(Engine::Vector2 screenPoint) const;

    // The table of camera settings replaces these.
    float m_HalfSizeX = 20, m_HalfSizeZ = 20;  // of the area
    float m_ViewMin = 10, m_ViewMax = 20;      // the zoom: half the height of the view, or its angle
    float m_ViewFactor = 0.01f;                // the zoom for each unit of the wheel or of a pinch
    float m_InertiaPower = 0.5f;
    float m_TouchInterval = 0;  // seconds between two glides

    bool m_Two45 = false;  // looks down from a corner
    bool m_Move = false, m_Inertia = false;
    float m_InertiaTime = 0;
    double m_NextGlide = 0;
    float m_LimitMinX = -10, m_LimitMaxX = 10, m_LimitMinZ = -10, m_LimitMaxZ = 10;
    Engine::Vector2 m_DownPosition{0, 0};
    Engine::Vector3 m_Velocity, m_Origin;
    Engine::Ref<Engine::CameraView> m_Camera;
};

}  // namespace Varnok
