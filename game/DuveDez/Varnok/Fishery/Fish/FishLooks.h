#pragma once

#include "engine/Ecs/Systems.h"
#include "game/DuveDez/Varnok/World/Bakers.h"

// How fish look in the water.
namespace Varnok {

// A flat picture; on an object below that of the fish, since the fish itself turns to where it swims. A sheet of frames
// plays again and again.
class PictureAuthoring final : public Authoring {
public:
    std::string picture;
    int32_t width = 1, height = 1;
    int32_t across = 1, down = 1;  // frames
    float seconds = 1;             // for all frames
    ENGINE_RECORD(PictureAuthoring, picture, width, height, across, down, seconds)
};

// Where it can be hit.
class BodyAuthoring final : public Authoring {
public:
    float radius = 1;
    ENGINE_RECORD(BodyAuthoring, radius)
};

// Whoever was hit flashes, for as long as its HitComponent says. For PostTransformGroup.
class HitLookSystem final : public Engine::System {
public:
    void Create(Engine::World&) override;
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
