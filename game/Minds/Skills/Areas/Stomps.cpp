/*
 * Sends damaging areas around a unit. In TrampleSkillAI a use runs through OnSkillReady,
 * OnAttackBegin, Attack and OnSkillFinish: a timer keeps the unit walking from ready to finish,
 * the beginning may mark a place, and Attack leads to Stomp either at once or after a delay.
 * GreatCleaveSkillAI keeps no such state and does its work within one DoSkill. Both fill in a
 * Sender first and send the area last, because Send works from that Sender's values.
 */
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/Areas/Storming.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/UnitComponents.h"

// Skills that hurt everybody around the unit.
namespace Skill {
namespace {

using Engine::Vector2, Engine::Vector3;
using VK_Battle::FakeParentComponent, VK_Battle::LifeTimeComponent, VK_Battle::TrampleComponent;
using Manager = Varnok::EntityCommonManager;

// Each stomp of a use is larger and harder than the one before. Meanwhile the unit walks on to its target.
class TrampleSkillAI final : public ShotSkillAI<TrampleSkill> {
    using Timer = AITIME::AITimer;

    bool NeedTarget() const override { return Row().attackWhenGetTarget; }
    bool MayBegin() const override {
        const auto at = Aim::At(OwnerEntity()), target = Aim::At(GetTarget());
        // A row with attackWhenGetTarget needs both positions and a target within
        // AttackDistance(), bonuses included. Only x and y count, so a difference in z doesn't
        // keep the unit from beginning.
        return !Row().attackWhenGetTarget
               || (at && target && glm::distance(Vector2(*target), Vector2(*at)) <= AttackDistance());
    }
    bool IsPriorityRun() const override { return !Row().attackWhenGetTarget; }
    bool DoWhenAIStartOrRevive() const override {
        // Clones are left out, so a cloned soldier doesn't start with this skill.
        return Row().usingOnSummonOrRespawn && !Manager::HasTag<Varnok::CloneSoldierTag>(OwnerEntity());
    }

    void OnSkillReady(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnSkillReady(owner, data);
        // Forgets the place of the last use; otherwise Attack could land there when this use sets
        // no mark.
        m_marked.reset();
        // The old timer has to stop before its reference is overwritten, or it would go on with
        // nothing left to stop it by.
        Timer::Stop(mUpdateTimer);
        const auto walk = [self = Engine::Ref(this)](const auto&) { self->MoveToTarget(); };
        constexpr int32_t Often = 200;
        mUpdateTimer = Timer::StartUpdate(Often, walk, true);
    }
    bool OnSkillFinish(BlackboardRef) override {
        // BaseSkill::Clear comes here too, so the walking also ends when a use is cut short.
        Timer::Stop(mUpdateTimer);
        return true;
    }

    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        const TrampleSkill& skill = Row();
        ShotSkillAI::OnAttackBegin(owner, data);
        const Sender by(*this, owner);
        if (!skill.hasWarning || !by) return;
        // The unit walks on during the startup, so the place is fixed now for Attack to read
        // later.
        m_marked = Ground(by);
        // The warning lives for attackStartupTime, the same span that the base method has just put
        // into START_TIME for the tree.
        const Vector3 place = *m_marked + Vector3(skill.warningEffectOffset, 0);
        by.Show(skill.warningEffectID, place, LifeTimeComponent{.lifeTime = skill.attackStartupTime});
    }

    void Attack(Entity owner) override {
        const TrampleSkill& skill = Row();
        const Sender by(*this, owner);
        if (!by) return;
        // Read now and handed on by value, since the count on the blackboard may have moved on
        // when a delayed stomp lands.
        const int32_t step = GetAttackCount(GetAIBlackboard());
        const auto pool = skill.haveParticleSystem ? Varnok::EffectPoolManager::DefaultPool() : nullptr;
        if (!pool) return Stomp(owner, Ground(by), step);

        constexpr float InFront = -59;
        constexpr int32_t UntilItLands = 500;
        Vector3 place = m_marked.value_or(Ground(by));
        place.z = InFront;
        // A particleScale of 0 stands for 1: with a Scale of 1.5 the picture gets 1.5, and with a
        // particleScale of 2 it gets 3.
        const float size = (skill.particleScale == 0 ? 1 : skill.particleScale) * by.Scale;
        pool->Borrow(skill.particleId, [=](const auto& picture) {
            picture->SetPosition(place);
            picture->SetLocalScale(Vector3(size));
        });
        // The stomp follows half a second after the picture is asked for. This timer isn't kept,
        // so OnSkillFinish doesn't stop it and a stomp can still land after the use is over.
        // IsValid() drops it if the skill has lost its actor by then.
        Timer::WaitSecond(UntilItLands, [=, self = Engine::Ref(this)] {
            if (self->IsValid()) self->Stomp(owner, place, step);
        });
    }

