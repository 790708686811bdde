#pragma once

#include "engine/Ecs/World.h"
#include "engine/Render/Sprites.h"

namespace Engine {

// The materials and shapes that a kind of entity can show itself in; shared by all of them.
class SpriteArrays : public Counted {
public:
    std::vector<Ref<const Material>> Materials;
    std::vector<Ref<const Mesh>> Meshes;
};

// An entity with this and a LocalToWorld is drawn. Its components that name a shader property, such as
//     struct Row { static constexpr const char* ShaderProperty = "_Row"; float Value; };
// override the material's values.
struct EntitySprite {
    Ref<const SpriteArrays> Arrays;
    int32_t Material = 0, Mesh = 0;
};

// Adds all sprites of a world that aren't disabled.
void AddSprites(const World& world, SpriteList& sprites);

}  // namespace Engine
