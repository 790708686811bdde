/*
 * Looks for friends of a unit and sends healing to one of them. Patients lists those who can be
 * healed with the share of life they have left, and both ways of choosing start from that list.
 * SendLight takes a wounded one within reach and serves a skill that attacks as well as a buffer
 * that repeats by itself, which is why it is given the row and the speed. BaptismSkillAI takes the
 * one with the least life, at whatever distance.
 */
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// Skills for wounded friends.
namespace Skill {
namespace {

using Engine::Vector3;

// A picture of the moment of the search; place and life don't follow the unit afterwards.
struct Patient {
    Entity Unit{};
    Vector3 Place{};
    // Current health divided by its limit: 30 of 120 gives 0.25, and 1 is unhurt.
    float Life = 1;  // the part that is left
};

// The friends of a unit, itself included, who live and have health.
std::vector<Patient> Patients(Entity owner) {
    std::vector<Patient> patients;
    const auto& world = Varnok::EntityWorldManager::World();
    world.Each(Aim::FriendsOf(owner), [&](Entity unit, const Engine::LocalTransform& place) {
        const auto* health = world.Find<Varnok::HealthComponent>(unit);
        // The limit is the divisor below, so units with none are left out, as are those already
        // marked as having no health.
        if (!health || health->limit() <= 0 || world.Has<VK_Battle::HPZeroTag>(unit)) return;
        patients.push_back(
            {unit, place.Position, static_cast<float>(health->current) / static_cast<float>(health->limit())});
    });
    return patients;
}

// A light flies to somebody who is wounded; the hero comes first.
template <class Kind>
void SendLight(const BaseSkill& runtime, const Kind& skill, Entity owner, float speed) {
    Sender by(runtime, owner);
    if (!by) return;
    const Entity hero = Varnok::PlayerSelfDatabase::entity;
    Entity chosen;
    for (const Patient& patient : Patients(owner)) {
        // The unhurt and those out of reach are passed over; somebody exactly at the distance
        // still counts.
        if (patient.Life >= 1 || glm::distance(patient.Place, by.At) > static_cast<float>(skill.distance)) continue;
        // Nobody can come before the hero, so the search ends here.
        if (patient.Unit == hero && skill.canHealPlayer) {
            chosen = hero;
            break;
        }
        // The first wounded friend found, not the worst. The search goes on after that, since the
        // hero may still turn up. He is kept out here, so he gets no light when canHealPlayer is
        // off; the owner gets one only if it is the hero.
        if (chosen.IsNull() && patient.Unit != hero && patient.Unit != owner) chosen = patient.Unit;
    }
    if (chosen.IsNull()) return;
    by.Scale = 1;
    by.Send(by.At, VK_Battle::VK2DMoveComponent{.speed = speed, .targetEntity = chosen},
            VK_Battle::HealingSpellComponent{chosen, skill.offset});
}

class HealingSpellSkillAI final : public ShotSkillAI<HealingSpellSkill> {
    bool NeedTarget() const override { return false; }
    // The speed is the one BulletSpeed works out; the buffer at the end passes the row's own.
    void Attack(Entity owner) override { SendLight(*this, Row(), owner, BulletSpeed()); }
};
ENGINE_REGISTER(HealingSpellSkillAI, BaseSkill);

// A light on who has the smallest part of his life left.
class BaptismSkillAI final : public BaseSkill {
    bool NeedTarget() const override { return false; }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<BaptismSkill>();
        const Sender by(*this, owner);
        std::vector<Patient> patients = Patients(owner);
        if (!skill.canHealPlayer)
            std::erase_if(patients,
                          [](const Patient& unit) { return unit.Unit == Varnok::PlayerSelfDatabase::entity; });
        // The first of equals wins: of 0.8, 0.4 and 0.4 it is the second. The unhurt are in the
        // list too, so a light can fall on a friend with full life.
        const auto worst = std::ranges::min_element(patients, {}, &Patient::Life);
        // An empty list gives end(), which must not be read.
        if (by && worst != patients.end())
            by.Send(worst->Place,
                    VK_Battle::BaptismComponent{.targetEntity = worst->Unit, .healingRate = skill.healingRate},
                    VK_Battle::LifeTimeComponent{.lifeTime = skill.effectLifeTime});
        return true;
    }
};
ENGINE_REGISTER(BaptismSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill

namespace AI::SkillAI {
namespace {

// The same by itself, whatever the unit does.
class HealingSpellNoneStartupSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        const auto& skill = Config<HealingSpellWithNoneStartupSkill>();
        // The friends are searched anew at each repeat. The owner is captured by copy, since
        // InitStart has long returned by then.
        Repeat(skill.cd, [=, this, &skill] { Skill::SendLight(*this, skill, owner, skill.speed); });
    }
};
ENGINE_REGISTER(HealingSpellNoneStartupSkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI
