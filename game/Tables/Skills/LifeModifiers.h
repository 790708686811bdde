#pragma once

#include <cstdint>

#include "engine/Ecs/Entity.h"

// What skills and cards give to units, that changes how they lose life and die. Rates are in percent.
namespace AI::SkillAI {

struct HubrisComponent {};        // its hits are told to the skill
struct ResistDamageComponent {};  // a skill takes the next hit
struct IronBastionsComponent {
    int32_t hpReductionPercentage = 0;  // of its limit: what every hit takes
};
struct ForbiddenTreatmentTag {};  // can't be healed

// The hero comes back to life.
struct HeroResurrectionComponent {
    int32_t hpRate = 0, useCount = 0, effectID = 0;
};
// Ready and not used yet: the skill decides what its death means.
struct ThousandArmorComponent_Ready {};
struct ThousandArmorComponent_Used {};
struct MonkeyMinionsTag {};
struct SlimeSplitTag {};  // others come out of it

}  // namespace AI::SkillAI

namespace VK_Base {

// So does this, once, and a thing that lies in the field acts.
struct PlayerRebornFateComponent {
    int32_t maxHp = 0;
    float itemID = 0;
};

}  // namespace VK_Base

namespace VK_Battle {

struct PlayerIgnoreDeathTag {};
struct EnchantmentTag {};    // on what a boss has conjured up
struct ChangedFriendTag {};  // a monster that came over to the player

}  // namespace VK_Battle
