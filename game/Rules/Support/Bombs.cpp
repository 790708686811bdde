/*
 * Marks a random monster when the skill strikes, and sends a blast from its place once its life
 * has run out. SelfBoomTag links the two steps: the cast rule puts it on the monster with the
 * caster and the skill, and BombSystem finds it beside HPZeroTag. The blast is an entity of its
 * own, whose hits are handled by SingleHits.
 */
#include "engine/Core/Random.h"
#include "game/Rules/Areas/Stages.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Simulation/SystemGroups.h"

// Now and then an enemy turns red: he bursts when he dies, and hurts those around him.
namespace VK_Battle {
namespace {

using Manager = Varnok::EntityCommonManager;

struct SelfBoomTag {
    Entity Marker;  // whose skill it is
    const SelfBoomSkill* Skill = nullptr;
};
struct SelfBoomComponent {
    bool isDamaged = false;
};

struct SelfBoomCast : CastRule<SelfBoomSkill> {
    static constexpr bool IsAttack = false;

    static std::vector<Entity> Enemies() {
        // Monsters that already have a SelfBoomTag are left out, so none is marked twice at the
        // same time.
        static const Engine::Query Plain =
            Engine::All<Engine::LocalTransform, Varnok::MonsterTag, Varnok::HealthComponent>()
                .None<Varnok::RemoveTag, HPZeroTag, Varnok::GhostTag, SelfBoomTag, Varnok::IgnoreFlipTag,
                      Varnok::IgnoreDirectionTag, Varnok::BossTag>();
        return Varnok::EntityWorldManager::World().Entities(Plain);
    }
    static bool MayBegin(const Caster<SelfBoomSkill>&) { return !Enemies().empty(); }
    static void Strike(const Caster<SelfBoomSkill>& by) {
        const auto enemies = Enemies();
        // Strike makes its own list, so it checks again before it draws an index from the size.
        if (enemies.empty()) return;
        const Entity bomb =
            enemies[static_cast<size_t>(Engine::SharedRandom().Int(static_cast<int32_t>(enemies.size())))];
        Manager::AddComponent(bomb, SelfBoomTag{by.Owner, &by.Skill});
        Manager::SetColor(bomb, {0.7f, 0.2f, 0.2f, 1});
    }
};

class BombSystem final : public Engine::System {
    const Engine::Query m_dead = Engine::All<SelfBoomTag, HPZeroTag, Engine::LocalTransform>();

    void Create(Engine::World&) override { Require(m_dead); }
    void Update(Engine::World& world) override {
        for (const Entity bomb : world.Entities(m_dead)) {
            // A copy, because the component is removed in the next step and its values are needed
            // after that.
            const SelfBoomTag mark = world.Get<SelfBoomTag>(bomb);
            // Removed before anything is sent, so one death gives at most one blast, even if the
            // body keeps its HPZeroTag for several frames.
            world.Remove<SelfBoomTag>(bomb);
            Sender by(SkillUtils::CreateSkillBaseData(*mark.Skill), mark.Marker);
            if (!by) continue;
            by.PushFrom = world.Get<Engine::LocalTransform>(bomb).Position;
            by.Send(by.PushFrom, SelfBoomComponent{}, LifeTimeComponent{.lifeTime = mark.Skill->lifeTime});
        }
    }
};
VARNOK_SYSTEM_AS("SelfBoomSystem", Together<CasterSystem<SelfBoomCast>, BombSystem>);
VARNOK_SYSTEM_AS("SelfBoomEffectSystem", HitEffectSystem<SingleHits<SelfBoomComponent, &SelfBoomComponent::isDamaged>>);

}  // namespace
}  // namespace VK_Battle
