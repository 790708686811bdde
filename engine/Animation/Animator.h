#pragma once

#include "engine/Animation/AnimatorPlayer.h"
#include "engine/Core/Math.h"
#include "engine/Scene/Component.h"

namespace Engine {

// Runs through the clips of its object.
class Animator final : public Component {
public:
    void Update() override;

    AnimatorPlayer Player;
    bool RealTime = false;    // goes on in a pause
    bool MovesObject = true;  // false: clips move only what lies below the object
};

// How an object and all below it stand, to be put back: for who tries out the poses of a clip.
class KeptPose {
public:
    explicit KeptPose(const SceneObject& object);
    ~KeptPose();
    KeptPose(const KeptPose&) = delete;

private:
    std::vector<std::pair<Ref<SceneObject>, Placement>> m_placements;
};

}  // namespace Engine
