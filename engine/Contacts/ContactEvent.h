#pragma once

#include "engine/Ecs/Entity.h"

namespace Engine {

enum class StatefulEventState : uint8_t { Undefined, Enter, Stay, Exit };

// One contact of the last step, in the buffer of each side that has one. Entity A has the lower index.
struct StatefulTriggerEvent {
    static constexpr int BufferRoom = 8;
    StatefulEventState State = StatefulEventState::Undefined;
    int32_t BodyIndexA = 0;  // in the last step that saw the contact
    int32_t BodyIndexB = 0;
    Entity EntityA;
    Entity EntityB;
    uint32_t ColliderKeyA = 0;  // would tell the parts of a collider apart, and is 0 for one without parts
    uint32_t ColliderKeyB = 0;

    Entity GetOtherEntity(Entity self) const { return self == EntityA ? EntityB : EntityA; }
};

}  // namespace Engine
