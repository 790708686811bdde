#pragma once

#include "engine/Core/Enum.h"

namespace VK_UI {

// Where a form belongs; also the folder of its template.
ENGINE_ENUM(UIScene, int32_t, Battle = 0, OutSide = 1, Login = 2, UIItem = 3)

}  // namespace VK_UI
