#pragma once

#include "engine/Scene/SceneObject.h"

namespace Varnok {

// An entity that is a scene object.
class EntityBase : public Engine::Component {
public:
    Engine::Vector3 Position() const { return Object().Position(); }
    Engine::Vector3 Face() const { return Object().Forward(); }

    uint32_t m_UniqueID = 0;
};

}  // namespace Varnok
