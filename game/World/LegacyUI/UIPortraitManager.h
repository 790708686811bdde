#pragma once

#include "engine/Core/Format.h"

namespace Varnok {

// The pictures of players, and the frames around them.
struct UIPortraitManager {
    static std::string ConvertPictureName(int32_t id) { return Engine::Format("portrait_pic_{0}.png", id); }
    static std::string ConvertFrameName(int32_t id) { return Engine::Format("portrait_frame_{0:00}.png", id); }
};

}  // namespace Varnok
