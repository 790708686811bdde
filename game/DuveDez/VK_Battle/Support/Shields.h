#pragma once

namespace AI::SkillAI {

// Shots of the other side end at it, but for those of bosses.
struct ShieldEffectComponent {};

}  // namespace AI::SkillAI
