/*
 * Bakes the motion of an animated object into evenly spaced positions and rotations, by posing the
 * object at each sample time and reading its transform. The samples become a LineSingle in a
 * LineClipComponent, tagged to loop. Nothing is added without an animator or with fewer than two
 * samples.
 */
#include "game/World/Trajectories/TransformClips.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Numbers.h"
#include "game/World/Trajectories/LineMoves.h"

namespace Varnok {
namespace {

ENGINE_REGISTER(AnimClipAuthoring, Authoring);

const Engine::Baker<AnimClipAuthoring> s_baker([](const AnimClipAuthoring& from, Engine::World& world,
                                                  Engine::Entity to) {
    Engine::SceneObject& object = from.Object();
    const auto animator = object.GetComponent<Engine::Animator>();
    if (!animator) return;
    const Engine::AnimatorClip& clip = animator->Player.Clips().front();
    const float interval = 1 / static_cast<float>(from.samplesPerSecond);
    // Part of an interval at the end is dropped: 2.05 s at 30 samples a second is 61.5 intervals,
    // so 61 samples, the first at time 0.
    const int32_t count = Engine::Truncate(clip.Length / interval);
    if (count < 2) return;

    std::vector<Engine::Vector3> translations;
    std::vector<Engine::Quaternion> rotations;
    const Engine::KeptPose kept(object);
    float time = 0;
    for (int32_t i = 0; i < count; ++i, time += interval) {
        if (clip.Pose) clip.Pose(object, time);
        translations.push_back(object.Position());
        rotations.push_back(object.Rotation());
    }
    world.Add(
        to, LineClipComponent{.sampleDelta = interval,
                              .clipBlob = std::make_shared<LineSingle>(std::move(translations), std::move(rotations))});
    world.Add<LineLoopTag>(to);
});

}  // namespace
}  // namespace Varnok
