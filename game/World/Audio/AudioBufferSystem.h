#pragma once

#include "engine/Core/Enum.h"

namespace Varnok {

ENGINE_ENUM(AudioType, int32_t, Music = 0, Sound = 1)

// What jobs of the battle want to be heard. They append it through a command buffer, to an entity that has the buffer;
// it plays in the next frame.
struct AudioBufElement {
    static constexpr int BufferRoom = 4;
    AudioType audioType = AudioType::Music;
    int32_t audioID = 0;
};

}  // namespace Varnok
