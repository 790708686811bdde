/*
 * Takes one look at a unit's target and either asks for a new one or walks towards it, so it has
 * to be called again and again.
 */
#include "game/Minds/Skills/Areas/Storming.h"

#include "game/Minds/Skills/NearestEnemy.h"
#include "game/Minds/Walking.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Skill {

void Storm(Engine::Entity unit, float range) {
    using Manager = Varnok::EntityCommonManager;
    if (AI::LivingTarget(unit).IsNull()) return static_cast<void>(AI::NearestEnemy::Ask(unit));
    const AI::Walker walker(unit);
    if (!walker) return;
    constexpr float OnTop = 0.7f;
    // A range below 0.7 is replaced by the radius of the unit's own agent.
    if (walker.GoToTarget(range < OnTop ? walker.Agent()->radius : range))
        Manager::RemoveTag<Varnok::IgnoreKnockbackTag>(unit);
    else
        Manager::AddTag<Varnok::IgnoreKnockbackTag>(unit);
}

}  // namespace Skill
