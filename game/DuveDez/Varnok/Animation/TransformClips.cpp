/*
 * Turns the first animator clip of an object into evenly spaced samples and plays them back on its
 * entity. The baker poses the object step by step and stores the result in a shared blob; the
 * system then blends between neighbouring samples and starts over near the end.
 */
#include "game/DuveDez/Varnok/Animation/TransformClips.h"

#include "engine/Animation/Animator.h"
#include "game/DuveDez/Varnok/Utilities/EcsUtils.h"
#include "game/DuveDez/Varnok/Utilities/Utils.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::LocalTransform, Engine::World;

ENGINE_REGISTER(AnimClipAuthoring, Authoring);

const Engine::Baker<AnimClipAuthoring> s_baker([](const AnimClipAuthoring& from, World& world, Entity to) {
    Engine::SceneObject& object = from.Object();
    const auto animator = object.GetComponent<Engine::Animator>();
    if (!animator) return;
    const Engine::AnimatorClip& clip = animator->Player.Clips().front();
    const float interval = 1 / static_cast<float>(from.samplesPerSecond);
    // A clip of 2 s at 4 samples per second has an interval of 0.25 and gives 8 samples. Playback
    // reads a sample and its successor, so fewer than two are of no use.
    const int32_t count = Engine::Truncate(clip.Length / interval);
    if (count < 2) return;

    const auto samples = std::make_shared<AnimClipBlob>();
    const Engine::KeptPose kept(object);
    float time = 0;
    for (int32_t i = 0; i < count; ++i, time += interval) {
        if (clip.Pose) clip.Pose(object, time);
        samples->translations.push_back(object.Position());
        samples->rotations.push_back(object.Rotation());
    }
    world.Add(to, AnimClipComponent{.frameCount = count, .sampleRate = interval, .clipBlob = samples});
});

}  // namespace

void AnimClipPlaybackSystem::Update(World& world) {
    // A long frame moves the clip on by 0.05 s at most.
    const float delta = world.Delta() < 0.05f ? world.Delta() : 0.05f;
    world.EachParallel(m_playing, [delta](LocalTransform& place, AnimClipComponent& clip) {
        const auto at = static_cast<size_t>(clip.frameIndex);
        const auto& [translations, rotations] = *clip.clipBlob;
        // Places the entity by the state that the last update left, then advances that state for
        // the next one.
        place.Position = glm::mix(translations[at], translations[at + 1], clip.timeOffset);
        place.Rotation = Engine::Slerp(rotations[at], rotations[at + 1], clip.timeOffset);

        const float time = clip.currentTime + delta;
        const int32_t next = EcsUtils::CalculateFrameIndex(time, clip.sampleRate);
        // Keeps `at + 1` inside the samples: with 8 of them the index runs from 0 to 5, and 6
        // starts over at 0.
        const bool again = next >= clip.frameCount - 2;
        clip.frameIndex = again ? 0 : next;
        clip.currentTime = again ? 0 : time;
        clip.timeOffset = again ? 0 : EcsUtils::CalculateTimeOffset(next, time, clip.sampleRate);
    });
}

}  // namespace Varnok
