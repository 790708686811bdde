#pragma once

#include <deque>

#include "game/Basics/Containers/IDGenerator.h"
#include "game/Basics/Events/Hook.h"
#include "game/Basics/Text/JsonTable.h"

namespace Varnok {

// Shows of fish that appear at given times, each from a table: show 3 is in "TimePerform3". A show runs in game time
// and pauses when everybody has come.
class TimePerformManager {
public:
    struct Element {
        int32_t classifyID = 0;
        int32_t count = 1;  // from 2 on, they come as a swarm
        float radius = 5;   // of the swarm
        float ariseTime = 0, liveTime = 1;
        float lineSpeed = 0;
        std::string lineName;  // where they swim
    };
    // Makes the fish, with these unique ids.
    static inline Hook<const Element&, const std::vector<int32_t>&> CreateFish{"the fish of a show"};

    // The ids begin after the first number. What comes later than the limit is left out.
    static void Initialize(int32_t initialID, float timeLimit, const std::vector<int32_t>& shows);
    static void Exit();

    static void PerformBegin(int32_t id);
    static void PerformEnd();
    static void PauseOn() { ms_Pause = true; }
    static void PauseOff() { ms_Pause = false; }
    static void Tick();

private:
    static void FillPerformElement(int32_t id);
    static void AddElement(int32_t id, int32_t row, const Engine::Json& data);

    static inline bool ms_Pause = true;
    static inline int32_t ms_InitialID = 0;
    static inline float ms_Time = 0, ms_TimeLimit = 600;
    static inline IntIDGenerator ms_Generator{0};
    static inline std::deque<Element> ms_Queue;  // those still to come
    static inline std::unordered_map<int32_t, std::vector<Element>> ms_Elements;
};

}  // namespace Varnok
