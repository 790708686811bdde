#pragma once

#include "engine/Ecs/CommandBuffer.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Audio/AudioBufferSystem.h"
#include "game/World/Effects/EffectRequests.h"

// How units answer to statuses.
namespace Varnok {

// The share of a status that a defence lets through; 0 or less: the unit is immune. Skills take the component away with
// the resistance that they gave.
template <class Defence>
float Exposure(const Engine::World& world, Engine::Entity unit) {
    const Defence* defence = world.Find<Defence>(unit);
    return defence ? 1 - defence->def : 1;
}

// What is seen and heard when a status begins. Ids below 1 mean nothing.
struct Reaction {
    Engine::CommandBuffer& Commands;
    Engine::Entity Unit;

    void Play(int32_t animation, float time) const {
        if (animation >= 1 && time > 0) Commands.Append(Unit, AnimBufElement{.animID = animation, .animTime = time});
    }
    void Sound(int32_t sound) const {
        if (sound >= 1) Commands.Append(Unit, AudioBufElement{AudioType::Sound, sound});
    }
    void Show(int32_t effect, float duration, Engine::Vector3 position) const {
        if (effect >= 1) Commands.Append(Unit, EffectSimpleBufElement{{effect, 1, duration, 1, position, Unit}});
    }
};

}  // namespace Varnok
