/*
 * Steering fills a charge, and the end of it fires a fan of bullets, stronger and wider if the
 * charge was full. Outside the arena two joystick events drive Charge and Stop; in the arena a
 * repeating check calls the same two, judging by the hero's position. Both ways, and a hurt hero,
 * end in Stop, which empties the charge and then asks m_readyAt whether a shot is due. The
 * function given to ResetChargeShot starts a hero's charging buffers afresh.
 */
#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/InGamingData.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Minds/Skills/Special/SpecialParts.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace AI::SkillAI {
namespace {

using namespace Skill;
using Engine::Vector3;
using Varnok::EventDispatcher, Varnok::PlayerSelfDatabase, VK_Base::InGamingData;
namespace Joystick = Varnok::Events::JoystickEvent;

// The player charges a shot as long as he steers. It goes off when he lets go, or when his hero is hurt.
class ChargeShotSkillAI final : public ReactingBuffer {
    const ChargeShotSkill& Row() const { return Config<ChargeShotSkill>(); }
    int32_t GetAmount() const override { return Row().attackTime; }

    void InitStart(Entity owner) override {
        m_readyAt = Engine::Time::Game() + Row().startCd;
        currentChargeTime = 0;
        ShowCharge();
        // A hurt hero goes through the same Stop as one who lets go, so a hit during the cooldown
        // costs the charge and brings no shot.
        Listen(VK_Battle::OnHurt, [=, this](Entity unit) {
            if (unit == owner) Stop();
        });
        if (!InGamingData::InArenaGame()) {
            EventDispatcher::AddEventListener(Joystick::Movement, {this, &ChargeShotSkillAI::Charge});
            EventDispatcher::AddEventListener(Joystick::Stop, {this, &ChargeShotSkillAI::Stop});
            return;
        }
        // Nobody steers there: he charges while he is away from where he began.
        constexpr float Often = 0.02f;
        Repeat(Often, [this, start = PlayerSelfDatabase::Position()] {
            if (InGamingData::msBattleState != EBattleState::eStarted) return;
            const bool isAway = PlayerSelfDatabase::Position() != start;
            // Charging comes before the test, so the round that fills the charge also fires it.
            // While he stands at the start, each round calls Stop, which shoots whenever the
            // cooldown allows.
            if (isAway) Charge({1, 1, 1});
            if (!isAway || IsFull()) Stop();
        });
    }
    void RemoveBuffer(Entity) override {
        // The pairs of object and method must match those added in InitStart, or the dispatcher
        // would go on calling this buffer.
        EventDispatcher::RemoveEventListener(Joystick::Movement, {this, &ChargeShotSkillAI::Charge});
        EventDispatcher::RemoveEventListener(Joystick::Stop, {this, &ChargeShotSkillAI::Stop});
        SpecialParts::HideCharge();
    }

    bool IsFull() const { return currentChargeTime >= Row().chargeTime; }
    // With a chargeTime of 2, a charge of 0.5 shows as 0.25 and one of 3 as 1. A chargeTime of 0
    // shows as full without a division; IsFull holds from the outset then, so Charge plays no
    // sound.
    void ShowCharge() const {
        const float share = Row().chargeTime > 0 ? currentChargeTime / Row().chargeTime : 1;
        SpecialParts::ShowCharge(OwnerEntity(), Row().sliderOffset, std::min(share, 1.f));
    }
    void Charge(Vector3 direction) {
        if (direction == Vector3(0)) return;
        // Taken before time is added, so the sounds come once, at the moment the charge fills, and
        // not on each later movement.
        const bool wasFull = IsFull();
        currentChargeTime += Engine::Time::Delta();
        if (IsFull() && !wasFull) {
            SkillConfig()->DelaySound();
            if (Row().chargeMaxAudio > 0) Varnok::AudioManager::SoundPlay(Row().chargeMaxAudio, false);
        }
        ShowCharge();
    }

    void Stop() {
        // Read before the charge is emptied, and copied into the delayed shots, which would
        // otherwise find an empty charge.
        const bool isFull = IsFull();
        currentChargeTime = 0;
        ShowCharge();
        const double now = Engine::Time::Game();
        if (now < m_readyAt) return;
        m_readyAt = now + CDTime();
        OnAttackBegin(OwnerEntity(), GetAIBlackboard());
        Shotgun(isFull);
        // The first shot has gone already. With an AttackAmount of 3 and a fireInterval of 0.2,
        // the others follow after 0.2 and 0.4.
        for (int32_t i = 1; i < AttackAmount(); ++i)
            After(Row().fireInterval * static_cast<float>(i), [=, this] { Shotgun(isFull); });
    }
    void Shotgun(bool isFull) const {
        const ChargeShotSkill& skill = Row();
        Sender by(*this, OwnerEntity());
        if (!by) return;
        // The table holds percent: a maxIncreaseDamage of 50 adds 0.5 to both rates.
        const float more = isFull ? skill.maxIncreaseDamage * 0.01f : 0;
        by.Data.damageRate += more;
        by.Data.damageRateForPlayer += more;
        const auto bullet = VK_Battle::Flight<VK_Battle::ShotgunComponent>(by.At, Penetration(), AttackDistance());
        Vector3 way = Along(PlayerSelfDatabase::joystickLast);
        // A zero vector has no direction to spread a fan around, so an idle joystick shoots along
        // x.
        if (way == Vector3(0)) way.x = 1;
        const int32_t sides = skill.sideCount + (isFull ? skill.maxIncreaseCount : 0);
        for (const Vector3& each : Fan(way, sides, static_cast<float>(skill.angle)))
            by.Send(by.At, Straight(each, BulletSpeed()), bullet);
    }

    float currentChargeTime = 0;
    double m_readyAt = 0;
};
ENGINE_REGISTER(ChargeShotSkillAI, SkillBuffer);

// The hero has come back.
const bool s_resets = VK_Battle::LifeParts::ResetChargeShot.Fill([](Entity hero) {
    const auto mind = AIManager::FindAIData(hero, false);
    if (!mind) return;
    for (const auto& [id, skill] : mind->mSkillList)
        if (const auto charge = Engine::Cast<ChargeShotSkillAI>(skill)) {
            charge->Clear();
            charge->Start();
        }
});

}  // namespace
}  // namespace AI::SkillAI
