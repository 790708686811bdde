#pragma once

#include "engine/Ecs/World.h"
#include "game/DuveDez/VK_Battle/Records/BattleRecords.h"

namespace VK_Battle {

// What all skills share.
class SkillUtils {
public:
    // Whether an effect for that side may hit the unit: one that lives, and isn't among those that it has hit before.
    // From any thread.
    static bool CanAttackTarget(const Engine::World& world, Camp targetCamp, Engine::Entity target,
                                const Engine::Buffer<AttackedTargetBuffer>& attacked = {});
};

}  // namespace VK_Battle
