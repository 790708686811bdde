#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"

// The view of a unit that is drawn by a skeleton, and of the separate part of its body.
struct SpineAniComponent {
    int32_t ClassesId = 0, PartId = 0;
    float xOffset = 0, yOffset = 0, partBodyOffsetZ = 0;
};

namespace Varnok {

ENGINE_ENUM(AnimStateID, int32_t, Idle = 0, Die = 1, Hit = 2, Freeze = 3, Variant = 4, Bite = 5, Attack = 6,
            MoveCharge = 7, Moving = 8, Leave = 9)
// Asks for a state of the scene object that stands for the entity.
struct AnimStateChangeTag {};
struct AnimLinkComponent {
    AnimStateID stateID = AnimStateID::Idle;
};

// Shows a unit walking while it moves.
struct AnimAutoSwitchComponent {
    int32_t moveAnimID = 0;
    float moveAnimTime = 0;
    float time = 0, interval = 0;  // between two looks at its place
    Engine::Vector3 lastPosition{};
    bool mbMoving = false;
};

// A request for a row of its pictures; the last of them counts, but for that of its death.
struct AnimBufElement {
    static constexpr int BufferRoom = 1;
    bool ignoreDie = false;
    int32_t animID = 0;
    float animTime = 0;
    bool noloop = false;
};
// The last of them becomes the entity's colour.
struct AnimColorBufElement {
    static constexpr int BufferRoom = 1;
    Engine::Vector4 color;
};
// The colour that a unit returns to after an effect.
struct ColorChangedComponent {
    Engine::Vector4 currentColor;
};

}  // namespace Varnok