    void Stomp(Entity owner, Vector3 place, int32_t step) const {
        const TrampleSkill& skill = Row();
        // A delayed call may find the owner changed or gone, so it builds a Sender of its own
        // instead of taking over the one from Attack.
        Sender by(*this, owner);
        if (!by) return;
        // The row's values are percent per step: addDamageRateByAmount 20 at step 3 gives 20 *
        // 0.03 = 0.6, which is added to both damage rates and to the dot rate.
        const float steps = static_cast<float>(step) * 0.01f, harder = skill.addDamageRateByAmount * steps;
        by.PushFrom = place;
        by.Scale += skill.addSizeRateByAmount * steps;
        by.Data.damageRate += harder;
        by.Data.damageRateForPlayer += harder;
        const Vector3 offset(skill.skillBornOffset, 0);
        // A dot area lasts DuringTime(), bonuses included; any other lasts the row's plain
        // lifeTime.
        const Entity area = by.Send(place + offset,
                                    TrampleComponent{.isDot = skill.isDot,
                                                     .dotDamageRate = skill.dotDamageRate + harder,
                                                     .damageInterval = skill.effectDamageInterval},
                                    LifeTimeComponent{.lifeTime = skill.isDot ? DuringTime() : skill.lifeTime});
        if (skill.isFollow) Manager::AddComponent(area, FakeParentComponent{owner, true, offset});
    }

    static Vector3 Ground(const Sender& by) { return {by.At.x, by.At.y, 0}; }

    void MoveToTarget() const { Storm(OwnerEntity(), MainData()->GetMoveTargetRange()); }

    Engine::Ref<Timer> mUpdateTimer;
    std::optional<Vector3> m_marked;  // where the warning stands
};
ENGINE_REGISTER(TrampleSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill

namespace AI::SkillAI {
namespace {

using namespace Skill;

// The harder its owner can push, the larger it is and the more it hurts.
class GreatCleaveSkillAI final : public BaseSkill {
    const GreatCleaveSkill& Row() const { return Config<GreatCleaveSkill>(); }
    bool NeedTarget() const override { return Row().isNeedTarget; }
    bool DoWhenAIStartOrRevive() const override { return Row().usingOnSummonOrRespawn; }

    // Returns true on both ways out, so the attack counts as done within this call and
    // AsyncDoSkill isn't asked.
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const GreatCleaveSkill& skill = Row();
        // At is put on the ground before PushFrom copies it, so both have z 0.
        Sender by(*this, owner);
        if (!by) return true;
        by.At.z = 0;
        by.PushFrom = by.At;
        const bool isFriend = Manager::HasTag<Varnok::FriendTag>(owner);
        // Only friends turn push into strength. A PushRate of 50 and a knockbackMaxForce of 10
        // give a force of 5, and with knockForce2RangeRate 0.1 the scale grows by 0.5. For others
        // the force is 0 and the row's values stay as they are.
        const float force =
            isFriend ? VK_Battle::SkillUtils::PushRate(owner, by.Attributes.id) * skill.knockbackMaxForce * 0.01f : 0;
        by.Scale += force * skill.knockForce2RangeRate;
        const Vector3 offset(skill.skillBornOffset, 0);
        const Entity area =
            by.Send(by.At + offset,
                    TrampleComponent{.isDot = skill.isDot,
                                     .dotDamageRate = force * skill.knockForce2DamageRate + skill.damageRate,
                                     .damageInterval = skill.damageInterval},
                    LifeTimeComponent{.lifeTime = skill.isDot ? DuringTime() : skill.lifeTime});
        if (skill.isFollow) Manager::AddComponent(area, FakeParentComponent{owner, true, offset});
        return true;
    }
};
ENGINE_REGISTER(GreatCleaveSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
