/*
 * Fires a single ball for each attack and, if the row names an effect, borrows a pooled picture
 * that follows it. Attack needs a usable sender and a target, then chooses the way, creates the
 * entity, and adds motion and hit data to it. Picture and loop sound come last, because both are
 * tied to the ball's entity.
 */
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Effects/Followers.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Effects/EffectPoolManager.h"

namespace Skill {
namespace {

using Engine::Vector3;
using Manager = Varnok::EntityCommonManager;

// One ball after the other at the target, or where an oath tells.
class FireBallSkillAI final : public ShotSkillAI<FireBallOneSkill> {
    int32_t GetAmount() const override {
        AI::SkillAI::FireBallOneIncreasedComponent more;
        // The bonus counts only if the owner's component names this very skill. An amount of 2
        // with a shotAdd of 1 and three archers gives 5.
        if (!Manager::QueryComponent(OwnerEntity(), more) || more.skillID != Row().id) return Row().amount;
        const auto archers = static_cast<int32_t>(VK_Base::Occupation::Archer);
        return Row().amount + more.shotAdd * Varnok::SoldierManager::GetTargetOccSoldiersCount(archers);
    }

    void Attack(Entity owner) override {
        const FireBallOneSkill& skill = Row();
        const Sender balls(*this, owner);
        const auto target = Aim::At(GetTarget());
        if (!balls || !target) return;
        // A target is required above even when the way comes from the blackboard. That value is
        // used as a direction, not as a point.
        const Vector3 way =
            skill.isShotByOath ? MainBlackboard()->GetDataValue<Vector3>("OathSwordTargetPos") : *target - balls.At;

        const Entity ball = balls.Send(balls.At);
        // It flies in this frame already.
        Manager::AddComponentImmediate(ball, Straight(way, BulletSpeed(), skill.banRotate));
        Manager::AddComponentImmediate(
            ball, VK_Battle::FireBallComponent{
                      .penetration = Penetration(), .distance = AttackDistance(), .lastPos = balls.At});
        // A ball that may not rotate can't show its direction by turning, so it is made to look
        // left when the target is on that side.
        if (skill.banRotate && target->x < balls.At.x) Sender::LookLeft(ball);
        if (skill.particalEffectId > 0) Follow(ball, balls, way);
        Sender::Sing(skill.loopAudioId, skill.loopAudioDelay, ball);
    }

    // A picture that flies along.
    void Follow(Entity ball, const Sender& balls, Vector3 way) const {
        const auto pool = Varnok::EffectPoolManager::DefaultPool();
        if (!pool) return;
        const float size = balls.Scale + Row().particalEffectScale;
        // Place and speed are copied into the callback, so it uses the values of this shot.
        pool->Borrow(Row().particalEffectId, [=, at = balls.At, speed = BulletSpeed()](const auto& picture) {
            picture->SetPosition(at);
            picture->SetRotation(VK_Battle::Facing(Engine::Vector2(Along(way))));
            picture->SetLocalScale(Vector3(size));
            if (const auto flight = picture->template GetComponent<FlyEntity>())
                flight->InitReset(ball, {}, speed, way);
        });
    }
};
ENGINE_REGISTER(FireBallSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill
