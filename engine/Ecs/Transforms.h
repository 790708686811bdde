#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Systems.h"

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

// The transform stage: Child buffers follow the Parent links, then all matrices are computed, parents first. What has
// lost its parent keeps its last matrix.
class TransformSystem : public System {
public:
    void Update(World& world) override;
};

// The nearest holder of a component: the entity itself, then all its children, then what lies below each child in turn.
Entity FindHolder(const World& world, Entity root, ComponentType type);

// Calls function(entity) for the entity and all below it, parents first. Dead children are skipped with what they had.
template <class F>
void VisitTree(const World& world, Entity root, F&& function) {
    if (!world.Exists(root)) return;
    function(root);
    const Buffer<Child> children = world.Buffer<Child>(root);
    for (int i = 0; i < children.Size(); ++i) VisitTree(world, children[i].Value, function);
}

}  // namespace Engine
