/*
 * Puts a hit straight into the target's buffer, with no projectile or area between them. The
 * attack is dropped when either side can't be read or the distance has grown too large. Dropped
 * attacks also report success.
 */
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"

namespace AI::SkillAI {
namespace {

// A blow that hits its target without fail, unless it has walked away meanwhile.
class CommonAttackSkillAI final : public Skill::BaseSkill {
    // Extra reach beyond the configured distance: with attackDis 10, a target still gets hit at
    // 15.
    static constexpr float Lunge = 5;

    bool DoSkill(Skill::Entity owner, Skill::BlackboardRef, Skill::NodeRef) override {
        using Manager = Varnok::EntityCommonManager;
        const Skill::Sender blows(*this, owner);
        const auto target = Skill::Aim::At(GetTarget());
        if (!blows || !target || !Manager::HasTag<VK_Battle::AttributeDataComponent>(owner)) return true;
        const Engine::Vector2 way(*target - blows.At);
        if (glm::length(way) > Config<CommonAttackSkill>().attackDis + Lunge) return true;
        const auto damage = VK_Battle::SkillUtils::CreateSkillDamageData(
            blows.Attributes, blows.Data, owner, {},
            blows.Against == VK_Battle::Camp::Enemy ? blows.Against : VK_Battle::Camp::Friend, blows.At);
        // The hit lies at the target's x and y, but at the attacker's height.
        Manager::AddBufferElement(GetTarget(),
                                  VK_Battle::HitBuffer{damage, Engine::Vector3(target->x, target->y, blows.At.z)});
        return true;
    }
};
ENGINE_REGISTER(CommonAttackSkillAI, Skill::BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
