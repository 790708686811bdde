#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"
#include "engine/Core/Type.h"

// What the tables say about the appearance of units, in the words of the battle code that follows them.
namespace Spawn {

ENGINE_ENUM(BornCondition, int32_t, Unlimit = 0, LimitSum = 1, NoBoss = 2, ClassifyCount = 3)
ENGINE_ENUM(StateMode, int32_t, Normal = 0, Strike = 1, Matrix = 2)
ENGINE_ENUM(FindMode, int32_t, Hate = 1, Player = 2)
ENGINE_ENUM(SpawnMode, int32_t, FullScreen = 0, LeftHalfScreen = 1, RightHalfScreen = 2, RelativeDirection = 3,
            RelativeRing = 4, RelativePosition = 5, AbsolutePosition = 6, LeftHalfMiddleScreen = 7,
            RightHalfMiddleScreen = 8, RunningTop = 9, RunningMid = 10, RunningDown = 11, UseYPlayerX = 12,
            UseXOffsetCamera = 13)
ENGINE_ENUM(Direction, int32_t, Right = 0, RightUp = 1, Up = 2, LeftUp = 3, Left = 4, LeftDown = 5, Down = 6,
            RightDown = 7)
ENGINE_ENUM(RangeType, int32_t, Unknown = 0, Rectangle = 1, Circle = 2, Box = 3, Sphere = 4, LeftRight = 5)
ENGINE_ENUM(EBornPositionType, int32_t, eCircumferenceRandom = 0, eCircumferenceEquality = 1, eSetPosition = 2)

// Who appears, and how strong: rates change what the monster's row says.
struct BornParameter {
    int32_t id = 0;
    int32_t level = 0;
    bool isFinalBoss = false, stopMonsterBorn = false;
    EBornPositionType positionType = {};
    float atkRate = 0, hpRate = 0, spRate = 0;
    int32_t icdRate = 0, rddRate = 0, crtRate = 0, atcrtRate = 0, crtdRate = 0;

    static const Engine::FieldTable& Fields();
};

}  // namespace Spawn
