#pragma once

#include "engine/Scene/SceneObject.h"

namespace VK_UI {

// Turns its object like the hand of a clock, a twelfth every 10 frames.
class RotateComponent final : public Engine::Component {
public:
    void Update() override;
};

}  // namespace VK_UI
