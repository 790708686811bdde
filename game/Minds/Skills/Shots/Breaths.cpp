/*
 * Runs attacks that keep a damaging entity before the unit for a set time: spears, steered fire,
 * and fire that follows a bone. OnAttackBegin writes timings or starts an animation, DoSkill sends
 * the entities and starts the timer through LastFor, and that timer ends the attack; OnSkillFinish
 * cleans up, also when the end comes early. The spears and the steered fire can send a second
 * entity behind the unit, with penetration values of its own. The buffer variant uses the same
 * Breathe function but has no attack to end.
 */
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Minds/Skills/SkillBuffer.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/Projectiles/Flames.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Presentation/SpineInBattleManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// Spears and fire that a unit holds before itself, as long as the attack lasts.
namespace AI::SkillAI {
namespace {

using namespace Skill;
using Engine::Vector2, Engine::Vector3;
using VK_Battle::LifeTimeComponent, VK_Battle::SpitfireComponent;
using Manager = Varnok::EntityCommonManager;

// Base of the held attacks. CanFinishAttackNode says no, so a derived DoSkill must call LastFor on
// each of its paths, or the attack has no end of its own.
template <class Kind>
class BreathSkillAI : public BaseSkill {
protected:
    const Kind& Row() const { return Config<Kind>(); }
    // The timer holds a Ref, so the skill object still exists when it fires.
    void LastFor(float seconds) {
        Wait(mWaitFinish, seconds, [self = Engine::Ref(this)] { self->TryFinishAttackNode(true); });
    }
    bool OnSkillFinish(BlackboardRef data) override {
        // If the attack ends early, a timer left running would finish the next one too soon.
        if (const auto timer = std::exchange(mWaitFinish, nullptr)) timer->Stop();
        return BaseSkill::OnSkillFinish(data);
    }

private:
    bool CanFinishAttackNode() const override { return false; }  // it ends by itself
    Engine::Ref<AI::Timer> mWaitFinish;
};

// Some of the monsters that it kills come over to the player.
template <class Kind>
class ConvertingSkillAI : public BreathSkillAI<Kind> {
    // What is left of the row's allowance: of 3 with 2 taken it is 1. The count belongs to the
    // skill object and isn't reset between attacks.
    int32_t ChangeFriendMonsterCount() const override {
        return this->Row().changeFriendMonsterCount - mTotalChangeFriendMonsterCount;
    }
    void AddChangeFrientMonsterCount() override { ++mTotalChangeFriendMonsterCount; }
    void ReduceChangeFrientMonsterCount() override {
        // Stops at zero, so that giving back can't raise the allowance above the row's number.
        mTotalChangeFriendMonsterCount = std::max(mTotalChangeFriendMonsterCount - 1, 0);
    }
    int32_t mTotalChangeFriendMonsterCount = 0;
};

// --- Spears

class SpearAttackSkillAI final : public ConvertingSkillAI<SpearAttackSkill> {
    // No blackboard counts as not in formation.
    bool InFormation() const {
        const auto data = MainBlackboard();
        return data && data->GetDataValue<bool>("DUI_XING");
    }
    // In formation but told to wait, the unit isn't led: it aims at its target again, while
    // AttackDistance stays 0.
    bool IsLed() const { return InFormation() && Varnok::PlayerMaker::currentMode != Varnok::CommandMode::Wait; }
    float AttackDistance() const override { return InFormation() ? 0 : BaseSkill::AttackDistance(); }
    bool CanMoveWhenAttack() const override { return IsLed() && Row().canMoveWhenAttack; }

