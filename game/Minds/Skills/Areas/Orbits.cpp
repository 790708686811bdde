/*
 * Puts bodies on a circle round a unit and lets them turn. Three of the skills hand amount,
 * distances, speed, time and centre to SendRound and differ in the component that says what a body
 * does. The last one builds its ring itself, because its centre is a body that flies. Nothing is
 * kept between uses: each DoSkill reads the row and the owner's values afresh, and sends nothing
 * if the sender is invalid.
 */
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Minds/Skills/TriggerSkillAI.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Rules/Support/Rings.h"
#include "game/Tables/Skills/Definitions/HpSkills.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// Skills that send bodies round and round.
namespace Skill {
namespace {

using Engine::Vector3;
using VK_Battle::SendRound, VK_Battle::Shield, VK_Battle::MoveType, VK_Battle::VK2DMoveComponent;
using Manager = Varnok::EntityCommonManager;

// Heals whoever is near the hero.
class SpiralHealingSkillAI final : public BaseSkill {
    const SpiralHealingSkill& Row() const { return Config<SpiralHealingSkill>(); }
    bool NeedTarget() const override { return false; }
    bool IsPriorityRun() const override { return true; }
    int32_t GetAmount() const override { return Row().amount; }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const Sender by(*this, owner);
        if (!by) return true;
        // The shield goes to the owner, while the bodies turn round the hero. Both last for
        // DuringTime.
        Shield(owner, DuringTime(), Row().damageReduceRate);
        SendRound<VK_Battle::SpiralHealingComponent>(by, Row(),
                                                     {AttackAmount(), Row().distance, AttackDistance(), BulletSpeed(),
                                                      DuringTime(), Varnok::PlayerSelfDatabase::entity});
        return true;
    }
};
ENGINE_REGISTER(SpiralHealingSkillAI, BaseSkill);

class SpiralShieldSkillAI final : public AI::SkillAI::HpTriggerSkillAI {
    const SpiralShieldSkill& Row() const { return Config<SpiralShieldSkill>(); }
    bool NeedTarget() const override { return false; }
    int32_t GetAmount() const override { return Row().amount; }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const Sender by(*this, owner);
        if (!by) return true;
        Shield(owner, DuringTime(), Row().damageReduceRate);
        // GetAmount is the plain number of the row; what the warriors bring is added only here, so
        // others who ask for the amount don't see it.
        SendRound<VK_Battle::SpiralShieldComponent>(
            by, Row(),
            {GetAmount() + More(owner), Row().distance, AttackDistance(), BulletSpeed(), DuringTime(), owner});
        return true;
    }
    // What warriors add to the ring, up to a limit: with a shieldAdd of 2, a max of 5 and 3
    // warriors, 6 is cut to 5 more bodies.
    int32_t More(Entity owner) const {
        AI::SkillAI::ShieldIncreasedComponent more;
        // The component names the skill that it strengthens. Without it, or if it is meant for
        // another skill, nothing is added.
        if (!Manager::QueryComponent(owner, more) || more.skillID != Row().id) return 0;
        const auto warrior = static_cast<int32_t>(VK_Base::Occupation::Warrior);
        return std::min(more.shieldAdd * Varnok::SoldierManager::GetTargetOccSoldiersCount(warrior), more.max);
    }
};
ENGINE_REGISTER(SpiralShieldSkillAI, BaseSkill);

class SunBallSkillAI final : public AI::SkillAI::HpTriggerSkillAI {
    bool NeedTarget() const override { return false; }
    int32_t GetAmount() const override { return Config<SunBallSkill>().amount; }
    bool OnSkillFinish(BlackboardRef) override { return true; }  // its uses don't count

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<SunBallSkill>();
        // Amount, speed and time come straight from the row here, not from AttackAmount,
        // BulletSpeed and DuringTime as in the healing ring.
        if (const Sender by(*this, owner); by)
            SendRound<VK_Battle::SunBallComponent>(
                by, skill, {skill.amount, skill.distance, skill.distance, skill.speed, skill.duringTime, owner});
        return true;
    }
};
ENGINE_REGISTER(SunBallSkillAI, BaseSkill);

// A ring of balls flies at the hero, round something that nobody sees, and grows.
class SunRotationSkillAI final : public AI::SkillAI::HpTriggerSkillAI {
    bool NeedTarget() const override { return false; }
    int32_t GetAmount() const override { return Config<SunRotationSkill>().amount; }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<SunRotationSkill>();
        const Sender by(*this, owner);
        if (!by) return true;
        // A copy, because the scale of 0 is for the carrier alone; the balls still need the real
        // scale, also as the one they start growing from.
        Sender unseen = by;
        unseen.Scale = 0;
        // A penetration so high that hits don't use up the carrier, on which the whole ring hangs.
        constexpr int32_t Endless = 99999;
        // The direction is taken once: from an owner at (2, 1) to a hero at (8, 9) it is (6, 8).
        // If the hero has no position, it is zero.
        const Vector3 way = Aim::At(Varnok::PlayerSelfDatabase::entity).value_or(by.At) - by.At;
        // Sent before the balls, since each of them names it as the parent, both for turning and
        // for growing. The height is dropped, so it flies level.
        const Entity carrier = unseen.Send(
            by.At, Straight({way.x, way.y, 0}, BulletSpeed()),
            VK_Battle::FireBallComponent{.penetration = Endless, .distance = AttackDistance(), .lastPos = by.At});
        // Place and angle belong together: the ball is put at the place, and the angle tells its
        // movement where on the circle that is. The radius has to be the same distance that the
        // ring was made with.
        for (const auto& [place, angle] : Ring(by.At, skill.distance, skill.amount))
            by.Send(place,
                    VK2DMoveComponent{.speed = skill.rotateSpeed,
                                      .moveType = MoveType::AroundEntity,
                                      .radius = skill.distance,
                                      .currentAngle = angle,
                                      .parentEntity = carrier,
                                      .selfRound = skill.isSelfRound},
                    VK_Battle::ScaleFireBallComponent{.targetScale = skill.targetScale,
                                                      .startScale = by.Scale,
                                                      .startRadius = skill.distance,
                                                      .parent = carrier});
        return true;
    }
};
ENGINE_REGISTER(SunRotationSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill
