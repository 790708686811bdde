#include "game/Rules/Projectiles/MainShot.h"

#include "game/Battle/SummonManager.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

// A piece each time that the arrow has flown so far; at most one a frame.
class MainShotSystem final : public Engine::System {
    const Engine::Query m_arrows =
        Engine::All<MainShotDataComponent, ArcherShotComponent, SkillDamageDataComponent, Engine::LocalTransform>()
            .None<Varnok::RemoveTag, Varnok::GhostTag>();

    void Create(Engine::World&) override { Require(m_arrows); }
    void Update(Engine::World& world) override {
        using Manager = Varnok::EntityCommonManager;
        for (const Entity arrow : world.Entities(m_arrows)) {
            auto& own = world.Get<MainShotDataComponent>(arrow);
            const auto flight = world.Get<ArcherShotComponent>(arrow);
            if (flight.moveDis <= static_cast<float>(own.spawnedNum) * own.Skill->spawnDis) continue;
            ++own.spawnedNum;
            const MainShotSkill& skill = *own.Skill;
            const Entity ground = VK_Base::SummonManager::CreateEffectEntity(
                own.skillBaseData.effectId, world.Get<Engine::LocalTransform>(arrow).Position, false,
                flight.ballistiSckillsScale, false);
            Manager::AddComponent(ground, MainShotComponent{skill.dotDamageRate, skill.dotDamageInterval});
            Manager::AddComponent(ground, LifeTimeComponent{.lifeTime = skill.lifeTime});
            Manager::AddComponent(ground, world.Get<SkillDamageDataComponent>(arrow));
        }
    }
};
VARNOK_SYSTEM(MainShotSystem);

struct MainShotHits
    : IntervalHits<MainShotComponent, &MainShotComponent::dotDamageInterval, &MainShotComponent::intervalTimer> {
    using IntervalHits::IntervalHits;

    void Change(SkillDamageDataComponent& hit, const HitEffect<MainShotComponent>& ground, Entity) const {
        SetRate(hit, ground.Own.dotDamageRate);
        hit.isKnockBack = false;
    }
};
VARNOK_SYSTEM_AS("MainShotEffectSystem", HitEffectSystem<MainShotHits>);

}  // namespace
}  // namespace VK_Battle
