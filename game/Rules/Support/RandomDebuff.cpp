/*
 * Counts time for each caster and, when one is due, gives the whole army healing, a blow, more
 * speed or less speed. The kind is drawn once before the loop over the units, so all of them get
 * the same. Healing, hits and speed changes are appended to the units' buffers, and only the
 * colour is written directly.
 */
#include "engine/Core/Random.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Systems.h"
#include "game/Rules/Bonuses/Grants.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Records/SkillCast.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using namespace Varnok;
using Engine::Entity;

// From time to time one of four things, good or bad, happens to all of the player's army but his hero.
class RandomDebuffSystem final : public Engine::System {
    using Cast = SkillCast<RandomDebuffSkill>;
    const Engine::Query m_casters = Engine::All<Cast>().None<RemoveTag>();
    const Engine::Query m_army =
        Engine::All<FriendTag, AttributeDataComponent, HealthComponent, AFPropertyColorComponent>()
            .None<PlayerTag, GhostTag>();

    void Create(Engine::World&) override { Require(m_casters); }

    void Update(Engine::World& world) override {
        const RandomDebuffSkill* skill = nullptr;  // at most one in a frame: the last that is due
        Entity attacker;
        // If two casters are due in the same frame, both counts start again, but only the later
        // one supplies the skill and the attacker.
        world.Each(m_casters, [&](Entity caster, Cast& cast) {
            cast.SinceStrike += world.Delta();
            if (cast.SinceStrike < cast.Skill->interval) return;
            cast.SinceStrike = 0;
            skill = cast.Skill;
            attacker = caster;
        });
        if (!skill) return;

        // Kinds is the number of effects and the bound of the draw. A new effect belongs before it
        // and needs a case of its own, since default stands for SlowDown.
        enum { Heal, Blow, SpeedUp, SlowDown, Kinds };
        const int32_t kind = Engine::SharedRandom().Int(Kinds);
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        // The units are handled in parallel, so each call writes only to its own unit's colour and
        // leaves the rest to the command buffer.
        world.EachParallel(m_army, [&](Entity unit, const AttributeDataComponent& attributes,
                                       const HealthComponent& health, AFPropertyColorComponent& colour) {
            const auto ofLife = [&](float share) {
                // The fraction is cut off: a share of 0.25 of a limit of 1001 gives 250.
                return Engine::Truncate<int32_t>(share * static_cast<float>(health.limit()));
            };
            switch (kind) {
                case Heal: return commands.Append(unit, HPRestoredBuffer{.value = ofLife(skill->healingRate)});
                case Blow:
                    // The attack is a share of the unit's own life limit, not the caster's attack:
                    // at a rate of 0.25, a unit with 400 gets 100 and one with 2000 gets 500. The
                    // attacker's bonus is likewise filled from the unit's own damageReduction.
                    return commands.Append(unit, HitBuffer{{.attacker = attacker,
                                                            .attackerAtk = ofLife(skill->damageRateOfHealth),
                                                            .attackerIncreasedDamage = attributes.damageReduction(),
                                                            .attackerSkillDamageRate = 1}});
                case SpeedUp:
                    colour.Value = {0.9f, 0.8f, 0.3f, 1};
                    return commands.Append(unit, Faster(skill->accelRate, skill->accelRateTime));
                default:
                    colour.Value = {0.25f, 0.7f, 0.9f, 1};
                    return commands.Append(unit, Slower(skill->decelRate, skill->decelRateTime));
            }
        });
    }
};
VARNOK_SYSTEM(RandomDebuffSystem);

}  // namespace
}  // namespace VK_Battle
