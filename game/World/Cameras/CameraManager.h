#pragma once

#include "engine/App/WorldView.h"

namespace Varnok {

// The camera through which the player sees the world. It is remembered, and looked for again when it is gone. Main
// thread only.
class CameraManager {
public:
    using Ray = Engine::Camera::Ray;

    static void Initialize() {}
    static void Exit() { UnsetMainCamera(); }
    static void SetMainCamera(const Engine::Ref<Engine::CameraView>& camera) { ms_MainCamera = camera; }
    static void UnsetMainCamera() { ms_MainCamera = {}; }
    static void RefreshMainCamera() { ms_MainCamera = Engine::CameraView::Main(); }
    static bool ExistMainCamera() { return static_cast<bool>(ms_MainCamera); }  // remembered; looks for none
    static Engine::Ref<Engine::CameraView> MainCamera();

    static Engine::Vector3 MainEulerAngles();
    static bool WithinViewport(Engine::Vector3 worldPosition);
    // From the camera through a point of the screen, by default the pointer; it starts so far in front of the camera.
    // Without a camera it has no direction.
    static Ray ClickRay(float originOffset, Engine::Vector3 clickPosition);
    static Ray ClickRay(float originOffset);
    static Ray ClickRay(Engine::Vector3 clickPosition) { return ClickRay(UsualOffset, clickPosition); }
    static Ray ClickRay() { return ClickRay(UsualOffset); }

private:
    static constexpr float UsualOffset = 5;
    static inline Engine::Weak<Engine::CameraView> ms_MainCamera;
};

// Makes the camera of its object the main one.
class CameraMain : public Engine::Component {
public:
    void Awake() override;
};

}  // namespace Varnok
