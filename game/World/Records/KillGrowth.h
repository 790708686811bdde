#pragma once

#include "engine/Core/Enum.h"
#include "game/World/Records/GrowthComponents.h"

// What units gain from those that they kill.
namespace VK_Battle {

// Layers, each with these bonuses for the unit itself.
struct EnhancementByKillComponent {
    int32_t maxLayers = 0, currentLayers = 0;
    int32_t layersAffterKill = 0;  // how many a kill gives
    float atkFixValue = 0, strikesFixValue = 0, increasedDamageFixValue = 0, strikesDamageFixValue = 0;
    float damageReductionFixValue = 0, strikesCounteractFixValue = 0, limitFixValue = 0;
    float reduceAfterDeath = 0;  // how many its death costs, in percent
};
struct EnhancementByKillReduceTag {};  // it has to get the bonuses of its layers anew

// A bonus for others: the hero hands it out.
struct AttributesEnhancementLimitSkillComponent {
    KillerType killer = KillerType::Self;  // whether each kill counts, or those of one skill
    int32_t killerSkillId = 0;
    AttributeLimitEnhancementBuffer enhancementBuffer;
};

}  // namespace VK_Battle
