/*
 * Restores life through spells that fly to a unit, a baptism, orbiting lights and an aura. The
 * first three share Heal, which takes a part of the healer's attack and can call back a unit at
 * zero life; the aura counts its own time and works from an attack value stored in its component.
 * Nothing here writes health directly: each amount is appended as an HPRestoredBuffer through a
 * command buffer.
 */
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using Engine::Buffer, Engine::LocalTransform, Engine::Query, Engine::StatefulTriggerEvent, Engine::World;
using Engine::CommandBuffer;

// A part of the healer's attack. Who has lost his last life in this very frame is saved; a death that has begun goes
// on.
void Heal(const World& world, CommandBuffer& commands, Entity unit, const SkillDamageDataComponent& healer,
          float rate) {
    // The unit may be gone by the time the healing arrives, so this is asked before anything is
    // appended to it.
    if (!world.Exists(unit) || world.Has<ProcessDieTag>(unit)) return;
    // Fractions are dropped: a rate of 1.5 with an attack of 75 restores 112.
    const int32_t value = Engine::Truncate<int32_t>(rate * static_cast<float>(healer.attackerAtk));
    commands.Append(unit, HPRestoredBuffer{value, false, healer.attacker});
    // Without this the unit would get life back and still carry the mark of having none.
    if (world.Has<HPZeroTag>(unit)) commands.Remove<HPZeroTag>(unit);
}

// One flight for two kinds of spell. The flat one measures its distance in x and y alone and names
// its healer; the other measures in all three axes and heals in nobody's name.
template <class Spell>
class HealingSpellSystem final : public Engine::System {
    static constexpr bool IsFlat = std::is_same_v<Spell, HealingSpellComponent>;
    // RemoveTag is added through the command buffer at the end of the simulation; leaving out
    // spells that have it keeps one from healing again before it is gone.
    const Query m_spells = Engine::All<Spell, SkillDamageDataComponent, LocalTransform>()
                               .template None<Varnok::RemoveTag, Varnok::GhostTag>();
    void Create(World&) override { Require(m_spells); }
    void Update(World& world) override {
        CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.Each(m_spells, [&](Entity self, const Spell& spell, const SkillDamageDataComponent& by,
                                 const LocalTransform& place) {
            const auto* target = world.Find<LocalTransform>(spell.targetEntity);
            if (target) {
                Engine::Vector3 way = target->Position - place.Position;
                if (IsFlat) way.z = 0;
                // Leaves just this spell for the frame: it flies on and is measured again in the
                // next one. At exactly the offset it counts as arrived.
                if (glm::length(way) > spell.offset) return;
                SkillDamageDataComponent healer = by;
                // Clears the name in the copy alone; the attack, from which Heal works out the
                // amount, stays.
                if (!IsFlat) healer.attacker = {};
                Heal(world, commands, spell.targetEntity, healer, by.attackerSkillDamageRate);
            }
            commands.Add<Varnok::RemoveTag>(self);  // also when there is nobody left to fly to
        });
    }
};
VARNOK_SYSTEM_AS("HealingSpellEffectSystem", HealingSpellSystem<HealingSpellComponent>);
VARNOK_SYSTEM_AS("HealingSpellNoneStartupEffectSystem", HealingSpellSystem<HealingSpellNoneStartupComponent>);

struct BaptismHits : SingleHits<BaptismComponent, &BaptismComponent::isDone> {
    explicit BaptismHits(World& world) : SingleHits(world), m_world(world) {}

    // The base rule decides the moment, and the healing hangs on its yes. It goes to the target
    // kept in the component, whoever is touched by the strike.
    bool Strikes(const HitEffect<BaptismComponent>& effect) const {
        if (!SingleHits::Strikes(effect)) return false;
        Heal(m_world, effect.Commands, effect.Own.targetEntity, effect.Damage, effect.Own.healingRate);
        return true;
    }

private:
    const World& m_world;
};
VARNOK_SYSTEM_AS("BaptismEffectSystem", HitEffectSystem<BaptismHits>);

struct SpiralHealingTouches : OrbitHits<SpiralHealingComponent> {
    explicit SpiralHealingTouches(World& world) : OrbitHits(world), m_world(world) {}

    // Lets every unit through, because the choice of side is made in Touch.
    static bool Means(const World&, Entity) { return true; }
    void Touch(const HitEffect<SpiralHealingComponent>& light, Entity unit) const {
        // targetCamp is the side that the light is against, so a light against Camp::Friend
        // belongs to the enemy and heals units with an OpponentTag; otherwise a FriendTag is
        // needed.
        const bool isEnemys = light.Damage.targetCamp == Camp::Friend;
        if (isEnemys ? !m_world.Has<Varnok::OpponentTag>(unit) : !m_world.Has<Varnok::FriendTag>(unit)) return;
        Heal(m_world, light.Commands, unit, light.Damage, light.Damage.attackerSkillDamageRate);
    }

private:
    const World& m_world;
};
VARNOK_SYSTEM_AS("SpiralHealingEffectSystem", HitEffectSystem<SpiralHealingTouches>);

// Heals in pulses those who stand in the aura at that moment.
class HolySpearBaptismEffectSystem final : public Engine::System {
    const Query m_auras =
        Engine::All<HolySpearBaptismComponent, StatefulTriggerEvent>().None<Varnok::RemoveTag, Varnok::GhostTag>();

    void Create(World&) override { Require(m_auras); }
    void Update(World& world) override {
        CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.Each(m_auras, [&](Entity self, HolySpearBaptismComponent& own, Buffer<StatefulTriggerEvent> touched) {
            // The frame that fills the timer doesn't heal yet: with an interval of 1 and frames of
            // 0.25, four frames count and the fifth heals. Time runs on with nobody inside, and a
            // pulse that finds nobody is spent.
            if (own.timer < own.interval) {
                own.timer += world.Delta();
                return;
            }
            own.timer = 0;
            // The side comes from the one who made the aura, as this query asks for no damage
            // record with a targetCamp.
            const Camp side = world.Has<Varnok::MonsterTag>(own.fatherEntity) ? Camp::Enemy : Camp::Friend;
            for (const StatefulTriggerEvent& contact : touched) {
                const Entity unit = contact.GetOtherEntity(self);
                if (!SkillUtils::CanAttackTarget(world, side, unit) || !world.Has<Varnok::HealthComponent>(unit))
                    continue;
                const float rate = world.Has<Varnok::PlayerTag>(unit) ? own.playerRecoverRate : own.guardianRecoverRate;
                // These rates are in percent, unlike those given to Heal: 25 with an attack of 330
                // restores 82.
                const auto value = Engine::Truncate<int32_t>(rate * static_cast<float>(own.atkOfFatherEntity) * 0.01f);
                commands.Append(unit, HPRestoredBuffer{value, false, own.fatherEntity});
            }
        });
    }
};
VARNOK_SYSTEM(HolySpearBaptismEffectSystem);

}  // namespace
}  // namespace VK_Battle
