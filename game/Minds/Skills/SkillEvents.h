#pragma once

#include "game/Framework/Triggers/TriggerBus.h"

namespace AI {

// A unit says something as it uses the skill with this id.
inline constexpr Event<int32_t> SkillTalk{"UPDATE_SKILL_TALK"};
// The same with other words: the key of a text.
struct SkillWords {
    int32_t Skill = 0;
    std::string Text;
};
inline constexpr Event<SkillWords> SkillTalkActive{"UPDATE_SKILL_TALK_ACTIVE"};

}  // namespace AI