    // At the target; in formation, and without a target, away from the hero.
    Vector2 Way(const Sender& by) const {
        const auto target = IsLed() ? std::nullopt : Aim::At(GetTarget());
        const Vector2 way(target ? *target - by.At : by.At - Varnok::PlayerSelfDatabase::Position());
        // A zero vector has no direction, so a unit that stands right on the hero or the target
        // thrusts to the right. Otherwise the length is taken out: a hero at (0, 0) and a unit at
        // (3, 4) give (0.6, 0.8).
        return VK_Battle::IsZero(way) ? Vector2(1, 0) : VK_Battle::Unit(way);
    }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const SpearAttackSkill& skill = Row();
        // Booked before the Sender is tested, so the attack also ends when no spear can be sent.
        LastFor(DuringTime());
        VK_Battle::Hasten(owner, skill.speedUpRate, skill.speedUpTime);
        Sender by(*this, owner);
        if (!by) return true;
        by.Scale = 1;
        const Vector2 way = Way(by);
        SpitfireComponent spear{.fireDamageInterval = skill.fireDamageInterval, .addBuffer = skill.applyAffectBuffer};
        Thrust(by, way, spear);
        if (!skill.hasReverseEffect) return true;
        // Set after the first thrust, so only the spear behind carries these values.
        spear.penetration = Penetration();
        spear.bUsePenetration = skill.bUsePenetration;
        Thrust(by, -way, spear);
        return true;
    }
    void Thrust(const Sender& by, Vector2 way, const SpitfireComponent& spear) const {
        // The spear is sent to this place and held there by its fake parent. With way (0.6, 0.8)
        // and offset 2 it is (1.2, 1.6); the reverse thrust passes -way and lands on the other
        // side.
        const Vector3 beside(way * Row().offset, 0);
        by.Send(by.At + beside, Engine::LocalTransform{by.At + beside, 1, VK_Battle::Facing(way)},
                VK_Battle::FakeParentComponent{by.Owner, true, beside}, LifeTimeComponent{.lifeTime = DuringTime()},
                spear);
        VK_Battle::Protect(by.Owner, Row().invincibleTime);
    }
};
ENGINE_REGISTER(SpearAttackSkillAI, BaseSkill);

// --- Fire where the player steers

// The one behind the unit may burn in another way.
void Breathe(Sender by, const SpitfireSkill& skill, float seconds, const SpitfireComponent& ahead,
             const SpitfireComponent& behind) {
    // Comes before the test, so the unit speeds up even when no fire can be sent. The Sender is a
    // copy, and the changes to it below don't reach the caller.
    VK_Battle::Hasten(by.Owner, skill.speedUpRate, skill.speedUpTime);
    if (!by) return;
    float growth = 0;
    SpitfireIncreasedComponent more;
    // The increase counts only for the skill that it names. With 4 spearmen, sizeAdd 5 and
    // damageAdd 3, growth is 0.2 and the damage value rises by 12.
    if (Manager::QueryComponent(by.Owner, more) && more.skillID == skill.id) {
        const auto spearmen = static_cast<float>(
            Varnok::SoldierManager::GetTargetOccSoldiersCount(static_cast<int32_t>(VK_Base::Occupation::Spearman)));
        growth = spearmen * static_cast<float>(more.sizeAdd) * 0.01f;
        by.Attributes.increasedDamageValue += spearmen * static_cast<float>(more.damageAdd);
    }
    // Called before the growth goes into by.Scale, because the picture gets it separately as a
    // factor: 0.2 becomes 1.2.
    if (skill.hasGOEffect) VK_Battle::ShowSteered(skill.GOEffectID, by, skill.GODistance, growth + 1, seconds);
    by.Scale += growth;
    const auto burn = [&](float angle, const SpitfireComponent& flame) {
        by.Send(by.At, VK_Battle::Steered(by.Owner, skill.distanceWhenFollowJoyStick, angle),
                LifeTimeComponent{.lifeTime = seconds}, flame);
        VK_Battle::Protect(by.Owner, skill.invincibleTime);
    };
    // Angles are relative to the steered direction, so 180 is straight behind.
    burn(0, ahead);
    if (skill.hasReverseEffect) burn(180, behind);
}

// The table has seconds and the blackboard takes whole milliseconds: 0.5 becomes 500.
void SetTimes(const BlackboardRef& data, const ::SkillConfig& skill) {
    data->SetDataValue("START_TIME", Engine::Truncate<int32_t>(skill.attackStartupTime * 1000));
    data->SetDataValue("RECOVERY_TIME", Engine::Truncate<int32_t>(skill.attackRecoveryTime * 1000));
}

class SpitfireSkillAI final : public ConvertingSkillAI<SpitfireSkill> {
    void OnAttackBegin(Entity, BlackboardRef data) override {
        SetTimes(data, Row());
        Row().DelaySound();
    }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const SpitfireSkill& skill = Row();
        SpitfireComponent flame{.fireDamageInterval = skill.fireDamageInterval, .addBuffer = skill.applyAffectBuffer};
        // Copied before the penetration is filled in, so that only the fire behind has it.
        const SpitfireComponent ahead = flame;
        flame.penetration = skill.penetration;
        flame.bUsePenetration = skill.bUsePenetration;
        Breathe(Sender(*this, owner), skill, DuringTime(), ahead, flame);
        // The animation needs both an id and a time above zero, and units with a GodSonComponent
        // keep the one they have.
        if (skill.skillAnimID > 0 && skill.skillAnimTime > 0 && !Manager::HasTag<GodSonComponent>(owner))
            Varnok::AnimFrameManager::ChangeRow(owner, skill.skillAnimID, skill.skillAnimTime);
        // Reached even when Breathe has sent nothing, so the attack still ends.
        LastFor(DuringTime());
        return true;
    }
};
ENGINE_REGISTER(SpitfireSkillAI, BaseSkill);

