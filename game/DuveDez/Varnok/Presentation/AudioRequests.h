#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"

namespace Varnok {

ENGINE_ENUM(AudioType, int32_t, Music = 0, Sound = 1)
// On an entity: what is to be heard.
struct AudioBufElement {
    static constexpr int BufferRoom = 1;
    AudioType audioType = AudioType::Music;
    int32_t audioID = 0;
};

}  // namespace Varnok
