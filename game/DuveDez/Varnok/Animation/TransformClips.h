#pragma once

#include <memory>

#include "engine/Core/Math.h"
#include "engine/Ecs/Transforms.h"
#include "game/DuveDez/Varnok/Entities/UnitTags.h"
#include "game/DuveDez/Varnok/World/Bakers.h"

// An object that its animator moves goes on moving as an entity: the way is baked into samples, which play in a loop.
namespace Varnok {

struct AnimClipBlob {
    std::vector<Engine::Vector3> translations;  // in the world
    std::vector<Engine::Quaternion> rotations;
};
struct AnimClipComponent {
    int32_t frameCount = 0, frameIndex = 0;
    float sampleRate = 0;  // seconds between two samples
    float currentTime = 0;
    float timeOffset = 0;  // on the way to the next sample, from 0 to 1
    std::shared_ptr<const AnimClipBlob> clipBlob;
};

// Takes the first clip of the object's animator.
class AnimClipAuthoring final : public Authoring {
public:
    int32_t samplesPerSecond = 30;
    ENGINE_RECORD(AnimClipAuthoring, samplesPerSecond)
};

// No list has it: attach it to PreTransformGroup.
class AnimClipPlaybackSystem final : public Engine::System {
    const Engine::Query m_playing =
        Engine::All<Engine::LocalTransform, AnimClipComponent>().None<RemoveTag, GhostTag, IgnoreMoveTag>();
    void Create(Engine::World&) override { Require(m_playing); }
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
