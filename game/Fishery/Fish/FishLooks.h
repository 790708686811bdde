#pragma once

#include "engine/Ecs/Systems.h"
#include "game/World/Simulation/Bakers.h"

// How fish look in the water.
namespace Varnok {

// A figure that swims, reels and dies; on an object below that of the fish, since the fish itself turns to where it
// swims.
class PictureAuthoring final : public Authoring {
public:
    std::string picture;
    int32_t width = 1, height = 1;
    ENGINE_RECORD(PictureAuthoring, picture, width, height)
};

// Where it can be hit.
class BodyAuthoring final : public Authoring {
public:
    float radius = 1;
    ENGINE_RECORD(BodyAuthoring, radius)
};

// Whoever was hit reels, for as long as its HitComponent says. For PostTransformGroup.
class HitLookSystem final : public Engine::System {
public:
    void Create(Engine::World&) override;
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
