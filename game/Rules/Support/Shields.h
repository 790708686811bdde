#pragma once

#include "engine/Ecs/Entity.h"

namespace AI::SkillAI {

// Shots of the other side end at it, but for those of bosses.
struct ShieldEffectComponent {
    Engine::Entity fatherEntity{};  // whom it protects
};

}  // namespace AI::SkillAI
