#pragma once

#include "engine/Core/Math.h"
#include "game/World/Records/LifeMarks.h"

namespace VK_Battle {

// The last stage of each death that the death service declares: the unit shows how it dies, and then it is removed, or
// lies there until somebody lets it get up.
struct DieProcessTrigger {
    static void Trigger(const DeadEventData& death);  // hears DoDie while a battle runs
    static void OnDead(Engine::Entity unit);
};

// Starts to show a death, as the unit's Die2DComponent has it.
void ShowDeath(Engine::Entity unit, bool noloop);
void GetUp(Engine::Entity unit);        // nothing for who hasn't fallen
void ForgetBlows(Engine::Entity unit);  // those that have met it, and haven't taken life yet
// Where it dies; none for ids below 1.
void ShowDieEffect(Engine::Entity unit, int32_t effectId, Engine::Vector3 offset, float seconds);

}  // namespace VK_Battle
