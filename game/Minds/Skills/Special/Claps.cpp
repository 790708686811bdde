/*
 * Strikes the ground at the place of one hand and then of the other, leaving a damaging area and
 * firing the volley of another skill at each. The methods are steps registered by name for the
 * behaviour tree, which sets their order. They share m_hasShot: OnSkillReady clears it, Shotgun
 * marks a hand as done, and the choice of the next hand and the end of the skill are read from it.
 */
#include "engine/Core/Random.h"
#include "game/Minds/Skills/Shots/Shotgun.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Audio/AudioManager.h"

namespace AI::SkillAI {
namespace {

using namespace Skill;
using Engine::Vector3;
using Manager = Varnok::EntityCommonManager;

// Claps with both hands, in any order: the ground breaks there, burns, and spits. Its tree says when.
class ClapAttackSkillAI final : public BaseSkill {
public:
    // The values are also the indices into m_hasShot, so they must stay 0 and 1.
    enum Hand { Left, Right };

    // After one hand it is the turn of the other.
    bool Clap_RandleftOrRight(BlackboardRef, EventData, NodeRef) {
        // With only the right hand done this is true, with only the left one done false; so true
        // has to lead to the left hand in the tree. While both are equal, chance decides.
        return m_hasShot[Left] == m_hasShot[Right] ? Engine::SharedRandom().Int(2) == 0 : m_hasShot[Right];
    }
    bool Clap_CheckFinish(BlackboardRef, EventData, NodeRef) { return m_hasShot[Left] && m_hasShot[Right]; }

    template <Hand hand>
    bool Attack(BlackboardRef, EventData, NodeRef) {
        const int32_t animation = hand == Left ? Row().leftAnimationID : Row().rightAnimationID;
        Manager::AddBufferElement(OwnerEntity(), Varnok::AnimBufElement{false, animation, Row().clapTime, true});
        return true;
    }
    template <Hand hand>
    bool GroundFissure(BlackboardRef, EventData, NodeRef) {
        Row().DelaySound();
        if (Row().talkSound > 0) Varnok::AudioManager::SoundPlay(Row().talkSound, true);
        Sender by(*this, OwnerEntity());
        // Without a sender there is no fissure, but the step still succeeds, so the tree goes on
        // to the shots.
        if (!by) return true;
        by.Effect = Row().groundFissureEffectID;
        by.Scale = 1;
        by.PushFrom = Place(hand);
        by.Send(by.PushFrom, VK_Battle::LifeTimeComponent{.lifeTime = Row().shotgunTime},
                VK_Battle::TrampleComponent{
                    .isDot = true, .dotDamageRate = Row().damageRate, .damageInterval = Row().groundFissureInterval});
        return true;
    }
    template <Hand hand>
    bool Shotgun(BlackboardRef, EventData, NodeRef) {
        // Marked before the other skill is looked up: if that isn't found, the hand still counts
        // as done and Clap_CheckFinish can come true.
        m_hasShot[hand] = true;
        if (const auto gun = Engine::Cast<ShotgunSkillAI>(RuntimeOf(Row().shotgunSkillID)))
            gun->Shotgun(OwnerEntity(), Place(hand));
        return true;
    }

private:
    const ClapAttackSkillConfig& Row() const { return Config<ClapAttackSkillConfig>(); }
    Vector3 Place(Hand hand) const {
        return Position() + Vector3(hand == Left ? Row().leftOffset : Row().rightOffset, 0);
    }

    std::string AIResourceName() const override { return "skill_clap_attack"; }
    void OnSkillReady(Entity, BlackboardRef data) override {
        // Marks left from the last use would make Clap_CheckFinish true before the first clap.
        m_hasShot = {};
        // The tree gets whole thousandths: a clapTime of 1.5 goes in as 1500.
        data->SetDataValue("ATTACK_TIME", Engine::Truncate<int32_t>(Row().clapTime * 1000));
        data->SetDataValue("SHOTGUN_TIME", Engine::Truncate<int32_t>(Row().shotgunTime * 1000));
    }

    std::array<bool, 2> m_hasShot{};
};
using Clap = ClapAttackSkillAI;
ENGINE_REGISTER(ClapAttackSkillAI, BaseSkill)
    .Method("Clap_RandleftOrRight", &Clap::Clap_RandleftOrRight)
    .Method("Clap_LeftAttack", &Clap::Attack<Clap::Left>)
    .Method("Clap_RightAttack", &Clap::Attack<Clap::Right>)
    .Method("Clap_LeftGroundFissure", &Clap::GroundFissure<Clap::Left>)
    .Method("Clap_RightGroundFissure", &Clap::GroundFissure<Clap::Right>)
    .Method("Clap_LeftShotgun", &Clap::Shotgun<Clap::Left>)
    .Method("Clap_RightShotgun", &Clap::Shotgun<Clap::Right>)
    .Method("Clap_CheckFinish", &Clap::Clap_CheckFinish);

}  // namespace
}  // namespace AI::SkillAI
