/*
 * Builds four queries in Create and leaves them in static members, which other code can read
 * without having the system itself. The pair for living units is the same in any battle, while the
 * other depends on InDuel at that moment.
 */
#include "game/Rules/Support/AISystem.h"

#include "engine/Ecs/Transforms.h"
#include "game/Battle/InGamingData.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace AI {

using Varnok::FriendMonsterTag, Varnok::FriendTag, Varnok::OpponentTag;

void AISystem::Create(Engine::World&) {
    const Engine::Query living = Engine::All<Varnok::HealthComponent, Engine::LocalTransform>()
                                     .None<Varnok::RemoveTag, VK_Battle::HPZeroTag, Varnok::GhostTag>();
    m_FriendHealthWithPlayerQuery = living.All<FriendTag>();
    m_EnemyHealthWithPlayerQuery = living.All<OpponentTag>();
    // HPZeroTag is not ruled out here, so a unit without life still counts until it gets a
    // RemoveTag or GhostTag.
    const Engine::Query units =
        Engine::All<Engine::LocalTransform, Varnok::HealthComponent, VK_Battle::AttributeDataComponent>()
            .None<Varnok::RemoveTag, Varnok::GhostTag>();
    if (VK_Base::InGamingData::InDuel()) {
        m_FriendLocalTransformQuery = units.All<FriendTag>().None<FriendMonsterTag>();
        m_EnemyLocalTransformQuery = units.All<OpponentTag>();
    } else {
        // A FriendMonsterTag outweighs an OpponentTag here, so a unit with both is a friend and
        // not an enemy.
        m_FriendLocalTransformQuery = units.Any<FriendTag, FriendMonsterTag>();
        m_EnemyLocalTransformQuery = units.All<OpponentTag>().None<FriendMonsterTag>();
    }
}

VARNOK_SYSTEM(AISystem);

}  // namespace AI
