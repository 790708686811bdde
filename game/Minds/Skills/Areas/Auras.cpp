/*
 * Starts skills that stay with a unit for some time. A use checks its Sender or target where it
 * needs one, then leaves the lasting work to components and buffers on the owner or on a sent
 * body, which carry their own durations. The roars and the eclipse need no timer here. The skills
 * derived from LastingSkill do: they keep their attack node open until the timer runs out, and
 * undo in End what they began.
 */
#include "game/Account/State/BattleFormData.h"
#include "game/Minds/Skills/Areas/Storming.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Bonuses/Grants.h"
#include "game/Rules/Effects/Followers.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Rules/States/Eclipses.h"
#include "game/Rules/Support/Roars.h"
#include "game/Tables/Skills/Definitions/ActiveSkills.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// Skills that go with their unit for a while.
namespace Skill {
namespace {

using Engine::Vector3;
using VK_Battle::FakeParentComponent, VK_Battle::LifeTimeComponent;
using Manager = Varnok::EntityCommonManager;

// Both the row and its time must be positive; otherwise the unit keeps its present animation.
void Animate(Entity owner, const ::SkillConfig& skill) {
    if (skill.skillAnimID > 0 && skill.skillAnimTime > 0)
        Varnok::AnimFrameManager::ChangeRow(owner, skill.skillAnimID, skill.skillAnimTime);
}

// --- Roars

class BerserkerRoarSkillAI final : public BaseSkill {
    bool NeedTarget() const override { return false; }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<BerserkerRoarSkill>();
        Sender by(*this, owner);
        if (!by) return true;
        // Read once and shared by the speed, the grant and the roar's effect, so that they agree
        // on their length. The speed needs a positive value and time, while the grant is given
        // regardless.
        const float seconds = DuringTime();
        if (skill.speed > 0 && seconds > 0) Manager::AddBufferElement(owner, VK_Battle::Faster(skill.speed, seconds));
        Manager::AddBufferElement(owner, VK_Battle::Grant(skill, seconds));
        by.Scale = 1;
        by.Show(by.Effect, by.At + skill.offset, FakeParentComponent{owner, true, {}},
                VK_Battle::BerserkerRoarComponent{seconds, owner});
        return true;
    }
};
ENGINE_REGISTER(BerserkerRoarSkillAI, BaseSkill);

// Makes other monsters faster, too.
class WolfRoarSkillAI final : public BaseSkill {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<WolfRoarSkill>();
        Sender by(*this, owner);
        // Returning true with nothing shown still counts as a use, here when the target has gone
        // before the roar.
        if (!by || !Manager::ExistEntity(GetTarget())) return true;
        by.Scale = 1;
        // The dust stays where it was raised for one second. Unlike the roar below, it gets no
        // FakeParentComponent to tie it to the owner.
        if (skill.dustCricleID > 0)
            by.Show(skill.dustCricleID, by.At + Vector3(skill.dustCircleOffset, 0), LifeTimeComponent{.lifeTime = 1});
        by.Show(by.Effect, by.At + skill.offset, FakeParentComponent{owner, true, {}},
                VK_Base::WolfRoarComponent{.effectDuringTime = skill.effectDuringTime,
                                           .duringTime = DuringTime(),
                                           .speed = skill.speed,
                                           .fatherEntity = owner,
                                           .isAttachedToOtherMonster = skill.isAttachedToOtherMonster});
        return true;
    }
};
ENGINE_REGISTER(WolfRoarSkillAI, BaseSkill);

// --- Darkness

class ClipsesSkillAI final : public BaseSkill {
    static void Darken(float strength, float seconds) {
        VK_UI::BattleScreen::FadeTint(VK_UI::ScreenTint::Eclipses, strength, seconds);
    }

