/*
 * Three skills pick units from the enemies of their owner and mark them: the first darkens them
 * and lets some give a warning, the second hands out bombs, the third kills one. Weak and TakeAny
 * do the picking for them: one filters by rank, the other draws at random and takes the drawn unit
 * out of the list. Each skill sends its effects through a Sender and gives up if that can't be
 * used.
 */
#include "game/Rules/Support/Marks.h"

#include "engine/Core/Random.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Minds/Skills/TriggerSkillAI.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Tables/Skills/Definitions/HpSkills.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// Skills of bosses who have lost enough life, against single units of the other side.
namespace AI::SkillAI {
namespace {

using namespace Skill;
using Engine::Vector2, Engine::Vector3;
using Manager = Varnok::EntityCommonManager;

// Those of low enough rank.
std::vector<Entity> Weak(Entity owner, Rank highest) {
    // Units without attributes have no rank to compare and are dropped. A rank equal to the
    // highest one stays in.
    const auto& world = Varnok::EntityWorldManager::World();
    std::vector<Entity> units = world.Entities(Aim::EnemiesOf(owner));
    std::erase_if(units, [&](Entity unit) {
        const auto* attributes = world.Find<VK_Battle::AttributeDataComponent>(unit);
        return !attributes || attributes->rank > highest;
    });
    return units;
}
// The drawn unit leaves the caller's list, so repeated calls never give the same one twice. An
// empty list gives the null entity, which callers must expect.
Entity TakeAny(std::vector<Entity>& units) {
    if (units.empty()) return {};
    const auto chosen = units.begin() + Engine::SharedRandom().Int(static_cast<int32_t>(units.size()));
    const Entity unit = *chosen;
    units.erase(chosen);
    return unit;
}

// Some of them turn dark. Up to three shoot at their own hero.
class DisloyalSkillAI final : public HpTriggerSkillAI {
    bool NeedTarget() const override { return false; }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<DisloyalSkill>();
        const Sender by(*this, owner);
        // This check comes before any change, so a false answer means that no unit has been
        // touched.
        if (Aim::OrHero(GetTarget(), owner).IsNull()) return false;
        std::vector<Entity> units = Weak(owner, Rank::Rare);
        // The hero is on the enemies' side as well and could have a low enough rank, so he is
        // taken out by his tag, together with those who are invincible.
        std::erase_if(units, [](Entity unit) {
            return Manager::HasTag<Varnok::PlayerTag>(unit) || Manager::HasTag<VK_Battle::InvincibleTag>(unit);
        });
        if (!by) return true;
        // All that are left turn dark and get the effect. This loop has to run before the draw
        // below, which shortens the list.
        for (const Entity unit : units) {
            constexpr float Dark = 0.15f;
            Manager::SetColor(unit, {Dark, Dark, Dark, 1});
            by.Send(Aim::At(unit).value_or(by.At) + Vector3(skill.skillBornOffset, 0),
                    VK_Battle::DisloyalComponent{{.targetEntity = unit, .lifeTime = skill.lifeTime}});
        }
        // With two units in the list it ends after two; with five, three are drawn and two are
        // merely dark.
        for (int32_t i = 0; i < 3 && !units.empty(); ++i) Warn(by, skill, TakeAny(units));
        return true;
    }
    // The Sender comes by value, so the warning's effect and scale don't leak into what the caller
    // sends later. The component keeps a pointer to the skill, which must therefore be the lasting
    // row and not a local copy.
    static void Warn(Sender by, const DisloyalSkill& skill, Entity unit) {
        by.Effect = skill.warningEffectID;
        by.Scale = 1;
        Vector3 place = Aim::At(unit).value_or(by.At);
        // The height is dropped before the direction is taken, so the warning lies on the ground.
        place.z = 0;
        const Vector3 way = Along(Varnok::PlayerSelfDatabase::Position() - place);
        by.Send(place, Engine::LocalTransform{place, 1, VK_Battle::Facing(Vector2(way))},
                VK_Battle::DisloyalWarningComponent{&skill, way});
    }
};
ENGINE_REGISTER(DisloyalSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI

namespace Skill {
namespace {

using AI::SkillAI::TakeAny;
using Engine::Vector3;
using Manager = Varnok::EntityCommonManager;

// One or two of them carry bombs.
class ChaoticSkillAI final : public AI::SkillAI::HpTriggerSkillAI {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<ChaoticSkill>();
        const Sender by(*this, owner);
        std::vector<Entity> units = AI::SkillAI::Weak(owner, skill.rankLimit);
        // Counts down from two or one and stops early when the units run out: with hasSecTarget
        // and a single unit, that unit gets one bomb.
        for (int32_t i = skill.hasSecTarget ? 2 : 1; by && i > 0 && !units.empty(); --i) {
            const Entity unit = TakeAny(units);
            const Vector3 place = Aim::At(unit).value_or(by.At);
            by.Send(place, VK_Battle::ChaoticComponent{{.targetEntity = unit, .lifeTime = skill.lifeTime}});
            // A copy again, because the next round still needs the first effect and scale for its
            // bomb.
            Sender warning = by;
            warning.Effect = skill.warningEffectID;
            warning.Scale = 1;
            warning.Send(place + Vector3(skill.warningEffectOffset, 0), VK_Battle::ChaoticWarningComponent{&skill});
        }
        return true;
    }
};
ENGINE_REGISTER(ChaoticSkillAI, BaseSkill);

// One of them is eaten, never the hero.
class EatGuardianSkillAI final : public AI::SkillAI::HpTriggerSkillAI {
    bool NeedTarget() const override { return false; }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const Sender by(*this, owner);
        std::vector<Entity> units = Varnok::EntityWorldManager::World().Entities(Aim::EnemiesOf(owner));
        // Taken out before the draw, so that the hero can't be the one even if he is the last unit
        // on his side. The list is then empty and nothing happens.
        std::erase(units, Varnok::PlayerSelfDatabase::entity);
        const Entity eaten = TakeAny(units);
        const auto place = Aim::At(eaten);
        if (!by || !place) return true;
        by.Show(by.Effect, *place, VK_Battle::LifeTimeComponent{.lifeTime = Config<EatGuardianSkill>().lifeTime});
        // No damage is dealt: the tag alone marks the unit as out of life. The effect was placed
        // before, from the position read above.
        Manager::AddTagImmediate<VK_Battle::HPZeroTag>(eaten);
        return true;
    }
};
ENGINE_REGISTER(EatGuardianSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill
