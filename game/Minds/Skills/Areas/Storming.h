#pragma once

#include "engine/Ecs/Entity.h"

namespace Skill {

// One look of a unit that goes on walking to its target while it uses a skill: nobody pushes it away until it is as
// near as that.
void Storm(Engine::Entity unit, float range);

}  // namespace Skill
