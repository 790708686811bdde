#pragma once

#include "engine/Ecs/Entity.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace AI::SkillAI {

// A unit with AntiInjuryComponent was hit.
struct ReflectDamageNiceData {
    Engine::Entity attacker;  // that unit
    Engine::Entity target;    // who hit it, and gets it back
};
inline constexpr AI::Event<ReflectDamageNiceData> ReflectDamage{"REFLECT_DAMAGE"};

}  // namespace AI::SkillAI
