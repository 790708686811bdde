#pragma once

#include "engine/Core/Task.h"
#include "engine/Ecs/Entity.h"

namespace Varnok {

// The unit wants the nearest enemy for a target: one of the player's side, and one of the other.
struct FindNearestMonsterTag {};
struct FindNearestFriendTag {};
struct StaticMonsterTag {};  // stands where it is; some searches pass it by

}  // namespace Varnok

namespace AI::NearestEnemy {

// The unit gets a target soon, if there is an enemy. False for who has no side.
bool Ask(Engine::Entity unit);
// Ends when the search for the unit has ended, whether it has found somebody or not; with false when it can't.
Engine::Task<bool> Search(Engine::Entity unit);
// Nobody waits any longer: the battle ends.
void ClearAllWaitAITask();

}  // namespace AI::NearestEnemy
