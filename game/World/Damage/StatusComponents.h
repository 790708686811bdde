#pragma once

#include <cstdint>

#include "engine/Core/Math.h"

// How a unit takes pushes, stuns and changes of its speed. Ids of 0 or below mean none; times are seconds.
namespace Varnok {

struct KnockbackComponent {
    int32_t animID = 0, audioID = 0;
    float animTime = 0;
    float time = 0, duration = 0;  // of the push that runs
    float maxForce = 0;
    Engine::Vector3 direction;

    // It fades evenly to nothing.
    Engine::Vector3 SmoothForce() const { return direction * (maxForce - maxForce * (time / duration)); }
};
struct KnockedTag {};  // a push runs
struct KnockbackDefComponent {
    float def = 0;  // 1 or more: immune
};
struct DizzinessComponent {
    int32_t animID = 0, audioID = 0, effectID = 0;
    float animTime = 0;
    float time = 0, duration = 0;  // of the stun that runs
    Engine::Vector3 effectPos;
};
struct DizzinessDefComponent {
    float def = 0;  // 1 or more: immune
};
struct DizzyingTag {};  // it is stunned, and can't act
struct ChangeSpeedComponent {
    int32_t accelAudioID = 0, decelAudioID = 0;
    int32_t accelEffectID = 0, decelEffectID = 0;
    Engine::Vector3 effectPos;
};

}  // namespace Varnok

namespace AI::SkillAI {

// Factors on pushes, in arenas and trials.
struct KnockbackReduceComponent {
    float pkValue = 0, trialValue = 0;
};

}  // namespace AI::SkillAI
