#pragma once

#include "engine/Core/Enum.h"

namespace VK_UI {

// How a battle ended.
ENGINE_ENUM(GameEndMode, int32_t, HeroDead = 0, Victory = 1, TimeOut = 2)

}  // namespace VK_UI
