/*
 * Ends moving shots that touch a shield. HitEffectSystem finds the touches and asks ShieldTouches,
 * which marks the shot for removal and leaves the shield as it is.
 */
#include "game/Rules/Support/Shields.h"

#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/Motion/Flights.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using Shield = HitEffect<AI::SkillAI::ShieldEffectComponent>;

struct ShieldTouches : HitRule<AI::SkillAI::ShieldEffectComponent> {
    static constexpr bool OncePerTarget = false;
    explicit ShieldTouches(const Engine::World& world) : m_world(world) {}

    static bool Strikes(const Shield&) { return true; }
    // A shot aimed at the same camp as the shield's own damage comes from the shield's side and
    // passes. So does whatever has no damage data or does not move by VK2DMoveComponent.
    bool MayHit(const Shield& shield, Entity touched) const {
        const auto* shot = m_world.Find<SkillDamageDataComponent>(touched);
        return shot && m_world.Has<VK2DMoveComponent>(touched) && shot->targetCamp != shield.Damage.targetCamp
               && !m_world.Has<Varnok::BossTag>(shot->attacker);
    }
    static bool Means(const Engine::World&, Entity) { return true; }
    static void Touch(const Shield& shield, Entity shot) { shield.Commands.Add<Varnok::RemoveTag>(shot); }

private:
    const Engine::World& m_world;
};
VARNOK_SYSTEM_AS("ShieldEffectSystem", HitEffectSystem<ShieldTouches>);

}  // namespace
}  // namespace VK_Battle
