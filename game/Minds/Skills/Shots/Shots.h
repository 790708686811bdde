#pragma once

#include "game/Minds/Skills/BaseSkill.h"
#include "game/Rules/Hits/Sender.h"

// What the runtimes of skills share that send out bodies: balls, arrows, blades, swamps.
//
//     class GungnirSkillAI final : public ShotSkillAI<GungnirSkill> {
//         void Attack(Entity owner) override {
//             const Sender spears(*this, owner);
//             const auto enemy = Aim::Nearest(Aim::EnemiesOf(owner), spears.At, Row().distance);
//             if (spears && enemy)
//                 spears.Send(spears.At, Straight(enemy->Place - spears.At, BulletSpeed(), Row().banRotate),
//                             GungnirComponent{.penetration = Penetration()});
//         }
//     };
namespace Skill {

// Attacks AttackAmount() times in each use, GetFireInterval() seconds apart. On TriggerSkillAI and its like, too.
template <class Base>
class Repeated : public Base {
public:
    std::string AIResourceName() const override { return "skill_ai_common_amount"; }
    void OnSkillReady(Entity, BlackboardRef data) override {
        data->SetDataValue("COUNT", 0);
        data->SetDataValue("FIRE_TIME", Engine::Truncate<int32_t>(this->GetFireInterval() * 1000));
    }
    bool DoSkill(Entity owner, BlackboardRef data, NodeRef) override {
        Count(data);
        Attack(owner);
        return true;
    }

protected:
    virtual void Attack(Entity /*owner*/) {}
    // One more attack; for those that attack in AsyncDoSkill.
    static void Count(const BlackboardRef& data) { data->SetDataValue("COUNT", data->Item("COUNT").Int() + 1); }
};
using RepeatedSkill = Repeated<BaseSkill>;

// For kinds that have an amount, and a fireInterval or interval.
template <class Kind, class Base = BaseSkill>
class ShotSkillAI : public Repeated<Base> {
public:
    int32_t GetAmount() const override { return Row().amount; }
    float GetFireInterval() const override {
        if constexpr (requires(const Kind& kind) { kind.fireInterval; })
            return static_cast<float>(Row().fireInterval);
        else
            return Row().interval;
    }

protected:
    const Kind& Row() const { return this->template Config<Kind>(); }
};

// A boss that has lost half its life: some of them send more then.
bool IsWoundedBoss(Entity unit);
// Those of a side who belong to an occupation.
std::vector<Entity> Fellows(const Engine::Query& side, VK_Base::Occupation occupation);

using VK_Battle::Sender, VK_Battle::Aim, VK_Battle::Fan, VK_Battle::Ring, VK_Battle::Along, VK_Battle::Straight,
    VK_Battle::Flight;

}  // namespace Skill
