/*
 * Turns warnings into shots. A mark counts up its time, and when that is over an effect entity is
 * made at its place and gets the flight, the body and the damage data that the mark carried. One
 * system template serves both kinds of shot, and the cast below sets the marks for the first kind.
 */
#include "game/DuveDez/VK_Battle/Projectiles/Warnings.h"

#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/Varnok/World/SystemGroups.h"
#include "game/DuveDez/VK_Base/SummonManager.h"

namespace VK_Battle {
namespace {

template <class Shot>
class ShotWarningSystem final : public Engine::System {
    const Engine::Query m_warnings = Engine::All<ShotWarning<Shot>, SkillDamageDataComponent, Engine::LocalTransform>()
                                         .template None<Varnok::RemoveTag>();

    void Create(Engine::World&) override { Require(m_warnings); }
    void Update(Engine::World& world) override {
        using Manager = Varnok::EntityCommonManager;
        for (const Entity mark : world.Entities(m_warnings)) {
            auto& own = world.Get<ShotWarning<Shot>>(mark);
            // The check comes before the addition: with lifeTime 1 and steps of 0.5 the timer is
            // found at 0, 0.5, 1 and 1.5, so the shot comes in the fourth frame.
            if (own.timer <= own.lifeTime) {
                own.timer += world.Delta();
                continue;
            }
            const ShotWarning<Shot> warning = own;  // making entities moves it
            // Tagged before the shot is made, so the mark goes even if that fails, and the query
            // can't find it a second time.
            world.Add<Varnok::RemoveTag>(mark);
            const Entity shot =
                VK_Base::SummonManager::CreateEffectEntity(warning.effectID, warning.Body.lastPos, false, 1, false);
            if (shot.IsNull()) continue;
            Manager::AddComponent(shot, warning.Flight);
            Manager::AddComponent(shot, warning.Body);
            Manager::AddComponent(shot, world.Get<SkillDamageDataComponent>(mark));
            Manager::CmdBuffer().AddBuffer<AttackedTargetBuffer>(shot);
        }
    }
};
VARNOK_SYSTEM_AS("FierceWarningSystem", ShotWarningSystem<FierceComponent>);
VARNOK_SYSTEM_AS("FierceBulletWarningSystem", ShotWarningSystem<FierceBulletComponent>);

// Out of the place of the player's hero, whoever uses it.
struct FierceCast : CastRule<FierceSkill> {
    static void Strike(const Caster<FierceSkill>& by) {
        WarnAround<FierceComponent>(by, by.Skill, Varnok::PlayerSelfDatabase::Position(), by.Skill.amount, 0);
    }
};
VARNOK_SYSTEM_AS("FierceSystem", CasterSystem<FierceCast>);

}  // namespace
}  // namespace VK_Battle
