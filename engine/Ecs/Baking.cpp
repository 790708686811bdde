/*
 * Turns a tree of scene objects into entities, copies such trees and destroys them. Bake makes the
 * root, then descends through the children, running the registered baker of each component. The
 * root's BakedBelow buffer records the entities below it, and Instantiate and DestroyBaked work
 * from that list, so both have to be given the root.
 */
#include "engine/Ecs/Baking.h"

#include "engine/Ecs/Transforms.h"

namespace Engine {
namespace {

auto& Bakers() {
    // Created on first use, so static Baker objects in any source file can register before main,
    // whatever their order.
    static std::unordered_map<std::type_index, std::function<void(const Component&, World&, Entity)>> bakers;
    return bakers;
}

// On the first entity: all that were made below it, parents first.
struct BakedBelow {
    static constexpr int BufferRoom = 8;
    static constexpr bool IsCopied = false;
    Entity Value;
};

std::vector<Entity> Below(const World& world, Entity root) {
    std::vector<Entity> all;
    for (const BakedBelow& below : world.Buffer<BakedBelow>(root)) all.push_back(below.Value);
    return all;
}

Entity BakeOne(World& world, const SceneObject& object, bool isPrototype, const LocalTransform& place) {
    const Entity entity = world.Create();
    if (isPrototype) world.Add<Prototype>(entity);
    world.Add(entity, place);
    // The transforms are in place before the bakers run; Parent is added only after them.
    world.Add(entity, LocalToWorld{object.LocalToWorld()});
    for (const Ref<Component>& component : object.Components()) {
        if (!component) continue;
        const Component& from = *component;
        // Looks up the run-time class exactly: a baker for a base class isn't used for derived
        // ones.
        const auto baker = Bakers().find(typeid(from));
        if (baker != Bakers().end()) Guarded("baking", [&] { baker->second(from, world, entity); });
    }
    return entity;
}

void BakeBelow(World& world, const SceneObject& object, bool isPrototype, Entity parent, Entity root) {
    for (const Ref<SceneObject>& child : object.Children()) {
        const LocalTransform place{child->LocalPosition(), child->LocalScale().x, child->LocalRotation()};
        const Entity entity = BakeOne(world, *child, isPrototype, place);
        world.Add(entity, Parent{parent});
        // Recorded before descending, which puts parents ahead of their children.
        world.AddBuffer<BakedBelow>(root).Add({entity});
        BakeBelow(world, *child, isPrototype, entity, root);
    }
}

}  // namespace

void Detail::AddBaker(std::type_index kind, std::function<void(const Component&, World&, Entity)> bake) {
    Bakers()[kind] = std::move(bake);
}

Entity Bake(World& world, const SceneObject& object, bool isPrototype) {
    // The root gets no Parent, so its place is taken in world space, while children use their
    // local one.
    const Entity root = BakeOne(world, object, isPrototype, {object.Position(), object.Scale().x, object.Rotation()});
    BakeBelow(world, object, isPrototype, root, root);
    return root;
}

Entity Instantiate(World& world, Entity prototype) {
    const Entity root = world.Copy(prototype);
    std::unordered_map<Entity, Entity> copies = {{prototype, root}};
    for (const Entity below : Below(world, prototype)) {
        const Entity copy = world.Copy(below);
        if (copy.IsNull()) continue;
        copies[below] = copy;
        // The copied Parent still names the prototype's entity. Parents come first in the list, so
        // their copies are already in the map.
        if (Parent* parent = world.Find<Parent>(copy)) parent->Value = copies[parent->Value];
        world.AddBuffer<BakedBelow>(root).Add({copy});
    }
    return root;
}

void DestroyBaked(World& world, Entity root) {
    // The root goes last because the list is stored on it.
    world.Destroy(Below(world, root));
    world.Destroy(root);
}

}  // namespace Engine
