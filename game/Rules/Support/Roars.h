#pragma once

#include "engine/Ecs/Entity.h"

// What the effects carry that a unit drags along while it roars or storms ahead. Seconds.
namespace VK_Battle {

// Goes with the unit that roars, and ends with its life.
struct BerserkerRoarComponent {
    float lifeTime = 0;  // that is left
    Engine::Entity parent{};
};
// Goes with the unit that storms ahead.
struct RushEffectComponent {
    float duringTime = 0, timer = 0;
    Engine::Entity fatherEntity{};
};
struct WolfRoarDoneTag {};  // on the wolf: its roar is over

}  // namespace VK_Battle

namespace VK_Base {

// Monsters that hear it as it begins are faster for a while.
struct WolfRoarComponent {
    float effectDuringTime = 0, timer = 0;  // of the roar
    float duringTime = 0;                   // of what it does to them
    float speed = 0;
    bool isAttached = false;  // they have heard it
    Engine::Entity fatherEntity{};
    bool isAttachedToOtherMonster = false;  // otherwise it is only seen
};

}  // namespace VK_Base
