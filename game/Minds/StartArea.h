#pragma once

#include <optional>

#include "game/World/Cameras/CameraManager.h"

namespace AI {

// What the camera shows, and a little more. Monsters begin to think there.
struct StartArea {
    Engine::Vector2 Min{}, Max{};

    // None without a camera: then everybody thinks.
    static std::optional<StartArea> Now() {
        const auto camera = Varnok::CameraManager::MainCamera();
        if (!camera) return std::nullopt;
        constexpr float Margin = 3;
        const Engine::Camera view = camera->Current();
        return StartArea{Engine::Vector2(view.ViewportToWorld({0, 0, 0})) - Margin,
                         Engine::Vector2(view.ViewportToWorld({1, 1, 0})) + Margin};
    }
    // On the border it is neither.
    bool HasInside(Engine::Vector2 place) const {
        return Min.x < place.x && place.x < Max.x && Min.y < place.y && place.y < Max.y;
    }
    bool HasOutside(Engine::Vector2 place) const {
        return place.x < Min.x || Max.x < place.x || place.y < Min.y || Max.y < place.y;
    }
};

}  // namespace AI
