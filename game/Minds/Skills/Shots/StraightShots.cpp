/*
 * Turns an aim, the joystick or a running angle into one direction and sends a body along it; the
 * greed skill can add a second one the opposite way. An Attack first checks its Sender and
 * whatever target it needs, then fills a component and sends both together. The spinning skills
 * keep an angle that OnSkillReady sets back to zero and each throw moves on. AutoSkillNoStartupAI
 * has no shots of its own: it borrows the runtime of the blade skill and calls it from timers.
 */
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Rules/Support/AISystem.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// Skills that send one body along a line at each attack.
namespace Skill {
namespace {

using Engine::Vector3;
using Varnok::PlayerSelfDatabase;
using Manager = Varnok::EntityCommonManager;

class PercentBallSkillAI final : public ShotSkillAI<PercentBallOneSkill> {
    void Attack(Entity owner) override {
        const PercentBallOneSkill& skill = Row();
        const Sender balls(*this, owner);
        const auto target = Aim::At(GetTarget());
        if (!balls || !target) return;
        auto ball = Flight<VK_Battle::PercentBallComponent>(balls.At, Penetration(), AttackDistance());
        // The damage fields are copied from the row, so the ball carries its own values from here
        // on.
        ball.hasExtraPercentDamage = skill.hasExtraPercentDamage;
        ball.damagePercent = skill.damagePercent;
        ball.damagePecentForElite = skill.damagePecentForElite;
        ball.damagePercentForBoss = skill.damagePercentForBoss;
        ball.damageLimit = skill.damageLimit;
        balls.Send(balls.At, Straight(*target - balls.At, BulletSpeed(), skill.banRotate), ball);
    }
};
ENGINE_REGISTER(PercentBallSkillAI, BaseSkill);

// Where the player steers; anywhere, while he never has.
class JoyStickBallSkillAI final : public ShotSkillAI<JoyStickBallOneSkill> {
    bool NeedTarget() const override { return false; }
    void Attack(Entity owner) override {
        const Sender balls(*this, owner);
        if (!balls) return;
        Vector3 way(PlayerSelfDatabase::joystickLast.x, PlayerSelfDatabase::joystickLast.y, 0);
        // A zero way has no direction, so both parts are drawn again until at least one of them
        // isn't 0.
        while (way.x == 0 && way.y == 0)
            way = {Engine::SharedRandom().Float(-1, 1), Engine::SharedRandom().Float(-1, 1), 0};
        balls.Send(balls.At, Straight(way, BulletSpeed(), Row().banRotate),
                   Flight<VK_Battle::JoyStickBallComponent>(balls.At, Penetration(), AttackDistance()));
    }
};
ENGINE_REGISTER(JoyStickBallSkillAI, BaseSkill);

class GungnirSkillAI final : public ShotSkillAI<GungnirSkill> {
    bool NeedTarget() const override { return false; }
    void Attack(Entity owner) override {
        const GungnirSkill& skill = Row();
        const Sender spears(*this, owner);
        if (!spears) return;
        const Vector3 stick = PlayerSelfDatabase::joystickLast;
        // The stick counts only if the row allows it, the owner is on the player's side and the
        // stick has been moved. Otherwise the spear goes at an enemy.
        const bool isSteered = skill.isCtrledByJoyStick && OwnerIsFriendOrFriendMonster() && stick != Vector3(0);
        // Steered spears look for an enemy at any distance, others only within the row's distance.
        // Either way nothing is thrown when none is found, even though a steered spear then flies
        // along the stick and not at that enemy.
        const auto enemy = isSteered
                               ? Aim::Nearest(Aim::EnemiesOf(owner), spears.At)
                               : Aim::Nearest(Aim::EnemiesOf(owner), spears.At, static_cast<float>(skill.distance));
        if (!enemy) return;
        const Vector3 way = isSteered ? stick : enemy->Place - spears.At;
        spears.Send(spears.At, Straight(way, BulletSpeed(), skill.banRotate),
                    VK_Battle::GungnirComponent{.penetration = Penetration()});
    }
};
ENGINE_REGISTER(GungnirSkillAI, BaseSkill);

class ChaosBulletSkillAI final : public ShotSkillAI<ChaosBulletSkill> {
    // A boss below half its life fires one more: an amount of 3 becomes 4.
    int32_t GetAmount() const override { return Row().amount + (IsWoundedBoss(OwnerEntity()) ? 1 : 0); }
    void Attack(Entity owner) override {
        const ChaosBulletSkill& skill = Row();
        const Sender bullets(*this, owner);
        if (!bullets) return;
        const auto enemy = Aim::Nearest(Aim::EnemiesOf(owner), bullets.At);
        if (!enemy) return;
        // Penetration, distance and speed are read straight from the row here, not through
        // Penetration(), AttackDistance() and BulletSpeed().
        auto bullet =
            Flight<VK_Battle::ChaosBulletComponent>(bullets.At, skill.penetration, static_cast<float>(skill.distance));
        bullet.changingInterval = skill.changingInterval;
        bullets.Send(bullets.At, Straight(enemy->Place - bullets.At, skill.speed, skill.banRotate), bullet);
    }
};
ENGINE_REGISTER(ChaosBulletSkillAI, BaseSkill);

// Turns on by its angle from blade to blade: clockwise, from straight up.
class BladeWorldSkillAI final : public ShotSkillAI<BladeWorldSkill> {
public:
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnSkillReady(owner, data);
        m_angle = 0;
    }
    // The exchange hands over the old angle and stores the next one. With an angle of 30 the
    // blades of one use go out at 0, 30 and 60 degrees.
    void Attack(Entity owner) override { SpawnEffect(owner, std::exchange(m_angle, m_angle + Row().angle)); }
    // Anybody who has a target.
    void SpawnEffect(Entity thrower, float angle) const {
        // The thrower's own target is looked up, not that of this runtime, because
        // AutoSkillNoStartupAI calls this for swordsmen who don't own the skill. The target only
        // permits the throw; the angle alone sets the way.
        Varnok::TargetComponent target;
        if (Manager::QueryComponent(thrower, target) && Aim::At(target.entity)) Throw(thrower, angle);
    }
    // All swordsmen of the player throw one.
    bool DoSkillByOther(int32_t, float angle) override {
        // Goes to Throw directly, so here swordsmen without a target throw as well.
        for (const Entity swordsman : Swordsmen()) Throw(swordsman, angle);
        return true;
    }
    static std::vector<Entity> Swordsmen() {
        return Fellows(AI::AISystem::m_FriendLocalTransformQuery, VK_Base::Occupation::Swordsman);
    }

private:
    void Throw(Entity thrower, float angle) const {
        const BladeWorldSkill& skill = Row();
        Sender blades(*this, thrower);
        if (!blades) return;
        // Set outright, so the blades are aimed against the enemy camp whatever the thrower's
        // sender held before.
        blades.Against = VK_Battle::Camp::Enemy;
        const float turn = glm::radians(angle);
        // Sine goes to x and cosine to y, so 0 degrees is (0, 1), straight up, and 90 degrees is
        // (1, 0), to the right.
        blades.Send(
            blades.At, Straight({std::sin(turn), std::cos(turn), 0}, skill.speed),
            Flight<VK_Battle::BladeWorldComponent>(blades.At, skill.penetration, static_cast<float>(skill.distance)));
    }
    float m_angle = 0;
};
ENGINE_REGISTER(BladeWorldSkillAI, BaseSkill);

// All swordsmen of the player turn and throw as if they had that skill.
class AutoSkillNoStartupAI final : public BaseSkill {
    bool NeedTarget() const override { return false; }
    bool DoSkill(Entity, BlackboardRef, NodeRef) override {
        // Any other added skill needs nothing done here, and the step still reports success.
        if (Config<AddTimeLimitSkillToSoliderWithNoneAISkill>().addSkillID != BladeWorldSkill::OfSwordsmen) return true;
        const auto blades = Engine::Cast<BladeWorldSkillAI>(RuntimeOf(BladeWorldSkill::OfSwordsmen));
        if (!blades) return true;
        const float angle = blades->GetConfig<BladeWorldSkill>()->angle;
        // The list is taken once, now. Swordsmen who join later don't throw in this use, while
        // SpawnEffect checks each one's target anew when his turn comes.
        const auto swordsmen = BladeWorldSkillAI::Swordsmen();
        for (int32_t i = 0; i < blades->GetAmount(); ++i) {
            const auto turn = static_cast<float>(i);
            // With an interval of 0.2 and an angle of 30, the third round comes after 0.4 seconds
            // at 60 degrees. DoSkill returns before the timers have run, so the callbacks hold
            // copies of what they need.
            AITIME::AITimer::ExWaitSecond(turn * blades->GetFireInterval(), [=] {
                for (const Entity swordsman : swordsmen) blades->SpawnEffect(swordsman, turn * angle);
            });
        }
        return true;
    }
};
ENGINE_REGISTER(AutoSkillNoStartupAI, BaseSkill);

// A spiral of bullets; a second one runs against it once the owner has lost enough life.
class GreedBulletSkillAI final : public ShotSkillAI<GreedBulletSkill> {
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnSkillReady(owner, data);
        m_angle = 0;
        Varnok::HealthComponent health;
        // Once set, the flag stays, so healing doesn't take the second spiral away. With a limit
        // of 200 and a rate of 0.5 it is set at a health of 100 or less. It is tested just when
        // the skill gets ready, so life lost during a use counts from the next one.
        if (Manager::QueryComponent(owner, health) && health.limit() > 0)
            m_isDouble = m_isDouble
                         || static_cast<float>(health.current)
                                <= Row().healthRateToStartSecBullet * static_cast<float>(health.limit());
    }
    void Attack(Entity owner) override {
        const GreedBulletSkill& skill = Row();
        const Sender bullets(*this, owner);
        // The target only decides whether to fire; the way comes from the angle.
        if (!bullets || !Aim::At(GetTarget())) return;
        const float turn = glm::radians(std::exchange(m_angle, m_angle + skill.angle));
        const Vector3 way(std::sin(turn), std::cos(turn), 0);
        const auto distance = static_cast<float>(skill.distance);
        bullets.Send(bullets.At, Straight(way, skill.speed),
                     Flight<VK_Battle::BladeWorldComponent>(bullets.At, skill.penetration, distance));
        if (!skill.hasSecBullet || !m_isDouble) return;
        // The second bullet uses the negated way of the same attack: when the first goes up to (0,
        // 1), this one goes down to (0, -1). It carries another component than the first.
        bullets.Send(bullets.At, Straight(-way, skill.speed),
                     Flight<VK_Battle::GreedBulletComponent>(bullets.At, skill.penetration, distance));
    }
    float m_angle = 0;
    bool m_isDouble = false;
};
ENGINE_REGISTER(GreedBulletSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill

namespace AI::SkillAI {
namespace {

using namespace Skill;

class ExBallSkillAI final : public ShotSkillAI<ExBallOneSkill> {
    void Attack(Entity owner) override {
        const ExBallOneSkill& skill = Row();
        const Sender balls(*this, owner);
        const auto target = Aim::At(GetTarget());
        if (!balls || !target) return;
        auto ball = Flight<VK_Battle::ExBallComponent>(balls.At, skill.penetration, static_cast<float>(skill.distance));
        // Time and effect of the explosion travel on the ball itself, and its penetration is also
        // sent as a component of its own.
        ball.boomTime = skill.boomTime;
        ball.explodeID = skill.explodeID;
        ball.ballistiSckillsScale = balls.Scale;
        balls.Send(balls.At, Straight(*target - balls.At, skill.speed, skill.banRotate), ball,
                   VK_Battle::PenetrationComponent{skill.penetration});
    }
};
ENGINE_REGISTER(ExBallSkillAI, BaseSkill);

// At the enemy in reach who has the most life, and at nobody else.
class SnipeSkillAI final : public RepeatedSkill {
    int32_t GetAmount() const override { return Config<SnipeSkill>().bulletCount; }
    float GetFireInterval() const override { return Config<SnipeSkill>().attackInterval; }
    bool NeedTarget() const override { return false; }
    // Stands in for NeedTarget, which is off: the skill begins only while an enemy with life left
    // is in reach.
    bool MayBegin() const override { return !Strongest().IsNull(); }

    Entity Strongest() const {
        Entity strongest;
        int32_t most = 0;
        const auto& world = Varnok::EntityWorldManager::World();
        const Vector3 from = Position();
        const float reach = AttackDistance();
        world.Each(Aim::EnemiesOf(OwnerEntity()), [&](Entity unit, const Engine::LocalTransform& place) {
            const auto* health = world.Find<Varnok::HealthComponent>(unit);
            // Since the best starts at 0, units without life are never chosen. A tie keeps the
            // unit found first: of 50, 80 and 80 the first 80 wins.
            if (!health || health->current <= most || glm::distance(place.Position, from) > reach) return;
            most = health->current;
            strongest = unit;
        });
        return strongest;
    }
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        RepeatedSkill::OnSkillReady(owner, data);
        // Chosen once for the whole use, so all its bullets go for the same unit even if another
        // one has more life by then. When that unit has no place any more, the remaining attacks
        // send nothing.
        mAimTarget = Strongest();
    }
    void Attack(Entity owner) override {
        Sender bullets(*this, owner);
        const auto target = Aim::At(mAimTarget);
        if (!bullets || !target) return;
        const float reach = AttackDistance();
        // The bonus is reckoned from the attack distance, not from how far away the target stands.
        // A reach of 10 and a disAddDamageRate of 5 add 10 * 5 * 0.01 = 0.5.
        bullets.Data.damageRate += reach * static_cast<float>(Config<SnipeSkill>().disAddDamageRate) * 0.01f;
        bullets.Send(bullets.At, Straight(*target - bullets.At, BulletSpeed()),
                     VK_Battle::FireBallComponent{.penetration = 1,
                                                  .distance = reach,
                                                  .lastPos = bullets.At,
                                                  .isOnlyAttackTarget = true,
                                                  .target = mAimTarget});
    }
    Entity mAimTarget;
};
ENGINE_REGISTER(SnipeSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
