/*
 * Counts down how long the hero stands still, marks him and his friends with CanShadowSleepTag
 * when the wait is over, and then asks for healing at intervals. The skill's base.timer holds the
 * wait, cast.SinceStrike the time since the last healing. The hero's tag leads: friends are healed
 * only from his Recover, so without it their own tags do nothing here.
 */
#include "engine/Ecs/Systems.h"
#include "engine/Ecs/Transforms.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Records/SkillCast.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {

struct CanShadowSleepTag {};  // it sleeps

namespace {

using namespace Varnok;
using Engine::Entity, Engine::World;

// When the hero has stood still for a while, he and his side sleep and recover until he moves; at the highest level
// they sleep on, and he only rests better while he stands.
class ShadowSleepSystem final : public Engine::System {
    using Cast = SkillCast<ShadowSleepSkill>;
    const Engine::Query m_hero =
        Engine::All<PlayerTag, Cast, AttributeDataComponent, HealthComponent>().None<RemoveTag, GhostTag>();
    const Engine::Query m_friends = Engine::All<FriendTag, Engine::LocalTransform, HealthComponent>()
                                        .None<PlayerTag, RemoveTag, HPZeroTag, GhostTag>();
    const Engine::Query m_sleepers = m_friends.All<CanShadowSleepTag>();

    void Create(World&) override { Require(m_hero); }

    void Update(World& world) override {
        for (const Entity hero : world.Entities(m_hero)) {
            Cast& cast = world.Get<Cast>(hero);
            SkillBaseData& base = cast.skillBaseData;
            const Engine::Vector3 stick = PlayerSelfDatabase::joystickDir;
            // With a cd of 0 the stick is ignored, and moving wakes nobody.
            const bool isMoving = (stick.x != 0 || stick.y != 0) && base.cd != 0;
            const bool wakes = isMoving && !cast.Skill->isMaxLevel;
            // Read before Wait may add the tag, so recovery starts with the next update at the
            // earliest.
            const bool isAsleep = world.Has<CanShadowSleepTag>(hero);
            // Moving refills the wait before Wait takes its step, so with a positive cd it can't
            // run out while he walks.
            if (wakes) base.timer = base.cd;
            if (!world.Has<HPZeroTag>(hero)) Wait(world, hero, base);
            if (!isAsleep) continue;
            Recover(world, hero, cast, cast.Skill->isMaxLevel && !isMoving);
            if (wakes) world.Remove<CanShadowSleepTag>(hero);
        }
    }

    void Wait(World& world, Entity hero, SkillBaseData& base) const {
        if (base.timer > 0) {
            base.timer -= world.Delta();
            return;
        }
        // The wait starts over during sleep, too. When it ends again, friends who have joined
        // since get the tag as well.
        base.timer = base.cd;
        world.Add<CanShadowSleepTag>(hero);
        for (const Entity unit : world.Entities(m_friends)) world.Add<CanShadowSleepTag>(unit);
    }

    void Recover(World& world, Entity hero, Cast& cast, bool isDeep) const {
        const ShadowSleepSkill& skill = *cast.Skill;
        // The step that passes the interval does not heal yet: with an interval of 1 and steps of
        // 0.4, three calls bring it to 1.2, and the fourth heals.
        if (cast.SinceStrike <= skill.recoverInterval) {
            cast.SinceStrike += world.Delta();
            return;
        }
        cast.SinceStrike = 0;
        // 1 or 0, so the extra shares of the highest level count in full or drop out.
        const auto more = static_cast<float>(isDeep);
        const auto atk = static_cast<float>(world.Get<AttributeDataComponent>(hero).atk());
        const auto heal = [&](Entity unit, float ofLife, float ofAtk) {
            const auto life = static_cast<float>(world.Get<HealthComponent>(unit).limit());
            // A share of the unit's own life limit and one of the hero's attack: 0.5 of 101 and
            // 0.5 of 10 give 55.5, cut to 55.
            const auto value = Engine::Truncate<int32_t>(ofLife * life + ofAtk * atk);
            if (auto requests = world.Buffer<HPRestoredBuffer>(unit)) requests.Add({value, false, hero});
        };
        heal(hero, more * skill.maxLevelExPercentPlayer + skill.recoverPercentPlayer,
             more * skill.maxLevelExRatePlayer + skill.recoverRatePlayer);
        for (const Entity unit : world.Entities(m_sleepers))
            heal(unit, more * skill.maxLevelExPercent + skill.recoverPercent,
                 more * skill.maxLevelExRate + skill.recoverRate);
    }
};
VARNOK_SYSTEM(ShadowSleepSystem);

}  // namespace
}  // namespace VK_Battle
