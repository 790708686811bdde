#pragma once

#include "game/Tables/Config/Battle/LuckConfig.h"

// How a bonus reaches a whole side, or some of it: as an AttributesEnhancementBuffer or AttributeLimitEnhancementBuffer
// on its hero. It goes to those on the field, and to whoever joins them later. The same with its values negated takes
// it back; only speed stays.
namespace VK_Battle {

// Whether a bonus for a kind, an occupation or a rank is for this unit. Records and cards name their targets alike.
template <class T>
bool IsFor(const T& bonus, int32_t id, VK_Base::Occupation occupation, Rank rank) {
    switch (bonus.enhancementTarget) {
        case KillEnhancementType::Soldier: return id == bonus.enhancementTargetSoldierId;
        case KillEnhancementType::Occupation: return occupation == bonus.enhancementTargetOccupation;
        case KillEnhancementType::Rank: return rank == bonus.enhancementTargetRank;
        default: return false;
    }
}

}  // namespace VK_Battle
