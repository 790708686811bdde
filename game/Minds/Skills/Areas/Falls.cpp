/*
 * Chooses places and announces what falls there: fire, stones or swamps. The shared template swaps
 * in the sound of the fall and adds the owner's penetration to a drop; the skills built on it
 * decide when and where. FireRainSkillAI keeps state through a whole use: OnSkillReady remembers
 * the home and takes the tags, Attack drops and orders the flight back, OnSkillFinish undoes it
 * all. The immediate rain and the stones run on timers that hold a reference to their skill, so it
 * lives as long as they may call it.
 */
#include "game/Rules/Areas/Falls.h"

#include "engine/Core/Random.h"
#include "game/Account/Tools/RandomTools.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Minds/Skills/TriggerSkillAI.h"
#include "game/Rules/Areas/Dashes.h"
#include "game/Rules/Hits/View.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// Skills that let fire rain or swamps fall.
namespace Skill {
namespace {

using Engine::Vector2, Engine::Vector3;
using Varnok::PlayerSelfDatabase;
using Manager = Varnok::EntityCommonManager;

// A tag that a unit has as long as it uses a skill; it keeps one that it had before.
template <class Tag>
class Held {
public:
    // If the tag is already there, m_taken stays as it was. So a tag set by somebody else is never
    // marked as ours, and a second Take before Return does no harm.
    void Take(Entity unit) {
        if (Manager::HasTag<Tag>(unit)) return;
        Manager::AddTag<Tag>(unit);
        m_taken = true;
    }
    void Return(Entity unit) {
        // The exchange clears the flag before the tag goes, so a second Return removes nothing.
        if (std::exchange(m_taken, false)) Manager::RemoveTag<Tag>(unit);
    }

private:
    bool m_taken = false;
};

// Fire and stones fall from the sky.
template <class Kind>
class FallingSkillAI : public ShotSkillAI<FireRainSkill, Kind> {
protected:
    using Base = ShotSkillAI<FireRainSkill, Kind>;
    using Base::Row;

    bool NeedTarget() const override { return false; }

    // The sound of the row is that of what falls. The attack has one of its own.
    void SoundAttack() const override {
        // A copy, so that the swapped sound and delay stay out of the row, which later attacks
        // read again.
        FireRainSkill attack = Row();
        attack.sound = attack.executeSound;
        attack.soundDelay = static_cast<float>(attack.executeSoundDelay);
        attack.DelaySound();
    }
    void Drop(const Sender& by, Vector3 place) const {
        // Built anew for each drop, so the penetration added below doesn't pile up from one drop
        // to the next.
        auto fall = VK_Battle::FallOf<VK_Battle::FireRainComponent>(Row(), Row().fireRainEarlyWariingTime);
        fall.penetration += this->Penetration();  // what the owner adds
        VK_Battle::Announce(by, Row().earlyWarringEffectId, place, fall);
    }
};

// Its owner flies out of sight, lets it rain, and comes back.
class FireRainSkillAI : public FallingSkillAI<AI::SkillAI::HpTriggerSkillAI> {
protected:
    bool IsPassiveTriggering() const override { return false; }

    // The place is stored before any flight: the rain can be measured from it, and the owner comes
    // back to it. What begins here ends in OnSkillFinish, so a change to one needs the same change
    // in the other.
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        Base::OnSkillReady(owner, data);
        m_home = Aim::At(owner).value_or(Vector3(0));
        // Both tags are held for the whole use, not only in the air, and also by an owner that
        // doesn't fly.
        m_firm.Take(owner);
        m_awake.Take(owner);
        VK_Battle::BeginExtraRain(owner);
    }

    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        Base::OnAttackBegin(owner, data);
        if (Flies(owner)) FlyUp(owner, data);
    }

