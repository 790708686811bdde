#pragma once
// In reserve: for timers that are stopped by a name.

#include <cstdint>

namespace Varnok {

// Groups of timers that end together. Any number above 0 can be a tag. Main thread only.
//     TagTimer::RegisterTag(TagTimer::Effect, TimerManager::AddTimer(500, ...));
class TagTimer {
public:
    enum TimerTag : int32_t { Default = 1, Resource, Lua, Behavior, Effect, Major, Battle, Other };

    static void RegisterTag(int32_t tag, uint32_t timerID);       // of the real-time clock
    static void RegisterFrameTag(int32_t tag, uint32_t timerID);  // of the frame clock
    // Removes the timers of a group.
    static void ClearTimer(int32_t tag);
    // Forgets all groups; their timers go on.
    static void Clear();
};

}  // namespace Varnok
