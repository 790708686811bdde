/*
 * Decides what the two parts of the rain do to the units that touch them. FirstDrops leaves the
 * hit as it is and lays a picture over the struck unit. Rain keeps two countdowns in its component
 * and heals from within Strikes, before it answers whether the damage is due too, so one call
 * drives both.
 */
#include "game/Rules/Areas/ForestRain.h"

#include "game/Rules/Hits/HitEffects.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Effects/EffectRequests.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using AI::SkillAI::ForestRainComponent, AI::SkillAI::ForestRainDotComponent;
using Engine::World;

struct FirstDrops : HitRule<ForestRainComponent> {
    static constexpr bool OncePerTarget = true;
    explicit FirstDrops(const World& world) : m_world(world) {}

    static bool Strikes(const HitEffect<ForestRainComponent>&) { return true; }
    // The hit record is not touched; the call serves to append the picture, and a target without a
    // transform gets none. The picture takes x and y from the unit, but its z is fixed.
    void Change(SkillDamageDataComponent&, const HitEffect<ForestRainComponent>& rain, Entity target) const {
        const auto* place = m_world.Find<Engine::LocalTransform>(target);
        if (!place) return;
        constexpr float InFront = -50;
        const Engine::Vector3 at(place->Position.x, place->Position.y, InFront);
        rain.Commands.Append(target,
                             Varnok::EffectSimpleBufElement{
                                 {.effectID = rain.Own.effectID, .duration = rain.Own.duringTime, .position = at}});
    }

private:
    const World& m_world;
};
VARNOK_SYSTEM_AS("ForestRainEffectSystem", HitEffectSystem<FirstDrops>);

struct Rain : HitRule<ForestRainDotComponent> {
    static constexpr bool OncePerTarget = false;
    using Leaves = HitEffect<ForestRainDotComponent>;
    explicit Rain(const World& world) : m_world(world) {}

    // While nobody is touched, neither countdown moves. With both timers at 0, the first contact
    // therefore heals and hurts in the same frame. Each countdown is asked on its own line, so
    // that one being due never holds up the other.
    bool Strikes(const Leaves& rain) const {
        ForestRainDotComponent& own = rain.Own;
        if (rain.Touched.IsEmpty()) return false;  // it waits for somebody
        if (IsDue(own.healingTimer, own.healingInterval)) Heal(rain);
        return IsDue(own.damageTimer, own.damageInterval);
    }
    static void Change(SkillDamageDataComponent& hit, const Leaves& rain, Entity) { SetRate(hit, rain.Own.damageRate); }

private:
    // Counts down and starts again when it is due. With an interval of 1 and frames of 0.25, the
    // timer goes 1, 0.75, 0.5, 0.25, 0, and the fifth call after the last due one is due again. An
    // interval of 0 is due on every call.
    bool IsDue(float& timer, float interval) const {
        const bool isDue = timer <= 0;
        timer = isDue ? interval : timer - m_world.Delta();
        return isDue;
    }
    void Heal(const Leaves& rain) const {
        const ForestRainDotComponent& own = rain.Own;
        // targetCamp is the side that the rain hurts, so the other one is healed: a rain against
        // Camp::Enemy asks for units of Camp::Friend.
        const Camp side = rain.Damage.targetCamp == Camp::Friend ? Camp::Enemy : Camp::Friend;  // that sent it
        for (const Engine::StatefulTriggerEvent& contact : rain.Touched) {
            const Entity unit = contact.GetOtherEntity(rain.Self);
            const auto* health = m_world.Find<Varnok::HealthComponent>(unit);
            if (!health || !SkillUtils::CanAttackTarget(m_world, side, unit)) continue;
            const bool isHero =
                unit == Varnok::PlayerSelfDatabase::entity || m_world.Has<VK_UI::ArenaEnemyPlayerTag>(unit);
            const float rate = isHero ? own.heroHealing : own.soldierHealing;
            // The rate is a share of the unit's own limit, and fractions are dropped: 0.25 of 1250
            // gives 312.
            const auto value = Engine::Truncate<int32_t>(rate * static_cast<float>(health->limit()));
            rain.Commands.Append(unit, HPRestoredBuffer{value, false, own.owner});
        }
    }
    const World& m_world;
};
VARNOK_SYSTEM_AS("ForestRainDotEffectSystem", HitEffectSystem<Rain>);

}  // namespace
}  // namespace VK_Battle
