/*
 * Answers questions about the main camera by way of MainCamera, so that a lost camera is looked
 * for again before a neutral answer is given.
 */
#include "game/World/Cameras/CameraManager.h"

#include "game/World/Cameras/UIToucher.h"

namespace Varnok {

ENGINE_REGISTER(CameraMain, Engine::Component);

void CameraMain::Awake() {
    if (const auto camera = Object().GetComponent<Engine::CameraView>()) CameraManager::SetMainCamera(camera);
}

Engine::Ref<Engine::CameraView> CameraManager::MainCamera() {
    if (!ExistMainCamera()) RefreshMainCamera();
    // Still empty when the search found none, so callers have to test it.
    return ms_MainCamera.Lock();
}

Engine::Vector3 CameraManager::MainEulerAngles() {
    const auto camera = MainCamera();
    return camera ? camera->Object().LocalAngles() : Engine::Vector3();
}

bool CameraManager::WithinViewport(Engine::Vector3 worldPosition) {
    const auto camera = MainCamera();
    if (!camera) return false;
    const Engine::Vector3 point = camera->Current().WorldToViewport(worldPosition);
    // A point behind the camera can also fall between 0 and 1, hence the test of z.
    return point.x >= 0 && point.x <= 1 && point.y >= 0 && point.y <= 1 && point.z >= 0;
}

CameraManager::Ray CameraManager::ClickRay(float originOffset, Engine::Vector3 clickPosition) {
    const auto camera = MainCamera();
    if (!camera) return {};
    Ray ray = camera->Current().ScreenRay(Engine::Vector2(clickPosition));
    // Moves the start along the ray, so the ray still passes through the same point of the screen.
    ray.Origin += ray.Direction * originOffset;
    return ray;
}
CameraManager::Ray CameraManager::ClickRay(float originOffset) {
    return ClickRay(originOffset, TouchManager::MousePosition());
}

}  // namespace Varnok
