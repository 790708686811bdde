/*
 * Collects the units of the player's side whose attributes satisfy the caller's predicate.
 */
#pragma once

#include "game/DuveDez/Varnok/Units/UnitComponents.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "game/DuveDez/Varnok/World/RemovalTags.h"
#include "game/DuveDez/VK_Battle/Records/BattleRecords.h"

namespace VK_Battle {

// Units of the player's side without these tags.
template <class... Without>
std::vector<Engine::Entity> Friends(auto&& isMeant) {
    // Made at the first call and kept, one for each instantiation of the template.
    static const Engine::Query All =
        Engine::All<AttributeDataComponent, Varnok::FriendTag>().None<Varnok::RemoveTag, Without...>();
    auto& world = Varnok::EntityWorldManager::World();
    std::vector<Engine::Entity> friends;
    for (const Engine::Entity unit : world.Entities(All))
        if (isMeant(world.Get<AttributeDataComponent>(unit))) friends.push_back(unit);
    // The caller gets its own list, so it may change the world while going through it.
    return friends;
}

}  // namespace VK_Battle
