/*
 * Merges two contact lists, both sorted by CompareTo, in one pass to tell what began, goes on and
 * has ended. That order ignores entity versions, so FollowContacts compares the entities
 * themselves before it reports Stay.
 */
#include "engine/Contacts/ContactEvent.h"

namespace Engine {

int StatefulTriggerEvent::CompareTo(const StatefulTriggerEvent& other) const {
    const auto order = [](auto a, auto b) { return int(a > b) - int(a < b); };
    if (const int by = order(EntityA.Index, other.EntityA.Index)) return by;
    if (const int by = order(EntityB.Index, other.EntityB.Index)) return by;
    if (const int by = order(ColliderKeyA, other.ColliderKeyA)) return by;
    return order(ColliderKeyB, other.ColliderKeyB);
}

void FollowContacts(std::span<const StatefulTriggerEvent> last, std::span<const StatefulTriggerEvent> now,
                    std::vector<StatefulTriggerEvent>& events) {
    // Neither span may view this vector, which is emptied before they are read.
    events.clear();
    const auto add = [&events](const StatefulTriggerEvent& event, StatefulEventState state) {
        events.push_back(event);
        events.back().State = state;
    };
    size_t old = 0;
    // From (1,2), (1,4) to (1,2), (1,3) this gives Stay for (1,2), Enter for (1,3) and, after the
    // loop, Exit for (1,4).
    for (const StatefulTriggerEvent& event : now) {
        int order = 1;
        while (old < last.size() && (order = last[old].CompareTo(event)) < 0)
            add(last[old++], StatefulEventState::Exit);
        if (old == last.size() || order > 0) {
            add(event, StatefulEventState::Enter);
        } else if (last[old].EntityA == event.EntityA && last[old].EntityB == event.EntityB) {
            add(event, StatefulEventState::Stay);
            ++old;
        } else {  // another entity has taken over the index
            add(last[old++], StatefulEventState::Exit);
            add(event, StatefulEventState::Enter);
        }
    }
    while (old < last.size()) add(last[old++], StatefulEventState::Exit);
}

}  // namespace Engine
