/*
 * Makes fires laid on units cost them life over time. The first system turns each laid fire into a
 * burn of its own and posts the picture for it; the second counts the burns on and requests a loss
 * of life at every interval. They share only the BurnDamageBuffer of the unit, and both pass over
 * units that are dying, removed or ghosts.
 */
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Systems.h"
#include "game/Rules/Hits/AddEffectTrigger.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

using namespace Varnok;
using Engine::Buffer, Engine::Entity;

// Every fire that is laid on a unit burns by itself.
class AddElementBuffSystem final : public Engine::System {
    const Engine::Query m_units =
        Engine::All<AddElementBuffer, BurnDamageBuffer>().None<HPZeroTag, RemoveTag, GhostTag>();

    void Create(Engine::World&) override { Require(m_units); }
    void Update(Engine::World& world) override {
        world.EachParallel(m_units, [](Entity unit, Buffer<AddElementBuffer> laid, Buffer<BurnDamageBuffer> burns) {
            for (const AddElementBuffer& fire : laid) {
                // Elements other than fire are not kept for later: the Clear below drops them too.
                if (fire.skillDamageBuff != SkillDamageBuff::Fire) continue;
                burns.Add({fire.entity, fire.skill, fire.damage, fire.intervalTime, fire.totalTime});
                AddEffectTrigger::AddBufferEffect(unit, DamageOptions::Cauterize, fire.totalTime);
            }
            laid.Clear();
        });
    }
};
VARNOK_SYSTEM(AddElementBuffSystem);

class BurnDamageSystem final : public Engine::System {
    const Engine::Query m_DoBurnDamageJobQuery = Engine::All<BurnDamageBuffer>().None<HPZeroTag, RemoveTag, GhostTag>();

    void Create(Engine::World&) override { Require(m_DoBurnDamageJobQuery); }
    void Update(Engine::World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_DoBurnDamageJobQuery, [&](Entity unit, Buffer<BurnDamageBuffer> burns) {
            bool isOver = true;
            for (BurnDamageBuffer& burn : burns) {
                // Checked before the time is added, so a burn with a totalTime of 0 never hurts. A
                // finished burn stays in the buffer, skipped, until the others are over as well.
                burn.isComplete |= burn.timer >= burn.totalTime;
                if (burn.isComplete) continue;
                isOver = false;
                burn.timer += world.Delta();
                // With an interval of 1 and frames of 0.5, counted from 0, two frames add up to 1
                // and the third one hits and starts again from 0.
                if (burn.damageIntervalTimer < burn.damageInterval) {
                    burn.damageIntervalTimer += world.Delta();
                    continue;
                }
                burn.damageIntervalTimer = 0;
                // The interval has already begun anew, so a hit on an invincible unit is lost, not
                // put off.
                if (!world.Has<InvincibleTag>(unit))
                    commands.Append(unit, HPReductionBuffer{burn.attacker, burn.skill, burn.damage, DamageType::Nomal});
            }
            if (isOver) burns.Clear();
        });
    }
};
VARNOK_SYSTEM(BurnDamageSystem);

}  // namespace
}  // namespace VK_Battle
