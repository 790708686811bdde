/*
 * Tells whether a unit is a boss with less than half of its health limit.
 */
#include "game/DuveDez/AI/Skills/Shots/Shots.h"

#include "game/DuveDez/Varnok/Damage/HealthComponents.h"
#include "game/DuveDez/Varnok/Units/UnitComponents.h"

namespace Skill {

bool IsWoundedBoss(Entity unit) {
    using Manager = Varnok::EntityCommonManager;
    Varnok::HealthComponent health;
    // Exactly half doesn't count: 50 of 100 gives 100 < 100. A boss without a HealthComponent
    // gives false.
    return Manager::HasTag<Varnok::BossTag>(unit) && Manager::QueryComponent(unit, health)
           && health.current * 2 < health.limit();
}

}  // namespace Skill
