#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/World.h"

namespace Engine {

// Where an entity stands, seen from its parent if it has one.
struct LocalTransform {
    Vector3 Position;
    float Scale = 1;
    Quaternion Rotation;  // all zero means none, too

    Matrix4 ToMatrix() const;
};

// The same in the world. Computed once a frame; a new entity keeps what its creator wrote until then.
struct LocalToWorld {
    Matrix4 Value{1};
};

// Add, overwrite or remove it to change the parent. The parent's Child buffer follows in the next transform stage.
struct Parent {
    Entity Value;
};

// Written by the transform stage only, in the order in which the children were attached. May hold dead entities.
struct Child {
    static constexpr int BufferRoom = 8;
    static constexpr bool IsCopied = false;
    Entity Value;
};

}  // namespace Engine
