#pragma once

#include "engine/Animation/AnimatorPlayer.h"
#include "engine/Scene/Component.h"

namespace Engine {

// Runs through the clips of its object, in game time.
class Animator final : public Component {
public:
    void Update() override;

    AnimatorPlayer Player;
};

}  // namespace Engine
