#pragma once

#include "engine/Ecs/Systems.h"

namespace AI {

// Whom skills count as friends and as enemies of the player. Both sets are chosen when a battle's systems are made:
// between two players, a monster that has changed sides is nobody's friend.
class AISystem : public Engine::System {
public:
    // Also those without health, until they have gone.
    static inline Engine::Query m_FriendLocalTransformQuery, m_EnemyLocalTransformQuery;
    // Those with health, whatever the kind of battle.
    static inline Engine::Query m_FriendHealthWithPlayerQuery, m_EnemyHealthWithPlayerQuery;

    void Create(Engine::World&) override;
};

}  // namespace AI
