/*
 * One skill gives the order and another one shoots. The first picks a common point, writes it to
 * each archer's blackboard and has him run the shot skill once; that skill reads the point back
 * and launches a picture carrying an OathArrowComponent. From then on OathArrowFlySystem alone
 * moves the arrow, and makes the blast when its flight time is over. The arrow carries its own
 * copy of the skill data, so it needs nothing from the skill that sent it.
 */
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// The oath of the archers: each sends an arrow to the same point, which bursts there.
namespace AI::SkillAI {
namespace {

using namespace Skill;
using Engine::Vector2, Engine::Vector3;

constexpr const char* ShotAt = "OathShotPos";  // on the archers' blackboards

class OathOfArcherSkillAI final : public BaseSkill {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<OathOfArcherMainSkill>();
        const auto archers =
            Varnok::SoldierManager::GetTargetOccSoldiers(static_cast<int32_t>(VK_Base::Occupation::Archer));
        if (archers.empty()) return true;
        // Without a target that has a position, the arrows go to the player's hero.
        const Vector3 target = Aim::At(GetTarget()).value_or(Varnok::PlayerSelfDatabase::Position());
        Sender by(*this, owner);
        by.Scale = 1;
        if (skill.waringEffect > 0) by.Show(skill.waringEffect, target, Once(skill.waringEffect));
        for (const auto& archer : archers) {
            const auto mind = AIManager::FindAIData(archer.entity);
            if (!mind) continue;
            // Must be written before the shot skill is started, which reads its target from there.
            mind->mBlackboard->SetDataValue(ShotAt, target);
            AIManager::RunOnceSkill(archer.entity, skill.shotSkillID);
        }
        return true;
    }
};
ENGINE_REGISTER(OathOfArcherSkillAI, BaseSkill);

// Flies in an arc, and bursts where it lands.
struct OathArrowComponent {
    Vector2 launchPos{}, controlPoint{};
    Vector3 targetPos{};
    float flightTime = 1, elapsedTime = 0;
    Entity skillOwner{};
    int32_t boomEffectID = 0;
    float damageRate = 0;
    VK_Battle::SkillBaseData BaseData;

    Vector2 At(float part) const {
        // A quadratic Bezier curve. From (0, 0) over the control point (5, 10) to (10, 0), the
        // middle of the flight is at (5, 5): the arrow never reaches the control point, and
        // between ends of equal height rises half as high.
        return glm::mix(glm::mix(launchPos, controlPoint, part), glm::mix(controlPoint, Vector2(targetPos), part),
                        part);
    }
    Vector2 Way(float part) const {
        // The slope of that curve without its factor of 2, which doesn't matter because only the
        // direction is used. In the example above it is (5, 0) halfway, so the arrow lies level at
        // its top.
        return glm::mix(controlPoint - launchPos, Vector2(targetPos) - controlPoint, part);
    }
};

class OathOfArcherShotSkillAI final : public BaseSkill {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<OathOfArcherSkill>();
        Sender by(*this, owner);
        if (!by || skill.effectId <= 0) return true;
        by.Scale = 1;
        const auto target = MainBlackboard()->GetDataValue<Vector3>(ShotAt);
        // At least one second, so near targets get a slower arrow. This also keeps the system from
        // dividing by zero.
        const float seconds = std::max(glm::distance(Vector2(by.At), Vector2(target)) / skill.flySpeed, 1.f);
        // Longer flights rise higher: 2 for each second, but no less than 3, so this part grows
        // only from 1.5 seconds on. It is counted from the higher end, which puts the control
        // point above both as long as height isn't negative.
        const float peak = skill.height + std::max(2 * seconds, 3.f) + std::max(by.At.y, target.y);
        by.Show(by.Effect, by.At,
                OathArrowComponent{.launchPos = Vector2(by.At),
                                   .controlPoint = {(by.At.x + target.x) / 2, peak},
                                   .targetPos = target,
                                   .flightTime = seconds,
                                   .skillOwner = owner,
                                   .boomEffectID = skill.boomEffect,
                                   .damageRate = skill.damageRate,
                                   .BaseData = BaseData()});
        return true;
    }
};
ENGINE_REGISTER(OathOfArcherShotSkillAI, BaseSkill);

class OathArrowFlySystem final : public Engine::System {
    // A landed arrow gets its RemoveTag by a delayed command. Leaving out tagged ones keeps it
    // from bursting again if it is still there at the next update.
    const Engine::Query m_arrows = Engine::All<OathArrowComponent, Engine::LocalTransform>().None<Varnok::RemoveTag>();

    void Create(Engine::World&) override { Require(m_arrows); }
    void Update(Engine::World& world) override {
        // Landed arrows are copied and burst only after the loop, so no blast is made while the
        // entities are being walked through.
        std::vector<OathArrowComponent> landed;
        world.Each(m_arrows, [&](Entity self, OathArrowComponent& arrow, Engine::LocalTransform& place) {
            arrow.elapsedTime += world.Delta();
            const float part = arrow.elapsedTime / arrow.flightTime;
            if (part < 1) {
                place.Position = Vector3(arrow.At(part), place.Position.z);
                place.Rotation = VK_Battle::Facing(VK_Battle::Unit(arrow.Way(part)));
                return;
            }
            landed.push_back(arrow);
            world.Commands(Engine::Playback::EndSimulation).Add<Varnok::RemoveTag>(self);
        });
        for (const OathArrowComponent& arrow : landed) {
            const Sender by(arrow.BaseData, arrow.skillOwner);
            // Uses the point aimed at, not the last place drawn, so a long frame can't move the
            // blast.
            Blast(by, arrow.boomEffectID, arrow.targetPos, by.Scale, arrow.damageRate);
        }
    }
};
VARNOK_SYSTEM(OathArrowFlySystem);

}  // namespace
}  // namespace AI::SkillAI
