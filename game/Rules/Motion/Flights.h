#pragma once

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"

// How the effects of skills fly. Angles are degrees.
namespace VK_Battle {

ENGINE_ENUM(MoveType, int32_t, Target = 0, Direction = 1, AroundPoint = 2, AroundEntity = 3, Stop = 4,
            DirectionWithoutRotation = 5, FollowJoyStick = 6, CircularMove = 7)

struct VK2DMoveComponent {
    float speed = 0;  // along a line; on a circle, degrees a second
    MoveType moveType = MoveType::Target;
    Engine::Entity targetEntity{};  // goes when this one dies
    Engine::Vector3 direction{};    // of any length
    float radius = 0;
    float currentAngle = 0;
    Engine::Entity parentEntity{};  // the centre, for all but AroundPoint
    bool selfRound = false;         // on a circle: looks where it flies
    float joyStickAngle = 0;        // from the direction of the joystick
    Engine::Vector3 targetPos{};    // the centre for AroundPoint
};

}  // namespace VK_Battle

namespace Skill {

// Flies out, slows down, and comes back ever faster.
struct BoomerangComponent {
    Engine::Entity parent{};  // who threw it
    float currentSpeed = 0, initialSpeed = 0;
    float accSpeed = 0;           // that it loses each second
    Engine::Vector3 targetDir{};  // of length 1
    float lifeTimer = 0, maxLifeTime = 0;
    bool hasReversed = false;
    Engine::Vector2 screenBoundsOffset{};  // on its way back it ends when it is farther than this from its thrower
};

// Circles its owner, twice as far away after each half turn.
struct SpiralFlyComponent {
    Engine::Entity parent{};
    float speed = 0;
    float r = 0;  // at the start
    float currentAngle = 0;
    float currentRadius = 0, targetRadius = 0;  // at both ends of this half turn; 0 before the first
    float transitionProgress = 0;               // from 0 to 1 between them
    int32_t currentSegment = 0;
};

}  // namespace Skill
