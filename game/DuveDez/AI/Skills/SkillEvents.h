#pragma once

#include "game/BaseHot/Triggers/TriggerBus.h"

namespace AI {

// A unit says something as it uses the skill with this id.
inline constexpr Event<int32_t> SkillTalk{"UPDATE_SKILL_TALK"};

}  // namespace AI
