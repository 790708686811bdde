/*
 * Maps points of the main camera's view to world places with z set to 0, and picks random ones on
 * the border.
 */
#include "game/Rules/Hits/View.h"

#include "engine/Core/Random.h"
#include "game/World/Cameras/CameraManager.h"

namespace VK_Battle {

using Engine::Vector2, Engine::Vector3;

Vector3 InView(Vector2 point) {
    const auto camera = Varnok::CameraManager::MainCamera();
    return camera ? Vector3(Vector2(camera->Current().ViewportToWorld({point, 0})), 0) : Vector3(0);
}

Vector3 AtEdgeOfView() {
    auto& chance = Engine::SharedRandom();
    const float along = chance.Float(), side = static_cast<float>(chance.Int(2));
    // With along 0.3 and side 1 this is (0.3, 1) on the top edge or (1, 0.3) on the right one.
    return InView(chance.Int(2) == 0 ? Vector2(along, side) : Vector2(side, along));
}

}  // namespace VK_Battle
