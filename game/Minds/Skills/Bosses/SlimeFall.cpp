/*
 * The skill runs as a chain of timed steps: DoSkill sends the owner up and notes the goal, Fall
 * brings it down, Land leaves splash and pool and ends the attack node. Fly moves the owner and
 * answers how long that takes, and the steps wait for just that time. m_step holds the wait for
 * the next step and m_glide the movement by hand. OnSkillFinish stops both and removes the marks,
 * wherever the chain has got to.
 */
#include "engine/Core/Time.h"
#include "game/Battle/SummonManager.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace AI::SkillAI {
namespace {

using namespace Skill;
using AITIME::AITimer;
using Engine::Vector2, Engine::Vector3;
using VK_Battle::LifeTimeComponent, VK_Battle::TrampleComponent;
using Manager = Varnok::EntityCommonManager;

// Jumps out of the view, and comes down on the place where the player's hero was. A pool stays there.
class SlimeFallSkillAI final : public BaseSkill {
    const SlimeFallSkill& Row() const { return Config<SlimeFallSkill>(); }
    bool NeedTarget() const override { return false; }
    bool CanFinishAttackNode() const override { return false; }  // it ends as it lands

    // Two conditions: none of the monsters listed in needDeadTargetId is still there, and the
    // owner's life is down to the given part of its limit. An empty list puts no condition on
    // other monsters.
    bool MayBegin() const override {
        // Monsters at zero life or about to be removed don't count as present, so the skill
        // needn't wait until they are gone.
        static const Engine::Query Monsters = Engine::All<Varnok::MonsterTag, VK_Battle::AttributeDataComponent>()
                                                  .None<Varnok::RemoveTag, VK_Battle::HPZeroTag>();
        const auto& world = Varnok::EntityWorldManager::World();
        const auto& first = Row().needDeadTargetId;
        for (const Entity monster : world.Entities(Monsters))
            if (std::ranges::count(first, world.Get<VK_Battle::AttributeDataComponent>(monster).id) > 0) return false;
        Varnok::HealthComponent health;
        return Row().flySecondTime > 0.01f && Manager::QueryComponent(OwnerEntity(), health)
               && health.current <= health.PartOfLimit(Row().useLimitByHp);
    }

    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        BaseSkill::OnAttackBegin(owner, data);
        // The data takes whole milliseconds: 1.5 seconds become 1500.
        data->SetDataValue("START_TIME", Engine::Truncate<int32_t>(Row().skillAnimTime * 1000));
        Varnok::AnimFrameManager::ChangeRow(owner, Row().skillAnimID, Row().skillAnimTime);
        StandAfter(owner, Row().skillAnimTime);
    }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const SlimeFallSkill& skill = Row();
        const Sender by(*this, owner);
        if (!by) return false;
        // Set before the first flight, so that OnSkillFinish takes the flying state away even if
        // the skill is cut short in the air.
        m_flies = true;
        // Read once. Marks and landing use this same place, so the hero can walk out of it in the
        // meantime.
        const Vector3 goal = Varnok::PlayerSelfDatabase::Position();
        Mark(skill.warringID, goal + skill.warringEffectOffset);
        Mark(skill.shadowID, goal + skill.shadowEffectOffset);
        // With speed 30 and 2 seconds the goal lies 60 higher, and Fly answers about 2. The wait
        // adds the time spent out of view.
        const float rise =
            Fly(owner, Vector2(by.At) + Vector2(0, skill.flySpeed * skill.flySecondTime), skill.flySpeed);
        Wait(m_step, rise + skill.flyBackSecondTime, [=, this] { Fall(owner, Vector2(goal)); });
        return true;
    }
    // An id of zero or less means that there is no picture. The others are kept in m_marks, as
    // they have to go when the skill ends.
    void Mark(int32_t picture, Vector3 place) {
        if (picture > 0) m_marks.push_back(VK_Base::SummonManager::CreateEffectEntity(picture, place, false, 1, false));
    }

    void Fall(Entity owner, Vector2 goal) {
        constexpr float Near = 20;  // it can be seen from there on
        // At least 1, since the speed is a divisor just below.
        const float speed = std::max(Row().flyBackSpeed, 1.f), fall = Fly(owner, goal, speed);
        // A fall of 100 at speed 40 takes 2.5 seconds, the last 20 of it 0.5, so the animation
        // begins after 2. A fall shorter than 20 gives zero and begins it at once.
        const float unseen = std::max(fall - Near / speed, 0.f);
        Wait(m_step, unseen, [=, this] {
            Varnok::AnimFrameManager::ChangeRow(owner, Row().flyBackAnimaitonID, Row().flyBackAnimationTime);
            StandAfter(owner, Row().flyBackAnimationTime);
            // The rest of the fall: both waits together last as long as the flight.
            Wait(m_step, fall - unseen, [=, this] { Land(owner); });
        });
    }
    void Land(Entity owner) {
        const SlimeFallSkill& skill = Row();
        if (skill.fallDownSound > 0) Varnok::AudioManager::SoundPlay(skill.fallDownSound, false);
        if (Sender splash(*this, owner); splash) {
            splash.Scale = 1;
            // Copied before the splash gets its effect, so both start from the same place and
            // scale and either can be left out.
            Sender pool = splash;
            splash.Effect = skill.spatterEffectID;
            if (splash.Effect > 0)
                splash.Send(splash.At + skill.spatterEffectOffset,
                            LifeTimeComponent{.lifeTime = skill.spatterEffectLifeTime}, TrampleComponent{});
            pool.Effect = skill.poolEffectID;
            pool.Data.isKnockBack = false;
            pool.Data.canSlow = true;
            // The row holds percent: 30 becomes 0.3.
            pool.Data.slowRate = skill.poolSlowRate * 0.01f;
            pool.Data.slowTime = skill.poolDamageInterval * 1.05f;  // until it hurts again
            if (pool.Effect > 0)
                pool.Send(pool.At + skill.poolEffectOffset, LifeTimeComponent{.lifeTime = skill.poolLifeTime},
                          TrampleComponent{.isDot = true,
                                           .dotDamageRate = skill.poolDamageRate,
                                           .damageInterval = skill.poolDamageInterval});
        }
        // CanFinishAttackNode says no, so the node is ended from here, even when no splash could
        // be made.
        TryFinishAttackNode(true);
    }

    // Answers how many seconds it takes. The crowd carries its own; others move by themselves.
    float Fly(Entity owner, Vector2 goal, float speed) {
        const Vector2 from(Position());
        const float seconds = glm::distance(from, goal) / std::max(speed, 1.f);
        // A glide from an earlier flight would go on setting the position and pull the owner back.
        AITimer::Stop(m_glide);
        if (Manager::FlyToTargetPositon(owner, goal, speed, true)) return seconds;
        // The place is worked out from the time passed since the start, not step by step, so slow
        // frames don't lengthen the flight.
        m_glide = AITimer::StartUpdate(0, [=, start = Engine::Time::Game()](const auto& timer) {
            Engine::LocalTransform place;
            const auto passed = static_cast<float>(Engine::Time::Game() - start);
            if (passed >= seconds || !Manager::QueryComponent(owner, place)) timer->Stop();
            // From the end on it is the goal itself: no overshoot, and no division when the way
            // has no length.
            const Vector2 now = passed < seconds ? glm::mix(from, goal, passed / seconds) : goal;
            // The height is kept, as the flight is in the plane.
            place.Position = {now.x, now.y, place.Position.z};
            Manager::SetComponent(owner, place);
        });
        return seconds;
    }

    bool OnSkillFinish(BlackboardRef data) override {
        if (std::exchange(m_flies, false)) Manager::RemoveFly(OwnerEntity());
        // The waiting steps hold a bare this, so none may run after the end.
        if (m_step) m_step->Stop();
        AITimer::Stop(m_glide);
        for (const Entity mark : std::exchange(m_marks, {})) Manager::AddTag<Varnok::RemoveTag>(mark);
        return BaseSkill::OnSkillFinish(data);
    }

    bool m_flies = false;
    Engine::Ref<AI::Timer> m_step;
    Engine::Ref<AITimer> m_glide;
    std::vector<Entity> m_marks;
};
ENGINE_REGISTER(SlimeFallSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