    virtual bool Flies(Entity owner) const {
        // A row with next to no climbing time, or an owner without an avoidance agent, rains from
        // where it stands. Then m_flies stays false and no flight back is ordered.
        return Row().flySecondTime > 0.01f && Varnok::OrcaUtils::FindAgent(owner);
    }
    void FlyUp(Entity owner, const BlackboardRef& data) {
        const FireRainSkill& skill = Row();
        constexpr float UntilItIsBack = 10;
        // The animation has to cover the rain as well as the climb: a climb of 2 s asks for 12 s.
        if (skill.flyUpAnimation > 0) Animate(owner, skill.flyUpAnimation, skill.flySecondTime + UntilItIsBack);
        Manager::SetFly(owner, {0, 1}, skill.flySpeed, true);
        // Tells Attack to order the way back, and OnSkillFinish that there is a flight to end.
        m_flies = true;
        AddTime(data, "START_TIME", skill.flySecondTime);
        Wait(mTimer, skill.flySecondTime, [owner] { Manager::RemoveFly(owner); });
    }
    void FlyBack(Entity owner, const BlackboardRef& data) {
        const FireRainSkill& skill = Row();
        // Measured on the ground plane, without height. An owner that has no position any more
        // counts as being at home, which makes the way 0.
        const float way = glm::distance(Vector2(Aim::At(owner).value_or(m_home)), Vector2(m_home));
        // The recovery grows by the pause and the time of the flight: a pause of 0.5 s and a way
        // of 30 at speed 10 add 3.5 s. Speeds below 1 count as 1 here, which also keeps a 0 in the
        // row from being a divisor.
        AddTime(data, "RECOVERY_TIME", skill.flyBackSecondTime + way / std::max(skill.flyBackSpeed, 1.f));
        Wait(mTimer, skill.flyBackSecondTime, [owner, &skill, home = Vector2(m_home)] {
            Animate(owner, skill.flyBackAnimaitonID, skill.flyBackAnimationTime);
            Manager::FlyToTargetPositon(owner, home, skill.flyBackSpeed, true);
        });
    }
    // Adds whole milliseconds to the value that is there, so 1.5 s adds 1500. It has to run after
    // whatever sets the value, and a second call adds a second time.
    static void AddTime(const BlackboardRef& data, const char* key, float seconds) {
        data->SetDataValue(key, data->Item(key).Int() + Engine::Truncate<int32_t>(seconds * 1000));
    }
    static void Animate(Entity owner, int32_t animation, float seconds) {
        // The player's own unit keeps its animation; only that is left out, the flight is the
        // same.
        if (owner != PlayerSelfDatabase::entity) Varnok::AnimFrameManager::ChangeRow(owner, animation, seconds);
    }

    void Attack(Entity owner) override {
        const FireRainSkill& skill = Row();
        Sender by(*this, owner);
        if (!by) return;
        by.PushFrom = skill.isBaseOnPlayerPos ? PlayerSelfDatabase::Position() : m_home;
        Drop(by, Place(by.PushFrom));
        const auto data = GetAIBlackboard();
        // Only when the count has reached the amount, and only for an owner that took off; others
        // get no longer recovery.
        if (m_flies && GetAttackCount(data) >= AttackAmount()) FlyBack(owner, data);
    }
    // Either a place that Around picks from skillArea about the centre, moved by the row's offset,
    // or one in the part of the view between the row's min and max. In the second case the centre
    // plays no part.
    Vector3 Place(Vector3 centre) const {
        const FireRainSkill& skill = Row();
        if (!skill.isSpawnedInCamera) return VK_Battle::Around(centre + Vector3(skill.offset, 0), skill.skillArea);
        return VK_UI::VKTools::GetRandomPosInScreen(skill.isYawAbsolute, skill.isRowAbsolute, {skill.minX, skill.minY},
                                                    {skill.maxX, skill.maxY});
    }

    bool OnSkillFinish(BlackboardRef data) override {
        const Entity owner = OwnerEntity();
        // Stopped first, so that no flight home starts on a unit whose skill is over. It is null
        // if the owner never flew.
        if (mTimer) mTimer->Stop();
        // Needed when the skill ends in the air; the exchange also leaves the flag clear for the
        // next use.
        if (std::exchange(m_flies, false)) Manager::RemoveFly(owner);
        m_firm.Return(owner);
        m_awake.Return(owner);
        VK_Battle::EndExtraRain(owner);
        return Base::OnSkillFinish(data);
    }

    Engine::Ref<AI::Timer> mTimer;
    Vector3 m_home{};
    bool m_flies = false;
    Held<Varnok::IgnoreKnockbackTag> m_firm;
    Held<Varnok::IgnoreDizzinessTag> m_awake;
};
ENGINE_REGISTER(FireRainSkillAI, BaseSkill);

