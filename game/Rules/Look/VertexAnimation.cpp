/*
 * Bakes animation lists into components, then plays them in two steps. AnimationSystem looks up
 * the wanted name in the unit's blob and moves the unit's time on; AnimatorSystem copies that
 * moment, with the map layers, to each child. The second reads the index and time that the first
 * writes, so it has to run later to show the same frame.
 */
#include "game/Rules/Look/VertexAnimation.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::World;

ENGINE_REGISTER(AnimationLibraryAuthoring, Authoring);
ENGINE_REGISTER(AnimationsComponentAuthoring, Authoring);

const Engine::Baker<AnimationLibraryAuthoring> AnimationLibraryBaker([](const AnimationLibraryAuthoring& from,
                                                                        World& world, Entity to) {
    if (!from.animLibrary) return;
    from.animLibrary->Initialize();
    const auto& animations = from.animLibrary->animationData;
    if (from.debugMode)
        for (const AnimationData& data : animations) LogManager::Debug("AnimationLibrary added " + data.name);
    world.Add(to, AnimatorComponentData{
                      .animSpeed = from.animSpeed,
                      .originSpeed = from.animSpeed,
                      .changeSpeed = from.changeSpeed,
                      .animBlob = std::make_shared<const AnimationDataBlob>(AnimationDataBlob{animations})});
});
const Engine::Baker<AnimationsComponentAuthoring> AnimationsComponentBaker([](const AnimationsComponentAuthoring& from,
                                                                              World& world, Entity to) {
    if (from.animations.empty()) return;
    AnimationNamesBlob all;
    for (const auto& animation : from.animations) all.names.push_back(animation->GetName());
    // Copied before all is moved into the blob; the check for an empty list above makes front()
    // valid.
    const std::string first = all.names.front();
    world.Add(to, AnimationsComponent{first, std::make_shared<const AnimationNamesBlob>(std::move(all))});
});

// Null without a blob or for an index outside it. The pointer leads into the shared blob, so it
// holds only as long as that does.
const AnimationData* Find(const AnimatorComponentData& own, int32_t index) {
    const bool isThere = own.animBlob && index >= 0 && static_cast<size_t>(index) < own.animBlob->animations.size();
    return isThere ? &own.animBlob->animations[static_cast<size_t>(index)] : nullptr;
}

}  // namespace

void AnimationSystem::Update(World& world) {
    world.EachParallel(m_playing, [delta = world.Delta()](const AnimationsComponent& wanted,
                                                          AnimatorComponentData& own) {
        // Of an unknown name, the animation before goes on.
        const int32_t index = own.animBlob ? AnimationUtils::FindAnimationIndex(*own.animBlob, wanted.currentName) : -1;
        // animTime isn't reset, so a new animation goes on from the time of the one before.
        if (index >= 0) own.animIndex = index;
        const AnimationData* animation = Find(own, own.animIndex);
        if (!animation) return;
        own.animTime += delta * own.animSpeed * animation->AnimFrameTime();
        // Keeps the remainder, so the loop stays even: with duration 1, 0.95 plus 0.1 goes on at
        // 0.05.
        if (own.animTime > animation->duration) own.animTime -= animation->duration;
    });
}

void AnimatorSystem::Update(World& world) {
    world.Visit(m_shown, [&](Entity entity) {
        const auto& own = world.Get<AnimatorComponentData>(entity);
        // Without a next animation, the current one is its own target, and both moments come from
        // the same layer.
        const AnimationData *now = Find(own, own.animIndex),
                            *target = own.animNextIndex >= 0 ? Find(own, own.animNextIndex) : now;
        if (!now || !target) return;
        // With 10 frames, duration 1 and animTime 0.5, next is 0.6. At 0.95 it is 1.05, past the
        // end, so 0.1 is sent, one frame from the start.
        const float frame = 1 / static_cast<float>(target->maxFrames), next = own.animTime + frame;
        const AnimationDataComponent shown{{own.animTime, static_cast<float>(now->animationMapIndex),
                                            next > target->duration ? next - own.animTime : next,
                                            static_cast<float>(target->animationMapIndex)}};
        // The children are copied out first, so that Add doesn't change the world while their
        // buffer is being walked.
        std::vector<Entity> parts;
        for (const Engine::Child& part : world.Buffer<Engine::Child>(entity)) parts.push_back(part.Value);
        for (const Entity part : parts) world.Add(part, shown);
    });
}

}  // namespace Varnok
