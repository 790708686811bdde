#pragma once

#include <unordered_map>

#include "engine/Core/Math.h"

namespace Varnok {

// Says where to aim at targets that move, from the last two places in which they were seen. At first it follows one
// target at a time: a new one makes it forget the others.
class MovePredictor {
public:
    static void Register(int32_t uniqueID, float time, Engine::Vector3 position);
    static void Unregister(int32_t uniqueID) { ms_Elements.erase(uniqueID); }
    // For a shot from `origin`; `offset` seconds are added to its flight. False for a target that wasn't seen twice.
    static bool PredictPosition(int32_t uniqueID, Engine::Vector3 origin, float speed, float offset,
                                Engine::Vector3& resultPos);

    static void SingleOn() { ms_Single = true; }
    static void SingleOff() { ms_Single = false; }
    static void Exit() { ms_Elements.clear(); }

private:
    struct Element {
        float currentTime, lastTime;
        Engine::Vector3 currentPosition, lastPosition;
    };
    static inline bool ms_Single = true;
    static inline std::unordered_map<int32_t, Element> ms_Elements;
};

}  // namespace Varnok
