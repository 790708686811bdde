/*
 * Runs the marks that lie on units, and the warnings that turn into something else. MarkSystem
 * hits the marked unit once, then waits until the time is over or the unit is gone, and removes
 * the mark. The warnings go through StageSystem with their own Time and End, where End makes the
 * blast or the shot. Damage data travels along in NextStage, and the hit rules here decide how it
 * lands.
 */
#include "game/Rules/Support/Marks.h"

#include "game/Rules/Areas/Stages.h"
#include "game/Rules/Hits/Sender.h"
#include "game/Tables/Skills/Definitions/HpSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {
namespace {

template <class Mark>
class MarkSystem final : public Engine::System {
    const Engine::Query m_marks =
        Engine::All<Mark, SkillDamageDataComponent, Engine::LocalTransform>().template None<Varnok::RemoveTag>();

    void Create(Engine::World&) override { Require(m_marks); }
    void Update(Engine::World& world) override {
        // Hits and tags wait for the end of the simulation, so the loop does not change the
        // make-up of the entities that it is walking over.
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.Each(m_marks, [&](Entity self, Mark& mark, const SkillDamageDataComponent& damage,
                                const Engine::LocalTransform& place) {
            const Entity unit = mark.targetEntity;
            const bool isThere = world.Exists(unit) && !world.Has<Varnok::GhostTag>(unit);
            // The flag is touched only if the unit is there, and from the second frame on it is
            // already true, so no second hit follows.
            if (isThere && !std::exchange(mark.isDamaged, true))
                commands.Append(unit, HitBuffer{damage, place.Position});
            mark.timer += world.Delta();
            // With a lifeTime of 2, a timer of exactly 2 still keeps the mark. A missing unit or a
            // ghost ends it at once, whatever time is left.
            if (isThere && mark.timer <= mark.lifeTime) return;
            commands.Add<Varnok::RemoveTag>(self);
            // Also of the dead and the invincible, or they would stay dark.
            if (std::is_same_v<Mark, DisloyalComponent>) Varnok::EntityCommonManager::SetColor(unit, {1, 1, 1, 1});
        });
    }
};
VARNOK_SYSTEM_AS("ChaoticEffectSystem", MarkSystem<ChaoticComponent>);
VARNOK_SYSTEM_AS("DisloyalEffectSystem", MarkSystem<DisloyalComponent>);

// --- What starts from them

struct ChaoticBoomComponent {
    const ChaoticSkill* Skill = nullptr;
};
struct ChaoticBoomHits : HitRule<ChaoticBoomComponent> {
    static constexpr bool OncePerTarget = true;
    explicit ChaoticBoomHits(Engine::World&) {}

    static bool Strikes(const HitEffect<ChaoticBoomComponent>&) { return true; }
    // Only the player's own unit gets different values. A rate of 0 or less keeps the one already
    // in the hit, but the disabling time is replaced in any case, even by 0.
    void Change(SkillDamageDataComponent& hit, const HitEffect<ChaoticBoomComponent>& blast, Entity target) const {
        if (target != Player) return;
        const ChaoticSkill& skill = *blast.Own.Skill;
        if (skill.boomDamageRateForPlayer > 0) hit.attackerSkillDamageRateForPlayer = skill.boomDamageRateForPlayer;
        hit.disableTime = skill.disableTimeForPlayer;
    }
    const Entity Player = Varnok::PlayerSelfDatabase::entity;
};
VARNOK_SYSTEM_AS("ChaoticWarningSystem", StageSystem<ChaoticWarningComponent>);
VARNOK_SYSTEM_AS("ChaoticBoomSystem", HitEffectSystem<ChaoticBoomHits>);

struct DisloyalBulletComponent {
    int32_t penetration = 0, distance = 0;
    Engine::Vector3 lastPos{};
    float moveDis = 0;
};
VARNOK_SYSTEM_AS("DisloyalWarningSystem", StageSystem<DisloyalWarningComponent>);
VARNOK_SYSTEM_AS("DisloyalBulletSystem", HitEffectSystem<PiercingHits<DisloyalBulletComponent>>);

}  // namespace

// Defined here because the header only declares the skill types and cannot read their fields.
float ChaoticWarningComponent::Time() const {
    return Skill->warningEffectLifeTime;
}
void ChaoticWarningComponent::End(const NextStage& next) const {
    // The skill goes along because ChaoticBoomHits reads the player's values from it.
    next.Make(Skill->boomEffectID, next.At, 1, ChaoticBoomComponent{Skill},
              LifeTimeComponent{.lifeTime = Skill->boomEffectLifeTime});
}

float DisloyalWarningComponent::Time() const {
    return Skill->warningEffectLifeTime;
}
void DisloyalWarningComponent::End(const NextStage& next) const {
    // A copy, because next is const and the player's rate has to be in the damage data before Make
    // is called.
    NextStage shot = next;
    if (Skill->bulletDamageRateForPlayer > 0)
        shot.Damage.attackerSkillDamageRateForPlayer = Skill->bulletDamageRateForPlayer;
    shot.Make(Skill->bulletEffectID, shot.At, 1, Straight(direction, Skill->speed),
              Flight<DisloyalBulletComponent>(shot.At, Skill->penetration, static_cast<float>(Skill->distance)));
}

}  // namespace VK_Battle
