#pragma once

#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

class AnimFrameManager {
public:
    // Asks for a row of the unit's pictures: 1 stands, 2 walks, the others are its own. `time` is that of one pass, in
    // seconds.
    static void ChangeRow(Engine::Entity entity, int32_t row, float time) {
        EntityCommonManager::AddBufferElement(entity, AnimBufElement{.animID = row, .animTime = time});
    }
};

}  // namespace Varnok
