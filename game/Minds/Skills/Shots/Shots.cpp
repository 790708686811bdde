/*
 * Two queries that the skill runtimes share: one tests a boss's health, the other gathers living
 * members of a side by occupation.
 */
#include "game/Minds/Skills/Shots/Shots.h"

#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Units/UnitComponents.h"

namespace Skill {

bool IsWoundedBoss(Entity unit) {
    using Manager = Varnok::EntityCommonManager;
    Varnok::HealthComponent health;
    // Doubling the current value avoids the rounding of a halved limit. With a limit of 101, a
    // health of 50 counts as wounded; with a limit of 100 it doesn't, as exactly half is not
    // enough.
    return Manager::HasTag<Varnok::BossTag>(unit) && Manager::QueryComponent(unit, health)
           && health.current * 2 < health.limit();
}

std::vector<Entity> Fellows(const Engine::Query& side, VK_Base::Occupation occupation) {
    std::vector<Entity> fellows;
    const auto& world = Varnok::EntityWorldManager::World();
    world.Each(side, [&](Entity unit) {
        const auto* attributes = world.Find<VK_Battle::AttributeDataComponent>(unit);
        // Units without attributes are passed over, and so are those tagged as ghosts.
        if (attributes && attributes->occupation == occupation && !world.Has<Varnok::GhostTag>(unit))
            fellows.push_back(unit);
    });
    return fellows;
}

}  // namespace Skill
