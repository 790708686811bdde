#pragma once

#include "engine/Ecs/Entity.h"
#include "game/Basics/Events/Hook.h"

namespace Skill {

// What special skills ask of the screens. Each screen sets its own once, from its own .cpp file.
struct SpecialParts {
    static inline Varnok::Hook<int32_t> PlaySoldierStory{"StoryUIForm.PlayLevelStory(soldier)"};

    // A line of text, for so many seconds if it isn't taken away before.
    static inline Varnok::Hook<std::string, float> ShowTip{"TipsUIForm"};
    static inline Varnok::Hook<> HideTip{"TipsUIForm.ForceClose"};

    // How far a unit has charged its shot, from 0 to 1, on a bar at this offset from it. It goes when the unit does.
    static inline Varnok::Hook<Engine::Entity, Engine::Vector3, float> ShowCharge{"UISkillChargeBar"};
    static inline Varnok::Hook<> HideCharge{"UISkillChargeBar.Hide"};
};

}  // namespace Skill
