/*
 * Plants an area at the target's position, with damage raised by the owner's push bonus; the bonus
 * goes into the Sender before Plant gets it.
 */
#include "game/Minds/Skills/Areas/Planted.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"

namespace AI::SkillAI {
namespace {

// A sword from heaven stands where the target is.
class TianconSwordSkillAI final : public Skill::BaseSkill {
    bool DoSkill(Skill::Entity owner, Skill::BlackboardRef, Skill::NodeRef) override {
        const auto& skill = Config<TianconSwordSkill>();
        Skill::Sender by(*this, owner);
        const auto target = Skill::Aim::At(GetTarget());
        // True here too, so that the attack counts as done when there is nothing to plant.
        if (!by || !target) return true;
        by.Attributes.increasedDamageValue += PushBonus(by) * skill.knockForce2DamageRate;
        Plant(by, skill, *target, skill.damageRate);
        return true;
    }
};
ENGINE_REGISTER(TianconSwordSkillAI, Skill::BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