    void OnInit() override {
        // The callback holds a bare pointer to this skill, so the trigger must be removed before
        // the skill goes; OnDestroy sees to that. The event arrives for other units' deaths too,
        // hence the check of the target. When the owner dies, the tint is set to 0 with no fade.
        m_death = AI::TriggerBus::AddTrigger(VK_Battle::OnDead, [this](const VK_Battle::DeadEventData& death) {
            if (death.mTarget != OwnerEntity()) return;
            Darken(0, 0);
            Forget();
        });
    }
    void OnDestroy() override {
        Forget();
        BaseSkill::OnDestroy();
    }
    void Forget() {
        // Empties the member before removing the trigger, so a second call does nothing. That
        // happens when the owner has died and the skill is destroyed afterwards.
        if (const auto death = std::exchange(m_death, nullptr)) AI::TriggerBus::RemoveTrigger(death);
    }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<ClipsesSkill>();
        constexpr float MostAsShare = 5;
        // The table may hold a share or a percentage, and values above 5 are read as percentages:
        // 30 becomes 0.3, while 1.5 and 5 stay as they are.
        const float speed = skill.extraSpeed > MostAsShare ? skill.extraSpeed * 0.01f : skill.extraSpeed;
        Manager::AddComponent(owner, VK_Battle::EclipsesComponent{.duringTime = skill.duringTime,
                                                                  .eclipsesZeroTime = skill.endTime,
                                                                  .speedRate = speed,
                                                                  .area = skill.range});
        Darken(1, skill.startTime);
        return true;
    }
    AI::TriggerRef m_death;
};
ENGINE_REGISTER(ClipsesSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill

// --- Skills whose use lasts as long as what they do

namespace AI::SkillAI {
namespace {

using namespace Skill;

// Base for skills whose node stays open while they work. The empty FinishAINode keeps the usual
// call from closing it; the timer set by EndAfter closes it instead.
class LastingSkill : public BaseSkill {
    void FinishAINode(Entity, BlackboardRef, NodeRef) override {}

protected:
    void EndAfter(float seconds) {
        // The timer holds a Ref to the skill rather than a bare pointer. End runs first, so the
        // effects are undone before the node is finished.
        Wait(mWaitTimer, seconds, [self = Engine::Ref(this)] {
            self->End();
            self->TryFinishAttackNode(true);
        });
    }
    // Can run twice, from the timer and again from Clear, or with nothing begun. Overrides must
    // bear both.
    virtual void End() {}
    void Clear() override {
        // Stopped first, or the timer could later finish a node for a use that was already
        // cleared. End comes before the base clears, since an override may need OwnerEntity.
        if (mWaitTimer) mWaitTimer->Stop();
        End();
        BaseSkill::Clear();
    }

private:
    Engine::Ref<AI::Timer> mWaitTimer;
};

// Lights that hurt enemies and heal friends: one beside the unit, and one beside its hero.
class HolySpearBaptismAI final : public LastingSkill {
    bool NeedTarget() const override { return false; }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<HolySpearBaptismSkill>();
        const Entity hero = Varnok::PlayerSelfDatabase::entity;
        const bool isMonster = Manager::HasTag<Varnok::MonsterTag>(owner);
        // A monster lights only itself. A guardian lights the hero, and also itself unless
        // isOnlyHero is set. The second check keeps the hero from getting two lights when he is
        // the owner.
        if (isMonster || !skill.isOnlyHero) Shine(owner, owner);
        if (!isMonster && owner != hero) Shine(owner, hero);
        Animate(owner, skill);
        EndAfter(DuringTime());
        return true;
    }
    // The light stands beside one unit but belongs to the owner: attack and healing come from him
    // even when it follows the hero. Nothing is sent if that unit has no place. HpRecover adds to
    // both healing rates, so 0.1 with a table rate of 0.2 gives 0.3.
    void Shine(Entity owner, Entity beside) const {
        const auto& skill = Config<HolySpearBaptismSkill>();
        Sender by(*this, owner);
        const auto place = Aim::At(beside);
        if (!by || !place) return;
        by.PushFrom = {place->x, place->y, 0};
        by.Send(
            by.PushFrom, LifeTimeComponent{.lifeTime = DuringTime()},
            VK_Battle::VK2DMoveComponent{
                .moveType = VK_Battle::MoveType::FollowJoyStick, .radius = skill.followOffset, .parentEntity = beside},
            VK_Battle::HolySpearBaptismComponent{.fatherEntity = owner,
                                                 .atkOfFatherEntity = by.Attributes.atk(),
                                                 .playerRecoverRate = HpRecover() + skill.atk2HpRateByHero,
                                                 .guardianRecoverRate = HpRecover() + skill.atk2HpRate,
                                                 .interval = skill.interval});
    }
};
ENGINE_REGISTER(HolySpearBaptismAI, BaseSkill);

// The unit whirls to its target; nothing can hurt it.
class HavocInHeavenSkillAI final : public LastingSkill {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<HavocInHeavenSkill>();
        const Sender by(*this, owner);
        if (!by) return true;
        // One duration for the damage, the picture and the end of the use, so the unit does not
        // stay invincible after its whirl.
        const float seconds = VK_Battle::SkillUtils::DuringTime(owner, skill.lifeTime);
        Animate(owner, skill);
        Manager::AddTag<VK_Battle::InvincibleTag>(owner);
        // Set together with the tag, so that End knows there is one to take back.
        m_whirls = true;
        const Entity whirl =
            by.Send(by.At + skill.offset, LifeTimeComponent{.lifeTime = seconds},
                    FakeParentComponent{owner, true, skill.offset},
                    VK_Battle::TrampleComponent{
                        .isDot = true, .dotDamageRate = skill.damageRate, .damageInterval = skill.dotDamageInterval});
        Sender::Sing(skill.rotateAudio, skill.soundDelay, whirl);
        ShowWhirl(by, seconds);
        constexpr int32_t Often = 200;
        // Owner and range are read anew at each tick, so Storm works with their current values.
        // The timer refers back to the skill and repeats until End stops it.
        mUpdateTimer = AITIME::AITimer::StartUpdate(Often, [self = Engine::Ref(this)](const auto&) {
            Storm(self->OwnerEntity(), self->MainData()->GetMoveTargetRange());
        });
        EndAfter(seconds);
        return true;
    }
    static void ShowWhirl(const Sender& by, float seconds) {
        constexpr int32_t Picture = 130;
        constexpr float Larger = 9;
        const auto pool = Varnok::EffectPoolManager::DefaultPool();
        if (!pool) return;
        // The callback takes copies of what it needs from the Sender, so it does not depend on
        // that object still existing when the picture arrives. A Sender scale of 1 gives a picture
        // scale of 10.
        pool->Borrow(Picture, [=, unit = by.Owner, at = by.At, size = by.Scale + Larger](const auto& picture) {
            picture->SetPosition(at);
            picture->SetLocalScale(Vector3(size));
            // A picture without this component is only placed and sized. The follower takes whole
            // milliseconds: 2.5 seconds become 2500.
            if (const auto follower = picture->template GetComponent<FollowTargetEntity>())
                follower->InitReset(unit, {}, Engine::Truncate<int32_t>(seconds * 1000));
        });
    }
    void End() override {
        AITIME::AITimer::Stop(mUpdateTimer);
        // The exchange makes a repeated End harmless: the tag is removed once per whirl, and a
        // later Clear does not take away invincibility that something else gave the unit.
        if (std::exchange(m_whirls, false)) Manager::RemoveTag<VK_Battle::InvincibleTag>(OwnerEntity());
    }
    Engine::Ref<AITIME::AITimer> mUpdateTimer;
    bool m_whirls = false;
};
ENGINE_REGISTER(HavocInHeavenSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