// It goes on raining while the owner does other things, on places that the row names. One more falls than it says.
class FireRainCompleteImmediatelySkillAI final : public FireRainSkillAI {
    std::string AIResourceName() const override { return BaseSkill::AIResourceName(); }
    // Without a take-off m_flies stays false, so Attack never sends this owner home.
    bool Flies(Entity) const override { return false; }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        // Replaces the home that OnSkillReady stored. With the origin as centre, the row's offset
        // is itself a place in the world and no longer depends on where the owner stands.
        m_home = {};
        AITIME::AITimer::ExStartUpdateTimes(
            Row().fireInterval,
            [self = Engine::Ref(this), owner](const auto& timer) {
                // The timer goes on after DoSkill has returned, so it has to look for itself
                // whether the owner is still there.
                if (!Manager::ExistEntity(owner)) return timer->Stop();
                // With no enemy left this tick drops nothing. For an amount of 5 the timer is
                // asked for 6 ticks, so 6 drops at most.
                if (Aim::Nearest(Aim::EnemiesOf(owner), {})) self->Attack(owner);
            },
            false, Row().amount + 1);
        return true;
    }
};
ENGINE_REGISTER(FireRainCompleteImmediatelySkillAI, BaseSkill);

// Around its owner, while there are enemies.
class ToxSwampSkillAI final : public ShotSkillAI<ToxSwampSkill> {
    bool NeedTarget() const override { return false; }
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnSkillReady(owner, data);
        VK_Battle::AddExtraSwamp(owner);
    }
    void Attack(Entity owner) override {
        const ToxSwampSkill& skill = Row();
        const Sender by(*this, owner);
        if (!by || !Aim::Nearest(Aim::EnemiesOf(owner), by.At)) return;
        // The centre is read at each attack and not remembered, so the swamps follow an owner that
        // walks.
        VK_Battle::Announce(by, skill.earlyWarringEffectId, VK_Battle::Around(by.At, skill.skillArea),
                            VK_Battle::FallOf<VK_Battle::ToxSwampComponent>(skill, skill.fireRainEarlyWariingTime));
    }
};
ENGINE_REGISTER(ToxSwampSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill

namespace AI::SkillAI {
namespace {

// A grid of stones over the whole view, but for places that are blocked. All of them come within a second.
class StoneDropSkillAI final : public Skill::FallingSkillAI<Skill::BaseSkill> {
    using Entity = Engine::Entity;
    // In seconds. It bounds the random delay of a stone and is also when the attack node is
    // closed, so the two can't drift apart.
    static constexpr float Within = 1;

    std::string AIResourceName() const override { return BaseSkill::AIResourceName(); }
    bool CanFinishAttackNode() const override { return false; }  // it ends with the last stone

    void Attack(Entity owner) override {
        const FireRainSkill& skill = Row();
        const Skill::Sender by(*this, owner);
        // Read once, so the grid stays where it is if the view moves while the stones are falling.
        const Engine::Vector3 centre = VK_Battle::InView({0.5f, 0.5f});
        // An invalid sender skips the loop but not the timer after it, so the node still ends.
        for (float x = 0; by && x < skill.xCount; ++x)
            for (float y = 0; y < skill.yCount; ++y) {
                // The grid lies evenly about the centre: with an xCount of 5 and an xSpace of 4, x
                // runs from 0 to 4 and the stones stand at -8, -4, 0, 4 and 8.
                const Engine::Vector3 place = centre
                                              + Engine::Vector3(skill.xSpace * (x - (skill.xCount - 1) / 2),
                                                                skill.ySpace * (y - (skill.yCount - 1) / 2), 0);
                if (!IsBlocked(place)) After(Engine::SharedRandom().Float(0, Within), [=, this] { Drop(by, place); });
            }
        // Asked for even if every place was blocked. CanFinishAttackNode says no, so this call is
        // what ends the node.
        After(Within, [this] { TryFinishAttackNode(true); });
    }
    static bool IsBlocked(Engine::Vector3 place) {
        return std::ranges::any_of(Varnok::EntityWorldManager::m_MainRectObstacles, [&](const auto& rocks) {
            // Strictly inside, so a place right on the edge of an obstacle is still free.
            return rocks.Min.x < place.x && place.x < rocks.Max.x && rocks.Min.y < place.y && place.y < rocks.Max.y;
        });
    }

    // The calls use this after Attack has returned, so the timer keeps a reference to the skill.
    // It is also put in the list, through which OnSkillFinish can stop it.
    void After(float seconds, Engine::Action<> call) {
        m_timers.push_back(
            AITIME::AITimer::ExWaitSecond(seconds, [self = Engine::Ref(this), call = std::move(call)] { call(); }));
    }
    bool OnSkillFinish(Skill::BlackboardRef data) override {
        // The list is emptied as it is read, so the next use starts with none. Timers that have
        // already run are still in it and are stopped as well.
        for (const auto& timer : std::exchange(m_timers, {})) timer->Stop();
        return FallingSkillAI::OnSkillFinish(data);
    }
    std::vector<Engine::Ref<AITIME::AITimer>> m_timers;
};
ENGINE_REGISTER(StoneDropSkillAI, Skill::BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
