#pragma once

#include "game/Minds/Skills/BaseSkill.h"

namespace AI {

// What a unit has before it when it chooses a skill.
struct SkillChance {
    bool HasTarget = false;  // that lives
    float Distance = 0;      // to the target, over the ground
    bool MustWalk = false;   // it only takes what it can use while it walks

    // Skills of almost no reach work anywhere.
    bool Reaches(float reach, float none = 0.1f) const { return reach <= none || (HasTarget && Distance <= reach); }
};

// How one side chooses:
//     constexpr SkillRules Plain{.Fits = [](const Skill::BaseSkill& skill, const SkillChance& now) {
//         return !skill.IsPassiveTriggering() && now.Reaches(skill.AttackDistance());
//     }};
// Both questions are only asked about skills whose cool-downs are over; what a skill asks for itself (MayBegin) has to
// hold, too.
struct SkillRules {
    using Question = bool (*)(const Skill::BaseSkill& skill, const SkillChance& now);

    Question Fits;
    Question Urgent = nullptr;  // these come before all that fit
    bool ObeysForce = false;    // a skill that has to run comes first of all, even while it cools down
    bool LongestFirst = true;   // what can be used least often comes first; otherwise what the unit got first
    bool OwnReach = true;       // with the bonuses of the unit; otherwise that of the row
};

// Makes a skill the current one, or none, and notes it for the tree: SKILL, ATTACK_DISTANCE (squared) and SKILL_AI.
// True when there is one.
bool ChooseSkill(Skill::BaseAIData& mind, Trellisk::Blackboard& board, const SkillRules& rules, bool mustWalk = false);

// What comes before others by itself.
inline bool HasPriority(const Skill::BaseSkill& skill) {
    return skill.IsPriorityRun() || skill.IsNeedPriorityRun();
}

// --- Skills that are used once, when the unit appears

void ReadySkills(Skill::BaseAIData& mind);       // they are all there, and those count that begin by themselves
bool ChooseFirstSkill(Skill::BaseAIData& mind);  // the next one of these

}  // namespace AI
