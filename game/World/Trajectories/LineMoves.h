#pragma once

#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Lines/LineData.h"
#include "game/World/Simulation/Bakers.h"

// Entities that follow lines. The systems are in TrajectoryGroup: SystemGroups::Attach("TrajectoryGroup").
namespace Varnok {

// The clock of a movement.
ENGINE_ENUM(LineMoveMode, int32_t,
            RealTime = 0,    // from wherever it stands now, step by step
            DeltaTime = 1,   // by the game time since its start
            CenterTime = 2)  // by SynchronizationTimeManager::GetCenterTime(), alike for all players

struct LineLoopTag {};  // begins again at the end
struct LineOnceTag {};  // goes at the end

struct LineMoveManager {
    // What a start some seconds ago is on the clock of the mode.
    static double CalculateInitialTime(LineMoveMode mode, float currentTime);
};

struct LineConvertParameter {
    bool loop = false;
    LineMoveMode mode = LineMoveMode::RealTime;
    int32_t index = 0;  // of the point that it starts behind
    float time = 0, speed = 0;
    Engine::Vector3 offset;
    std::string name;  // of the group; its first line counts
    ENGINE_RECORD(LineConvertParameter, loop, mode, index, time, speed, offset, name)
};

// --- By distance, at the speed of the entity

struct LineTravel {
    LineMoveMode mode = LineMoveMode::RealTime;
    int32_t index = 0;             // of the last point passed, in RealTime
    double time = 0;               // of the last step
    double initialTime = 0;        // for CenterTime
    Engine::Vector3 clipOffset{};  // of the whole line
    LineRef clipBlob;
};
struct LineMoveComponent : LineTravel {};
struct LinePositionComponent : LineTravel {};  // doesn't turn
// Always loops, and counts up to an interval meanwhile.
struct LineIntervalTag {};
struct LineIntervalMoveComponent : LineTravel {
    AnimStateID intervalAnimID = AnimStateID::Idle, moveAnimID = AnimStateID::Idle;
    float animTime = 0, animInterval = 0, moveInterval = 0;
};

class LineMoveAuthoring final : public Authoring {
public:
    bool moving = true;
    LineConvertParameter parameter;
    ENGINE_RECORD(LineMoveAuthoring, moving, parameter)
};
class LineDelayMoveAuthoring final : public Authoring {
public:
    uint32_t delay = 0;  // milliseconds
    LineConvertParameter parameter;
    ENGINE_RECORD(LineDelayMoveAuthoring, delay, parameter)
};
// Brings its own points; with the index 0 it follows the group like the others.
class LineMultiSubAuthoring final : public Authoring {
public:
    bool moving = true;
    int32_t lineIndex = 0;
    LineConvertParameter parameter;
    std::vector<Engine::Vector3> points;
    ENGINE_RECORD(LineMultiSubAuthoring, moving, lineIndex, parameter, points)
};
class LinePositionAuthoring final : public Authoring {
public:
    LineConvertParameter parameter;
    ENGINE_RECORD(LinePositionAuthoring, parameter)
};

// --- By time: each part of the line takes as long as any other, as in an animation

struct LineClipComponent {
    float sampleDelta = 1;  // how long each part takes
    float sampleSpeed = 1, currentTime = 0;
    LineRef clipBlob;
};
struct LineTranslationComponent : LineClipComponent {};  // doesn't turn

class LineClipAuthoring final : public Authoring {
public:
    bool loop = true;
    float currentTime = 0, sampleDelta = 1, speed = 1;
    std::string lineName;
    ENGINE_RECORD(LineClipAuthoring, loop, currentTime, sampleDelta, speed, lineName)
};
class LineTranslationAuthoring final : public Authoring {
public:
    bool loop = true;
    float sampleSpeed = 1, currentTime = 0;
    std::string lineName;
    ENGINE_RECORD(LineTranslationAuthoring, loop, sampleSpeed, currentTime, lineName)
};

}  // namespace Varnok
