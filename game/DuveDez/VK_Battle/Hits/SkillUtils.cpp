/*
 * Decides whether an effect may hit a unit, with the two exclusions first and the query of the
 * wanted side last.
 */
#include "game/DuveDez/VK_Battle/Hits/SkillUtils.h"

#include "game/DuveDez/AI/AISystem.h"

namespace VK_Battle {

bool SkillUtils::CanAttackTarget(const Engine::World& world, Camp targetCamp, Engine::Entity target,
                                 const Engine::Buffer<AttackedTargetBuffer>& attacked) {
    // An empty list, the default, excludes nobody.
    if (std::ranges::find(attacked, target, &AttackedTargetBuffer::attackedEntity) != attacked.end()) return false;
    if (world.Has<HPZeroTag>(target)) return false;
    switch (targetCamp) {
        case Camp::Friend: return world.Matches(AI::AISystem::m_FriendLocalTransformQuery, target);
        case Camp::Enemy: return world.Matches(AI::AISystem::m_EnemyLocalTransformQuery, target);
        // A camp other than these two hits nobody.
        default: return false;
    }
}

}  // namespace VK_Battle
