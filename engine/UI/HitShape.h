#pragma once

#include "engine/Core/Math.h"

namespace Engine {

// Of graphics that the pointer doesn't meet everywhere on their node.
class HitShape {
public:
    virtual bool Meets(Vector2 point) const = 0;  // in the node's own coordinates

protected:
    ~HitShape() = default;
};

}  // namespace Engine
