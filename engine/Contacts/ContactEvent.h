#pragma once

#include <span>
#include <vector>

#include "engine/Ecs/Entity.h"

namespace Engine {

enum class StatefulEventState : uint8_t { Undefined, Enter, Stay, Exit };

// One contact of the last step. Both sides get the same element; entity A has the lower index.
struct StatefulTriggerEvent {
    static constexpr int BufferRoom = 8;
    StatefulEventState State = StatefulEventState::Undefined;
    int32_t BodyIndexA = 0;  // in the step that saw the contact last
    int32_t BodyIndexB = 0;
    Entity EntityA;
    Entity EntityB;
    uint32_t ColliderKeyA = 0;  // parts of a collider; one without parts has the key 0
    uint32_t ColliderKeyB = 0;

    Entity GetOtherEntity(Entity self) const { return self == EntityA ? EntityB : EntityA; }
    // Orders by the indices of the entities, then by the keys; negative when this one comes first.
    int CompareTo(const StatefulTriggerEvent& other) const;
};

// What became of the contacts between two steps, each given in order: new ones Enter, remaining ones Stay with their
// new data, those that are gone Exit with their old data.
void FollowContacts(std::span<const StatefulTriggerEvent> last, std::span<const StatefulTriggerEvent> now,
                    std::vector<StatefulTriggerEvent>& events);

}  // namespace Engine
