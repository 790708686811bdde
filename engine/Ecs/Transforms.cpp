/*
 * Turns local positions, scales and rotations into world matrices along the tree of parents. Each
 * update first brings the Child buffers in line with the Parent components, on one thread, then
 * computes the roots in parallel and descends from each through its buffers. AttachedTo remembers
 * in which buffer an entity was put, so a changed Parent shows up as a difference between the two.
 */
#include "engine/Ecs/Transforms.h"

namespace Engine {

namespace {
// Looks at x, y and z only, so a quaternion of zeros counts as unturned just like the identity.
bool IsTurned(const LocalTransform& local) {
    return local.Rotation.x != 0 || local.Rotation.y != 0 || local.Rotation.z != 0;
}
}  // namespace

Matrix4 LocalTransform::ToMatrix() const {
    Matrix4 matrix = IsTurned(*this) ? glm::mat4_cast(Rotation) : Matrix4(1);
    for (int axis = 0; axis < 3; ++axis) matrix[axis] *= Scale;
    matrix[3] = Vector4(Position, 1);
    return matrix;
}

namespace {

// In whose Child buffer an entity stands.
struct AttachedTo {
    // A copy of an attached entity isn't in the parent's buffer yet. Without this mark it counts
    // as unattached, and FollowLinks appends it.
    static constexpr bool IsCopied = false;
    Entity Value;
};

// Climbs the links made so far, not the Parent components; an entity counts as below itself.
bool IsBelow(const World& world, Entity entity, Entity above) {
    while (entity != above) {
        const AttachedTo* link = world.Find<AttachedTo>(entity);
        if (!link) return false;
        entity = link->Value;
    }
    return true;
}

void FollowLinks(World& world) {
    static const Query Unattached = All<Parent>().EvenDisabled().None<Prototype, AttachedTo>();
    static const Query Attached = All<AttachedTo>().EvenDisabled();
    // Entity and new parent; detached ones first, so that a parent may take the place of its child.
    std::vector<std::pair<Entity, Entity>> changed;
    // Changes are collected first, because components can't be added or removed during a walk.
    world.Each(Attached, [&](Entity entity, const AttachedTo& old) {
        const Parent* parent = world.Find<Parent>(entity);
        if (!parent || parent->Value != old.Value) changed.emplace_back(entity, old.Value);
    });
    for (const auto& [entity, old] : changed) {
        world.Buffer<Child>(old).RemoveIf([&, child = entity](const Child& other) { return other.Value == child; });
        // An entity that only changed its parent now matches Unattached, so the second pass
        // attaches it anew.
        world.Remove<AttachedTo>(entity);
    }
    changed.clear();
    world.Each(Unattached, [&](Entity entity, const Parent& parent) { changed.emplace_back(entity, parent.Value); });
    for (const auto& [entity, parent] : changed) {
        // Keeps the links free of cycles, on which IsBelow and PlaceChildren rely to end. If A and
        // B name each other as parent, the one handled first is attached and the other loses its
        // Parent.
        if (!ENGINE_EXPECT(!IsBelow(world, parent, entity))) {
            world.Remove<Parent>(entity);
            continue;
        }
        world.AddBuffer<Child>(parent).Add({entity});
        world.Add(entity, AttachedTo{parent});
    }
}

Matrix4 Below(const Matrix4& above, const LocalTransform& local) {
    if (IsTurned(local)) return above * local.ToMatrix();
    // Most children only stand beside their parent, which needs no full product.
    const Vector3& at = local.Position;
    // With the parent at (10, 0, 0) and scale 2, a child at (1, 0, 0) with scale 0.5 gets axes of
    // length 1 and lands at (12, 0, 0).
    return {above[0] * local.Scale, above[1] * local.Scale, above[2] * local.Scale,
            above[0] * at.x + above[1] * at.y + above[2] * at.z + above[3]};
}

void PlaceChildren(const World& world, Entity parent, const Matrix4& above) {
    const Buffer<Child> children = world.Buffer<Child>(parent);
    if (children.IsEmpty()) return;
    children.RemoveIf([&](const Child& child) { return !world.Exists(child.Value); });
    for (const Child& child : children) {
        const LocalTransform* local = world.Find<LocalTransform>(child.Value);
        LocalToWorld* matrix = world.Find<LocalToWorld>(child.Value);
        // What lies below such a child isn't visited either and keeps its last matrices.
        if (!local || !matrix) continue;
        matrix->Value = Below(above, *local);
        PlaceChildren(world, child.Value, matrix->Value);
    }
}

}  // namespace

void TransformSystem::Update(World& world) {
    static const Query Roots = All<LocalTransform, LocalToWorld>().None<Parent>();
    // Has to come before the walk: it changes components, and an entity whose link it refuses
    // becomes a root in this same frame.
    FollowLinks(world);
    world.EachParallel(Roots, [&](Entity entity, const LocalTransform& local, LocalToWorld& matrix) {
        matrix.Value = local.ToMatrix();
        PlaceChildren(world, entity, matrix.Value);
    });
}

Entity FindHolder(const World& world, Entity root, ComponentType type) {
    const auto below = [&](const auto& self, Entity parent) -> Entity {
        const Buffer<Child> children = world.Buffer<Child>(parent);
        // Both loops are needed: a holder among the direct children wins over one below an earlier
        // child. Further down, the whole tree of the first child is searched before that of the
        // second.
        for (const Child& child : children)
            if (world.Has(child.Value, type)) return child.Value;
        for (const Child& child : children)
            if (const Entity found = self(self, child.Value); !found.IsNull()) return found;
        return {};
    };
    return world.Has(root, type) ? root : below(below, root);
}

}  // namespace Engine
