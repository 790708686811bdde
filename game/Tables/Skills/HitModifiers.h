#pragma once

#include <cstdint>

#include "engine/Ecs/Entity.h"

// What skills and cards give to units, effects and the hero, and what changes hits. Times are seconds.
namespace AI::SkillAI {

// Each hit of the unit does this, too.
struct EffectsAdditionalComponent {
    Engine::Entity owner{};
    bool isVamp = false;   // takes life from its target
    int32_t vampRate = 0;  // in percent
    bool isSlow = false;
    float slowTime = 0, slowRate = 0;
    bool isDisable = false;
    float disableTime = 0;
    bool isFire = false;
    float fireDamageRate = 0, fireDamageInterval = 0, fireTime = 0;
};
struct FirstDisableTag {};  // such a hit has stunned the unit; that happens only once
struct RemoteBallisticAbsorptionComponent {
    float rate = 0;  // of the attack that is left of a shot
};
// It strikes back.
struct AntiInjuryComponent {
    Engine::Entity owner{};
    int32_t useCount = 0;
};

}  // namespace AI::SkillAI

namespace VK_Battle {

struct NegativeStatesResistanceTag {};     // neither pushed nor stunned nor slowed by hits
struct KeepOriginalKnockBackComponent {};  // on the attacker or the effect: no bonus on its pushes
struct PenetrationComponent {
    int32_t penetration = 0;  // how many more a shot flies through
};

// On the hero: pushes become damage, for all of his side or for targets that can't be pushed.
struct AllFriendKnockbackConvertToDamageTag {
    float convertRate = 0;
};
struct IgnoreKnockbackAfterConvertToDamageTag {
    float convertRate = 0;
};
struct NoKnockbackAfterConvertToDamageTag {};  // and push no more

}  // namespace VK_Battle
