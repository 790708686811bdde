#pragma once

#include "engine/Ecs/Entity.h"
#include "game/DuveDez/Varnok/Events/Hook.h"

namespace AI {

// What the minds of one side ask of those of the other. Each fills its own once, from its own .cpp file.
struct MindParts {
    // Somebody attacks a monster of a group that marches as one: it may fall apart.
    static inline Varnok::Hook<Engine::Entity> AttackMatrix{"MatrixData.CheckJieSan"};
};

}  // namespace AI
