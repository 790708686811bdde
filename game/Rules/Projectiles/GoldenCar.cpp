/*
 * Puts the hero into a car that hurts what it touches, with optional cars around it.
 * GoldenCarLevelUpSystem stores the improvements on the hero as a BetterCarComponent, and
 * GoldenCarCast reads them at its next strike. A strike hides the hero, protects him and sends the
 * cars as entities that keep their place beside him. Their damage is dealt by
 * GoldenCarEffectSystem, and their pictures come from the effect pool.
 */
#include "game/Framework/Timers/AITimer.h"
#include "game/Rules/Effects/Followers.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Rules/Projectiles/Flames.h"
#include "game/Tables/Skills/Definitions/ActiveSkills.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// The hero rides in a car that runs over whoever is in its way. A second skill makes the car better, and gives it
// others that drive around it.
namespace VK_Battle {
namespace {

using Engine::Vector3;
using Manager = Varnok::EntityCommonManager;

// What the second skill has changed for the hero.
struct BetterCarComponent {
    // Null means the skill's own row. It is set when the second skill has setAll.
    const SteeredFire* Car = nullptr;  // in place of the skill's own row
    // Null means that no cars drive around the first.
    const GoldenCarLevelUpSkill* Others = nullptr;
};

struct GoldenCarCast : CastRule<GoldenCarSkill> {
    static constexpr bool NeedsAsking = true;

    static void Strike(const Caster<GoldenCarSkill>& by) {
        BetterCarComponent better;
        // A hero without the component leaves better at its defaults, and so gets the plain car.
        Manager::QueryComponent(by.Owner, better);
        const SteeredFire& car = better.Car ? *better.Car : by.Skill;
        const GoldenCarLevelUpSkill* others = better.Others;
        Hasten(by.Owner, car.SpeedUp(), by.Skill.speedUpTime);
        Protect(by.Owner, car.invincibleTime);
        Hide(by.Owner, car.lifeTime);
        // An offset of zero puts this car on the hero himself; those of the ring use the same row
        // and so have the same life time and damage interval.
        Drive(by, car, Vector3(0), others);
        if (!others) return;
        for (const auto& place : Ring(Vector3(0), others->childDis, others->childCarNum))
            Drive(by, car, place.Place, others);
    }

private:
    // The sender is a copy, so the scale set here stays within this call.
    static void Drive(Sender by, const SteeredFire& car, Vector3 beside, const GoldenCarLevelUpSkill* others) {
        constexpr int32_t Picture = 113;
        by.Scale = 1;
        const Vector3 place = by.At + beside;
        // The car hangs on the hero with its offset: one at (2, 0, 0) starts there and is meant to
        // stay there as he moves.
        const Entity body =
            by.Send(place, FakeParentComponent{by.Owner, true, beside}, LifeTimeComponent{.lifeTime = car.lifeTime},
                    GoldenCarComponent{car.fireDamageInterval}, Varnok::Direction2DComponent{.interval = 0.1f});
        const auto pool = Varnok::EffectPoolManager::DefaultPool();
        // The car hurts even without a pool to show it; without a body there is nothing for a
        // picture to follow.
        if (!pool || body.IsNull()) return;
        // The offset is read now, and the time becomes milliseconds, 2.5 seconds being 2500. The
        // callback then needs neither table row.
        pool->Borrow(Picture, [=, offset = others ? others->particalOffset : Vector3(0),
                               stays = Engine::Truncate<int32_t>(car.lifeTime * 1000)](const auto& picture) {
            picture->SetPosition(place);
            if (const auto follower = picture->template GetComponent<GoldenCarFollow>())
                follower->InitReset(body, offset, stays);
        });
    }
    // One sees the car, and nobody in it.
    static void Hide(Entity unit, float seconds) {
        // Captures the entity by value, because the timer below calls it long after Hide has
        // returned.
        const auto paint = [unit](float alpha) {
            Manager::AddBufferElement(unit, Varnok::AnimColorBufElement{{1, 1, 1, alpha}});
        };
        paint(0);
        // The same seconds as the life time of the cars, so the hero shows again when they end.
        AITIME::AITimer::ExWaitSecond(seconds, [paint] { paint(1); });
    }
};
VARNOK_SYSTEM_AS("GoldenCarSystem", CasterSystem<GoldenCarCast>);

// Waits until there is a car to make better.
class GoldenCarLevelUpSystem final : public Engine::System {
    using Better = SkillCast<GoldenCarLevelUpSkill>;
    const Engine::Query m_GoldenCarQuery = Engine::All<Better>();

    void Create(Engine::World&) override { Require(m_GoldenCarQuery); }
    void Update(Engine::World& world) override {
        const Entity hero = Varnok::PlayerSelfDatabase::entity;
        // Returning here keeps the second skill's cast on its owner, so it is tried again in the
        // next update until the hero has the first skill.
        if (!world.Exists(hero) || !world.Has<SkillCast<GoldenCarSkill>>(hero)) return;
        for (const Entity owner : world.Entities(m_GoldenCarQuery)) {
            const Better better = world.Get<Better>(owner);
            BetterCarComponent car;
            // Starts from what an earlier upgrade has set. One with setAll sets Car and Others; a
            // later one without it replaces Others and keeps that Car.
            Manager::QueryComponent(hero, car);
            car.Others = better.Skill;
            if (better.Skill->setAll) {
                car.Car = better.Skill;
                // The base data must change along with the row, as the strike takes the car from
                // one and the cast holds the other.
                world.Get<SkillCast<GoldenCarSkill>>(hero).skillBaseData = better.skillBaseData;
            }
            world.Add(hero, car);
            // Used up, so the upgrade isn't applied again in the next update.
            world.Remove<Better>(owner);
        }
    }
};
VARNOK_SYSTEM(GoldenCarLevelUpSystem);

}  // namespace
}  // namespace VK_Battle
