#pragma once

#include "game/Account/State/FormHooks.h"
#include "game/Account/Tools/Language.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {

// Units of the player's side without these tags.
template <class... Without>
std::vector<Engine::Entity> Friends(auto&& isMeant) {
    static const Engine::Query All =
        Engine::All<AttributeDataComponent, Varnok::FriendTag>().None<Varnok::RemoveTag, Without...>();
    auto& world = Varnok::EntityWorldManager::World();
    std::vector<Engine::Entity> friends;
    for (const Engine::Entity unit : world.Entities(All))
        if (isMeant(world.Get<AttributeDataComponent>(unit))) friends.push_back(unit);
    return friends;
}

// The player reads that nobody can do it. The button needs no rest.
inline float NobodyCan() {
    constexpr int32_t NobodyIsThere = 142;  // a text
    VK_UI::FormHooks::ShowTips(VK_UI::Language(NobodyIsThere));
    return 0;
}

}  // namespace VK_Battle
