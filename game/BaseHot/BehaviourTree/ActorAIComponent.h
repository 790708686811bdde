#pragma once

#include "engine/Scene/SceneObject.h"

namespace AI {

class ActorAIComponent {
public:
    static inline Engine::Ref<Engine::SceneObject> msAIResourceRoot;  // behaviour-tree templates, by name
    static inline Engine::Ref<Engine::SceneObject> msAIRootObject;    // parent of those that run
};

}  // namespace AI
