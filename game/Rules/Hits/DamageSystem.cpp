/*
 * Empties the damage requests of the units once a frame. Take splits a request by its option bits:
 * an attack entry for the calculation, an event for each status, and a posted message where there
 * is something to see. Units are handled in parallel, so changes go through a command buffer that
 * is played back at the end of the simulation, and pictures go through the trigger bus. The system
 * also registers the handler of those messages for as long as it exists.
 */
#include "game/Rules/Hits/DamageSystem.h"

#include "game/Rules/Hits/AddEffectTrigger.h"
#include "game/Rules/Hits/HitParts.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::Entity;

// Calculates nothing yet: it copies the attacker's values into an entry on the unit, so the later
// calculation doesn't have to look the attacker up.
void CalculateDamage(Engine::CommandBuffer& commands, Entity unit, const DamageResult& request) {
    const DamageParamData& attacker = request.paramData;
    commands.Append(unit, VK_Battle::AttackBuffer{.attacker = request.origin,
                                                  .attackEffect = {},
                                                  .skill = request.uniqueID,
                                                  .attackerAtk = attacker.baseATK,
                                                  .attackerStrikes = attacker.crit,
                                                  .attackerIncreasedDamage = static_cast<float>(attacker.increase),
                                                  .attackerStrikesDamage = static_cast<float>(attacker.critDamage),
                                                  .attackerSkillDamageRate = attacker.skillDamageRate,
                                                  .attackerSkillDamageRateForPlayer = attacker.skillDamageRateForPlayer,
                                                  .attackerOccupation = VK_Base::Occupation(request.classifyID)});
}

// Hands out what is requested: attacks, which DamagesSystem works off, and events for the systems of the statuses. What
// an event looks like shows even on the immune.
class DamageSystem final : public Engine::System {
    // Units left out here keep their requests, since the buffer is cleared only for those that are
    // visited.
    const Engine::Query m_units =
        Engine::All<DamageBufElement>().None<RemoveTag, GhostTag, IgnoreDamageTag, HitPartComponent>();
    AI::TriggerRef msAddEffectTrigger;

    void Create(Engine::World&) override {
        Require(m_units);
        // Serves whoever posts this event, the burns of AddElementBuffSystem included, not only
        // the messages from Take.
        msAddEffectTrigger = AI::TriggerBus::AddTrigger(AddEffectTrigger::Event, &AddEffectTrigger::Trigger);
    }
    void Destroy(Engine::World&) override { AI::TriggerBus::RemoveTrigger(msAddEffectTrigger); }

    void Update(Engine::World& world) override {
        // While time stands still the requests stay in their buffers and are taken when it runs
        // again.
        if (world.Delta() <= 0) return;
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_units, [&](Entity unit, Engine::Buffer<DamageBufElement> requests) {
            for (const auto& [request] : requests) Take(world, commands, unit, request);
            requests.Clear();
        });
    }

    static void Take(const Engine::World& world, Engine::CommandBuffer& commands, Entity unit,
                     const DamageResult& request) {
        // Returns whether the request asks for the status, not whether the unit took it; the
        // pictures below depend on that. A request with Calculate and Dizziness gives one attack,
        // one dizziness event and the stun effect, and the other calls return false.
        const auto dispense = [&]<class Status>(Status, const typename Status::Event& event) {
            const bool isWanted = (request.options & Status::Option) != DamageOptions::None;
            if (isWanted) DamageOptionUtils::Dispense<Status>(world, commands, unit, event);
            return isWanted;
        };
        if ((request.options & DamageOptions::Calculate) != DamageOptions::None)
            CalculateDamage(commands, unit, request);

        // A copy, because the request is const and the origin of the push may have to be replaced:
        // if dynamic isn't 0, it is the position of the request itself.
        KnockEventComponent knock = request.knockData;
        if (knock.dynamic != 0) knock.skillPos = request.position;
        // The order matters: dispense must run even if there is no effect to show, so the id is
        // tested after it. The time is 0 because ShowPush doesn't read it.
        if (dispense(KnockbackStatus(), knock) && knock.hitEffectID > 0)
            AI::TriggerBus::PostTrigger(AddEffectTrigger::Event,
                                        {unit, DamageOptions::Knockback, 0, knock.hitEffectID, knock.skillPos});
        if (dispense(DizzinessStatus(), request.dizzinessData))
            AddEffectTrigger::AddBufferEffect(unit, DamageOptions::Dizziness, request.dizzinessData.duration);
        // No picture is posted for silence, bleeding, a change of speed or being turned, so the
        // result isn't needed.
        dispense(SilenceStatus(), request.silenceData);
        dispense(BleedStatus(), request.bleedData);
        if (dispense(CauterizeStatus(), request.cauterizeData))
            AddEffectTrigger::AddBufferEffect(unit, DamageOptions::Cauterize, request.cauterizeData.duration);
        dispense(ChangeSpeedStatus(), request.changeSpeedData);
        dispense(TurnedStatus(), request.turnedData);
    }
};
VARNOK_SYSTEM(DamageSystem);

}  // namespace
}  // namespace Varnok
