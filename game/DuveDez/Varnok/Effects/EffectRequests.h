#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"

namespace Varnok {

// Effects that jobs want to be shown. They append them through a command buffer, to an entity that has the buffer.
struct EffectSimpleBorrow {
    int32_t effectID = 0, effectCount = 0;
    float duration = 0;  // seconds
    float scale = 0;
    Engine::Vector3 position;  // seen from the parent, if there is one
    Engine::Entity parent;
};
struct EffectSimpleBufElement {
    static constexpr int BufferRoom = 1;
    EffectSimpleBorrow data;
};

}  // namespace Varnok
