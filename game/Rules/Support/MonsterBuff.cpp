/*
 * Sends an aura that goes with a monster and strengthens the monsters that it touches. The cast
 * stores the owner and the skill in the aura, and the touch rule uses the owner to tell whether
 * the aura may go on and the skill to make the grants.
 */
#include "game/Rules/Bonuses/Grants.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {

// Around a monster: whichever monster it touches is stronger and faster from then on.
struct MonsterBuffEffectComponent {
    Entity fatherEntity{};
    const MonsterBuffSkill* Skill = nullptr;
};

namespace {

struct MonsterBuffCast : CastRule<MonsterBuffSkill> {
    // Other units may carry the skill, but it does not begin for them.
    static bool MayBegin(const Caster<MonsterBuffSkill>& by) {
        return Varnok::EntityCommonManager::HasTag<Varnok::MonsterTag>(by.Owner);
    }
    static void Strike(const Caster<MonsterBuffSkill>& by) {
        const Engine::Vector3 offset = by.Skill.skillOffset;
        // A copy, so that the fixed Scale applies to this aura and leaves the caster's own data
        // alone.
        Sender aura = by;
        aura.Scale = 1;
        aura.Send(by.At + offset, MonsterBuffEffectComponent{by.Owner, &by.Skill},
                  FakeParentComponent{by.Owner, true, offset});
    }
};
VARNOK_SYSTEM_AS("MonsterBuffSystem", CircleSystem<MonsterBuffCast>);

struct MonsterBuffTouches : HitRule<MonsterBuffEffectComponent> {
    // Touch appends its two grants without looking for earlier ones, so repeated touches would
    // pile them up.
    static constexpr bool OncePerTarget = true;
    explicit MonsterBuffTouches(const Engine::World& world) : m_world(world) {}

    bool Strikes(const HitEffect<MonsterBuffEffectComponent>& aura) const {
        // Once the owner has no cast record for this skill, the aura is removed and touches nobody
        // more.
        if (m_world.Has<SkillCast<MonsterBuffSkill>>(aura.Own.fatherEntity)) return true;
        aura.Commands.Add<Varnok::RemoveTag>(aura.Self);
        return false;
    }
    static bool Means(const Engine::World& world, Entity touched) {
        return world.Has<Varnok::MonsterTag>(touched) && world.Has<AttributeDataComponent>(touched);
    }
    static void Touch(const HitEffect<MonsterBuffEffectComponent>& aura, Entity monster) {
        const MonsterBuffSkill& skill = *aura.Own.Skill;
        aura.Commands.Append(monster, Grant(skill, Forever));
        aura.Commands.Append(monster, Faster(skill.SpeedUp(), AllBattle));
    }

private:
    const Engine::World& m_world;
};
VARNOK_SYSTEM_AS("MonsterBuffEffectSystem", HitEffectSystem<MonsterBuffTouches>);

}  // namespace
}  // namespace VK_Battle
