/*
 * Runs two skills that strengthen units and tint them. The first waits for a request in the cast
 * record, tags the caster and the friendly warriors, and repaints whoever has the tag until the
 * time is over. The second compares a unit's health with a share of its limit and gives its bonus
 * once. Both keep their state in SkillCast, where IsUsed means that the anger is on.
 */
#include "engine/Ecs/Systems.h"
#include "game/Rules/Bonuses/Grants.h"
#include "game/Tables/Skills/Definitions/ActiveSkills.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Records/SkillCast.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

// Units that fight better in anger, and look like it.
namespace VK_Battle {

struct WarriorsAngerTag {};  // it is angry

namespace {

using namespace Varnok;
using Engine::Entity, Engine::World;

// The invincible have a colour of their own.
void Paint(World& world, Entity unit, const Engine::Colour& colour) {
    if (!world.Has<InvincibleTag>(unit))
        world.Set(unit, AFPropertyColorComponent{{colour.r, colour.g, colour.b, colour.a}});
}
constexpr Engine::Colour White{1, 1, 1, 1};

// A button makes the owner and all warriors of his side angry for a time.
class WarriorsAngerSystem final : public Engine::System {
    using Cast = SkillCast<WarriorsAngerSkill>;
    const Engine::Query m_casters =
        Engine::All<Cast, AFPropertyColorComponent>().None<RemoveTag, HPZeroTag, GhostTag>();
    const Engine::Query m_friends = Engine::All<FriendTag, AttributeDataComponent, AFPropertyColorComponent>()
                                        .None<RemoveTag, HPZeroTag, GhostTag>();
    const Engine::Query m_angry = Engine::All<WarriorsAngerTag>();

    void Create(World&) override { Require(m_casters); }

    void Update(World& world) override {
        for (const Entity caster : world.Entities(m_casters)) {
            Cast& cast = world.Get<Cast>(caster);
            const WarriorsAngerSkill& skill = *cast.Skill;
            // The request is cleared even if the anger is already on, so a press during it is
            // dropped and does not prolong it. IsUsed is set only when there was a request,
            // because the second exchange is not reached otherwise.
            if (std::exchange(cast.IsAsked, false) && !std::exchange(cast.IsUsed, true)) {
                // From here on SinceStrike is the age of the anger.
                cast.SinceStrike = 0;
                Anger(world, caster, skill);
                for (const Entity unit : world.Entities(m_friends))
                    if (world.Get<AttributeDataComponent>(unit).occupation == VK_Base::Occupation::Warrior)
                        Anger(world, unit, skill);
            }
            if (!cast.IsUsed) continue;
            cast.SinceStrike += world.Delta();
            // With a time of 5, the first frame that brings the sum to 5 clears the flag. The loop
            // below still runs in that frame, which is what paints the units white and takes their
            // tags away.
            cast.IsUsed = cast.SinceStrike < static_cast<float>(skill.time);
            // In each frame: others colour units, too.
            for (const Entity unit : world.Entities(m_angry)) {
                Paint(world, unit, cast.IsUsed ? skill.color : White);
                if (!cast.IsUsed) world.Remove<WarriorsAngerTag>(unit);
            }
        }
    }
    static void Anger(World& world, Entity unit, const WarriorsAngerSkill& skill) {
        world.Add<WarriorsAngerTag>(unit);
        // A unit without this buffer still gets the tag, and so the colour, but no bonus.
        if (auto grants = world.Buffer<LimitedTimeEnhancementBuffer>(unit))
            grants.Add(Grant(skill, static_cast<float>(skill.time)));
    }
};
VARNOK_SYSTEM(WarriorsAngerSystem);

// Once, when little of its life is left, a unit becomes angry for the rest of the battle.
class BerserkerWrathSystem final : public Engine::System {
    using Cast = SkillCast<BerserkerWrathSkill>;
    const Engine::Query m_units =
        Engine::All<Cast, HealthComponent, AFPropertyColorComponent, LimitedTimeEnhancementBuffer>()
            .None<RemoveTag, HPZeroTag, GhostTag>();

    void Create(World&) override { Require(m_units); }

    void Update(World& world) override {
        for (const Entity unit : world.Entities(m_units)) {
            Cast& cast = world.Get<Cast>(unit);
            const auto& health = world.Get<HealthComponent>(unit);
            const float limit = cast.Skill->triggerPercent * static_cast<float>(health.limit());
            // With a triggerPercent of 0.25 and a limit of 1000, the anger begins at 250 or less.
            // IsUsed is never cleared here, so healing does not end it and a second fall adds no
            // second bonus.
            if (!cast.IsUsed && limit >= static_cast<float>(health.current)) {
                cast.IsUsed = true;
                world.Buffer<LimitedTimeEnhancementBuffer>(unit).Add(Grant(*cast.Skill, AllBattle));
            }
            if (cast.IsUsed) Paint(world, unit, cast.Skill->color);
        }
    }
};
VARNOK_SYSTEM(BerserkerWrathSystem);

}  // namespace
}  // namespace VK_Battle
