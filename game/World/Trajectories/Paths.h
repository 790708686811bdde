#pragma once

#include "game/World/Lines/LineData.h"
#include "game/World/Simulation/Bakers.h"

// Entities that follow paths of their own. The systems are in TrajectoryGroup.
namespace Varnok {

// --- From waypoint to waypoint, the last one of the buffer first

struct PathMoveTag {};
struct PathPositionBufElement {
    static constexpr int BufferRoom = 20;
    Engine::Vector2Int gridPos{};
    Engine::Vector3 realPos{};
};
struct PathIndexComponent {
    int32_t index = -1;  // of the waypoint that it walks to; below 0 it is there
    double lastRealTime = 0;

    void Addition(int32_t addend) { index += addend; }
    void Subtraction(int32_t subtrahend) { index -= subtrahend; }
};
struct PathCheckComponent {
    float distSq = 0, endDistSq = 0;  // how near to a waypoint, and to the last one, it has arrived
};
// Asks for the way from one cell to another on the grid of PathFindManager. It sets out when there is one.
struct PathFindComponent {
    Engine::Vector2Int startGridPos{}, endGridPos{};
};

// --- Along a way: a smooth curve through the points of a line

ENGINE_ENUM(WayInterpretMode, int32_t, PathUnit = 0, Distance = 1, Normalized = 2)
struct PathOnceTag {};  // stays at the end
struct PathLoopTag {};
struct PathWayComponent {
    WayInterpretMode interpretMode = WayInterpretMode::PathUnit;
    float currentPos = 0;  // on the way: points passed, distance, or a part of the whole
    double realTime = 0;   // of the last step
    Engine::Vector3 clipOffset{};
    LineRef clipBlob;
};

class WayClipManager {
public:
    static LineRef GetWayClip(const std::string& lineName);  // null, after an error in the log
    static bool ExistWayClip(const std::string& lineName) { return ms_Clips.contains(lineName); }
    static void UnloadWayClip(const std::string& lineName) { ms_Clips.erase(lineName); }
    static void Clear() { ms_Clips.clear(); }

private:
    static inline std::map<std::string, LineRef> ms_Clips;
};

// Positions within bounds: round and round on a loop, at an end otherwise.
namespace PathWayUtils {

float CalculatePosLimit(int32_t length, bool loop);  // the last position on a way of so many points
float StandardizePosition(float pos, float limit, bool loop);
float StandardizeDistance(float distance, float length, bool loop);

}  // namespace PathWayUtils
}  // namespace Varnok
