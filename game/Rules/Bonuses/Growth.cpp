/*
 * Makes units stronger in two ways, by time and by level. The first system compares the battle's
 * clock with the last interval it paid for and raises limit and life together. The second turns
 * the levels in an InfiniteGrowTag into bonuses appended to the hero, then takes the tag off, so
 * the tag works as a message that is used up.
 */
#include "game/Rules/Bonuses/Growth.h"

#include "engine/Ecs/CommandBuffer.h"
#include "game/Rules/Bonuses/Bonus.h"
#include "game/Rules/Items/HeroLevels.h"
#include "game/Rules/Managers/MonsterManager.h"
#include "game/Tables/Skills/Definitions/TagSkills.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Records/SkillCast.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

// Units that become stronger as the battle goes on.
namespace VK_Battle {
namespace {

using Engine::Entity, Engine::Truncate;
using Varnok::GhostTag, Varnok::HealthComponent, Varnok::RemoveTag;

// Who comes late gets the intervals that have passed.
class GrowthHealthSystem final : public Engine::System {
    const Engine::Query m_GrowthHealthQuery =
        Engine::All<HealthComponent, GrowthHealthSkillComponent>().None<RemoveTag, GhostTag>();

    void Create(Engine::World&) override { Require(m_GrowthHealthQuery); }

    void Update(Engine::World& world) override {
        const float gameTime = Varnok::MonsterManager::GetTime();
        // Runs in parallel, so the body writes to nothing but the two components of its own unit.
        world.EachParallel(m_GrowthHealthQuery, [&](HealthComponent& health, GrowthHealthSkillComponent& growth) {
            // A negative value means not measured yet. The limit is kept once, so later growth is
            // a share of this first value and doesn't compound.
            if (growth.beginHealth < 0) growth.beginHealth = health.limit();
            // An interval of 0 or less counts as none passed, which also avoids the division.
            const int32_t passed = growth.interval > 0 ? Truncate<int32_t>(gameTime / growth.interval) : 0;
            if (passed <= growth.lastAddInterval) return;
            // Pays for all missed intervals at once and notes them as paid. At 35 seconds with an
            // interval of 10, three have passed; if one was paid, two are left, and a rate of 0.25
            // on 1000 adds 500.
            const auto intervals = static_cast<float>(passed - std::exchange(growth.lastAddInterval, passed));
            Grow(health, Truncate<int32_t>(intervals * growth.growRate * static_cast<float>(growth.beginHealth)));
        });
    }
};
VARNOK_SYSTEM(GrowthHealthSystem);

// With each level of the hero, for all of his side.
class InfiniteGrowthSystem final : public Engine::System {
    const Engine::Query m_DealInfiniteGrowthJobQuery = Engine::All<InfiniteGrowTag>().None<RemoveTag, GhostTag>();

    void Create(Engine::World&) override { Require(m_DealInfiniteGrowthJobQuery); }

    void Update(Engine::World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.Each(m_DealInfiniteGrowthJobQuery, [&](Entity hero, const InfiniteGrowTag& levels) {
            // A hero without this skill gets no bonus, but his tag is removed all the same.
            if (const auto* growth = world.Find<SkillCast<InfiniteGrowthSkill>>(hero)) {
                auto bonus = StrengthOf<AttributesEnhancementBuffer>(*growth->Skill);
                bonus.id = growth->Skill->id;
                bonus.maxTime = 255;
                // One bonus for each level gained: three levels at once append three equal ones.
                for (int32_t i = 0; i < levels.LevelupNum; ++i) commands.Append(hero, bonus);
            }
            // Were the tag to stay, the same levels would be paid again in the next frame.
            commands.Remove<InfiniteGrowTag>(hero);
        });
    }
};
VARNOK_SYSTEM(InfiniteGrowthSystem);

}  // namespace
}  // namespace VK_Battle
