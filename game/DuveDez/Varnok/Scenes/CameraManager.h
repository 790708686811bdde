#pragma once

#include "engine/App/WorldView.h"

namespace Varnok {

class CameraManager {
public:
    static void Initialize() {}
    // In front of the main camera and in its picture, borders included. Without a camera nothing is.
    static bool WithinViewport(Engine::Vector3 position) {
        const Engine::Ref<Engine::CameraView> view = Engine::CameraView::Main();
        if (!view) return false;
        const Engine::Vector3 point = view->Current().WorldToViewport(position);
        return point.x >= 0 && point.x <= 1 && point.y >= 0 && point.y <= 1 && point.z >= 0;
    }
};

}  // namespace Varnok
