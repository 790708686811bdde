/*
 * Turns entities that carry both an EntitySprite and a LocalToWorld into entries of a SpriteList.
 * AddSprites first narrows the known shader components to those that the world holds, then walks
 * the entities, adding a sprite and right after it the values that override its material.
 */
#include "engine/Render/EntitySprites.h"

#include "engine/Ecs/Transforms.h"

namespace Engine {
namespace {

struct ShaderValue {
    ComponentType Type;
    PropertyId Property;
};

// Component types become known as the program first uses them.
const std::vector<ShaderValue>& ShaderValues() {
    static std::vector<ShaderValue> values;
    static size_t seen = 0;
    const std::vector<ComponentType> known = ComponentType::Known();
    // `seen` outlives the call, so a later call goes on at the first index not looked at yet.
    for (; seen < known.size(); ++seen)
        if (const char* property = known[seen].Info().ShaderProperty)
            values.push_back({known[seen], PropertyOf(property)});
    return values;
}

}  // namespace

void AddSprites(const World& world, SpriteList& sprites) {
    static const Query Drawn = All<EntitySprite, LocalToWorld>();
    std::vector<ShaderValue> values;
    for (const ShaderValue& value : ShaderValues())
        if (!world.IsEmpty(Query({value.Type}, {}, {}))) values.push_back(value);

    world.Each(Drawn, [&](Entity entity, const EntitySprite& sprite, const LocalToWorld& place) {
        const SpriteArrays* arrays = sprite.Arrays.Get();
        // A negative index becomes huge as size_t, so the same test skips it.
        if (!arrays || size_t(sprite.Material) >= arrays->Materials.size()
            || size_t(sprite.Mesh) >= arrays->Meshes.size())
            return;
        sprites.Add(arrays->Materials[size_t(sprite.Material)], arrays->Meshes[size_t(sprite.Mesh)], place.Value);
        for (const ShaderValue& value : values) {
            const auto* lanes = static_cast<const float*>(world.Find(entity, value.Type));
            if (!lanes) continue;
            Vector4 given(0);
            // A component smaller than four floats leaves the rest at 0; a larger one is cut off.
            std::memcpy(&given.x, lanes, std::min<size_t>(value.Type.Info().Size, sizeof(given)));
            sprites.Set(value.Property, given);
        }
    });
}

}  // namespace Engine