// Once, as soon as the unit has it.
class SpitfireSkillBufferAI final : public SkillBuffer {
    // Seconds in the row, milliseconds here: 2.5 gives 2500.
    int32_t LifeTime() const override { return Engine::Truncate<int32_t>(Config<SpitfireSkill>().lifeTime * 1000); }
    void InitStart(Entity owner) override {
        const auto& skill = Config<SpitfireSkill>();
        skill.DelaySound();
        if (skill.talkSound > 0) Varnok::AudioManager::SoundPlay(skill.talkSound, true);
        // Here the fire ahead and the fire behind are the same, and the row's penetration isn't
        // used.
        const SpitfireComponent flame{.fireDamageInterval = skill.fireDamageInterval};
        Breathe(Sender(*this, owner), skill, DuringTime(), flame, flame);
    }
};
ENGINE_REGISTER(SpitfireSkillBufferAI, SkillBuffer);

// --- Fire from a bone of the unit's skeleton

class SpitfireBindBoneSkillAI final : public BreathSkillAI<SpitfireBindBoneSkillConfig> {
    using Skeletons = VK_Base::SpineInBattleManager;

    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        SetTimes(data, Row());
        if (Row().skillAnimID > 0) Varnok::AnimFrameManager::ChangeRow(owner, Row().aniToChanged, Row().skillAnimTime);
    }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const SpitfireBindBoneSkillConfig& skill = Row();
        LastFor(skill.lifeTime);
        // Undoes what an earlier attack has left, before the fields that lead to it are
        // overwritten.
        EndFire();
        Sender by(*this, owner);
        if (!by) return true;
        by.Scale = 1;
        // Starts at the origin; Follow moves it to the bone when the skeleton calls.
        m_fire = by.Send(Vector3(0), LifeTimeComponent{.lifeTime = skill.lifeTime},
                         SpitfireComponent{.fireDamageInterval = skill.fireDamageInterval});
        // A looping sound is given the fire entity to go with, the other is played by the row
        // itself.
        if (skill.isLoopAudio)
            Sender::Sing(skill.sound, skill.soundDelay, m_fire);
        else
            skill.DelaySound();
        if (skill.talkSound > 0) Varnok::AudioManager::SoundPlay(skill.talkSound, true);

        if (const auto pool = Varnok::EffectPoolManager::DefaultPool())
            pool->Borrow(skill.goEffectID, [self = Engine::Ref(this), fire = m_fire](const auto& flame) {
                // The picture may come when this attack has ended or another has begun. It is kept
                // only while m_fire is still the entity for which it was borrowed.
                if (self->m_fire == fire) self->m_flame = flame;
            });
        if (!Manager::QueryComponent(owner, m_view)) return true;
        // The row gives what is added to the normal pace: 0.5 makes 1.5, and 0 changes nothing.
        // EndFire sets it back to 1.
        SetPace(skill.spitfireSpeed + 1);
        // Kept in a field because RemoveBoneEvent needs the same event again, and because a filled
        // field tells EndFire that there is something to undo.
        mUpdateFollow = {Engine::Ref(this), &SpitfireBindBoneSkillAI::Follow};
        Skeletons::AppendBoneEvent(m_view.ClassesId, mUpdateFollow);
        return true;
    }
    void SetPace(float speed) const {
        for (const int32_t view : {m_view.ClassesId, m_view.PartId}) Skeletons::SetAnimmationSpeed(view, speed);
    }

    // What hurts is twice as far from the bone as what one sees.
    void Follow(const Engine::SkeletonPlayer& skeleton) {
        const auto* bone = skeleton.FindBone(Row().boneName);
        const auto figure = Skeletons::FindSpine(m_view.ClassesId);
        Engine::LocalTransform place;
        // The bone may be missing from the skeleton, the figure may be gone, or the fire's
        // lifetime may be over; then nothing moves.
        if (!bone || !figure || !Manager::QueryComponent(m_fire, place)) return;
        const Vector3 at(figure->Object().LocalToWorld() * Engine::Vector4(bone->Position, 0, 1));
        const Vector3 offset(Row().positionOffset, 0);
        const float turn = glm::radians(Row().eulerOffset + bone->Angle);
        // Both angles are in degrees and turn about z: an eulerOffset of 90 and a bone at 30 give
        // 120.
        place.Rotation = glm::angleAxis(turn, Vector3(0, 0, 1));
        // With the bone at (3, 1) and an offset of (1, 0.5) the fire goes to (5, 2) and the
        // picture to (4, 1.5). The fire keeps its own z.
        place.Position = Vector3(Vector2(at + 2.f * offset), place.Position.z);
        Manager::SetComponent(m_fire, place);
        // The fire already follows the bone while its picture is still on the way.
        if (!m_flame) return;
        m_flame->SetPosition(at + offset);
        m_flame->SetRotation(place.Rotation);
    }

    bool OnSkillFinish(BlackboardRef data) override {
        // Done before the base finishes, and harmless if nothing was lit, since EndFire checks
        // what it has.
        EndFire();
        return BreathSkillAI::OnSkillFinish(data);
    }
    void EndFire() {
        // Only a filled event proves that m_view was read for this fire, so the pace and the event
        // are undone only then.
        if (mUpdateFollow) {
            SetPace(1);
            Skeletons::RemoveBoneEvent(m_view.ClassesId, std::exchange(mUpdateFollow, {}));
        }
        // Forgets the fire, so a picture that comes late no longer matches; the entity itself has
        // its LifeTimeComponent.
        m_fire = {};
        const auto pool = Varnok::EffectPoolManager::DefaultPool();
        // The exchange makes sure that a borrowed picture goes back to the pool once, even if
        // EndFire runs again.
        if (const auto flame = std::exchange(m_flame, nullptr); flame && pool) pool->Revert(flame);
    }

    // Empty when no fire is held. DoSkill fills this and the fields below, and EndFire clears all
    // but m_view.
    Entity m_fire;
    Engine::Ref<Engine::SceneObject> m_flame;
    SpineAniComponent m_view;
    SpineControlScript::BoneEvent mUpdateFollow;
};
ENGINE_REGISTER(SpitfireBindBoneSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
