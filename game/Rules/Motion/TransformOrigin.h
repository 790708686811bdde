#pragma once
// In reserve: for scenes whose entities go back to where they were.

#include "engine/Ecs/Transforms.h"
#include "game/World/Simulation/Bakers.h"

namespace Varnok {

// Takes an entity back to where it was, once. No list has the system: attach it to PreTransformGroup.
struct TransformOriginComponent {
    Engine::LocalTransform origin;
};
struct TransformOriginTag {};
class TransformOriginSystem final : public Engine::System {
    void Create(Engine::World&) override;
    void Update(Engine::World& world) override;
};

// When the entity was made, in real time.
struct TimeComponent {
    float lastRealTime = 0;
};
class TimeAuthoring : public Authoring {};

}  // namespace Varnok
