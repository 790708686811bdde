#pragma once

#include "game/Rules/Hits/Sender.h"

// Fire, spears and cars that stay beside a unit, and hurt whoever touches them, again and again.
namespace VK_Battle {

struct SpitfireComponent {
    float fireDamageInterval = 0, timer = 0;
    int32_t addBuffer = 0;  // a skill for everybody that it hits
    int32_t penetration = 0;
    bool bUsePenetration = false;  // it hurts no more than that
};
struct SpitfireClone1Component {
    float fireDamageInterval = 0, timer = 0;
};
struct GoldenCarComponent {
    float fireDamageInterval = 0, timer = 0;
};

// Who breathes fire can't be hurt for some seconds, and may be faster.
void Protect(Entity unit, float seconds);
void Hasten(Entity unit, float rate, float seconds);

// Where the player steers, seen from the unit, and turned by so many degrees.
inline VK2DMoveComponent Steered(Entity unit, float distance, float angle) {
    return {.moveType = MoveType::FollowJoyStick, .radius = distance, .parentEntity = unit, .joyStickAngle = angle};
}
// A picture of the effect pool there.
void ShowSteered(int32_t picture, const Sender& by, float distance, float size, float seconds);

}  // namespace VK_Battle
