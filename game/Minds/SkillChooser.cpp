/*
 * Picks the skill a unit uses next and leaves it in mCurrentUseSkill. ChooseSkill searches the
 * list in up to three passes, forced, urgent and fitting, and a later pass runs only while the
 * earlier ones found nothing. ReadySkills has to run before ChooseFirstSkill, which uses up the
 * counts it sets.
 */
#include "game/Minds/SkillChooser.h"

#include "game/Minds/Walking.h"

namespace AI {

using Skill::BaseAIData, Skill::BaseSkill;

bool ChooseSkill(BaseAIData& mind, Trellisk::Blackboard& board, const SkillRules& rules, bool mustWalk) {
    SkillChance now;
    now.MustWalk = mustWalk;
    if (const auto distance = DistanceBetween(mind.mOwnerEntity, LivingTarget(mind.mOwnerEntity))) {
        now.HasTarget = true;
        now.Distance = *distance;
    }

    const Engine::Ref<BaseSkill>* best = nullptr;
    float longest = 0;
    const auto search = [&](auto&& isFit) {
        for (const auto& [id, skill] : mind.mSkillList) {
            if (best && !rules.LongestFirst) return;
            if (!isFit(*skill)) continue;
            const float wait = rules.LongestFirst ? skill->CDTime() : 0;
            // The comparison is strict, so equal cool-downs keep the skill met first: with 5, 8
            // and 8 seconds the second one wins.
            if (best && wait <= longest) continue;
            best = &skill;
            longest = wait;
        }
    };
    const auto ask = [&](SkillRules::Question question) {
        if (!best && question)
            search([&](const BaseSkill& skill) {
                return skill.IsStartCDFinish() && skill.IsCDFinish() && question(skill, now) && skill.MayBegin();
            });
    };
    if (rules.ObeysForce) search([](const BaseSkill& skill) { return skill.forceToRun; });
    ask(rules.Urgent);
    ask(rules.Fits);

    mind.mCurrentUseSkill = best ? *best : Engine::Ref<BaseSkill>();
    board.SetDataValue("SKILL", best ? (*best)->SkillConfig()->id : 0);
    // Without a skill, SKILL is 0 but ATTACK_DISTANCE and SKILL_AI keep their old values, so
    // readers must check SKILL first.
    if (!best) return false;
    const BaseSkill& skill = **best;
    const float reach = rules.OwnReach ? skill.AttackDistance() : skill.SkillConfig()->AttackDistance();
    board.SetDataValue("ATTACK_DISTANCE", reach * reach);
    board.SetDataValue("SKILL_AI", skill.AIResourceName());
    return true;
}

void ReadySkills(BaseAIData& mind) {
    for (const auto& [id, skill] : mind.mSkillList) {
        skill->ResetCD();
        skill->mRunCountWhenAIStart = skill->DoWhenAIStartOrRevive();
    }
}

bool ChooseFirstSkill(BaseAIData& mind) {
    for (const auto& [id, skill] : mind.mSkillList) {
        // Zeroing the count gives a skill one turn, even with a count of 3; those further on keep
        // theirs for the next call.
        if (std::exchange(skill->mRunCountWhenAIStart, 0) <= 0) continue;
        mind.mCurrentUseSkill = skill;
        return true;
    }
    return false;
}

}  // namespace AI
