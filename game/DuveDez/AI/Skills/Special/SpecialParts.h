#pragma once

#include "engine/Ecs/Entity.h"
#include "game/DuveDez/Varnok/Events/Hook.h"

namespace Skill {

// What special skills ask of the screens. Each screen sets its own once, from its own .cpp file.
struct SpecialParts {
    static inline Varnok::Hook<int32_t> PlaySoldierStory{"StoryUIForm.PlayLevelStory(soldier)"};
    // Above a hero who charges a shot, from 0 to 1; the offset is seen from him.
    static inline Varnok::Hook<Engine::Entity, Engine::Vector3, float> ShowCharge{"UISkillChargeBar"};
};

}  // namespace Skill
