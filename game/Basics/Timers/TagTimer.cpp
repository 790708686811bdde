/*
 * Groups timer ids by tag, in one map for each clock, because an id has a meaning only together
 * with its clock. ClearTimer hands the ids of a tag to the remove function of the clock they were
 * registered for.
 */
#include "game/Basics/Timers/TagTimer.h"

#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

using Groups = std::unordered_map<int32_t, std::vector<uint32_t>>;
Groups s_common, s_frame;

void Add(Groups& groups, const char* clock, int32_t tag, uint32_t timerID) {
    // An id of 0 is what adding a timer without a handler returns, so such a failure shows up
    // here.
    if (tag <= 0 || timerID == 0)
        LogManager::FormatError("TagTimer add {0} timerID failure: tag={1} id={2}", clock, tag, timerID);
    else
        groups[tag].push_back(timerID);
}

void End(Groups& groups, int32_t tag, void (*remove)(uint32_t)) {
    const auto group = groups.find(tag);
    if (group == groups.end()) return;
    // Timers that ended by themselves are still listed, as nothing takes out single ids.
    for (const uint32_t timerID : group->second) remove(timerID);
    group->second.clear();
}

}  // namespace

void TagTimer::RegisterTag(int32_t tag, uint32_t timerID) {
    Add(s_common, "common", tag, timerID);
}
void TagTimer::RegisterFrameTag(int32_t tag, uint32_t timerID) {
    Add(s_frame, "frame", tag, timerID);
}
void TagTimer::ClearTimer(int32_t tag) {
    End(s_common, tag, TimerManager::RemoveTimer);
    End(s_frame, tag, TimerManager::RemoveFrameTimer);
}
void TagTimer::Clear() {
    s_common.clear();
    s_frame.clear();
}

}  // namespace Varnok
