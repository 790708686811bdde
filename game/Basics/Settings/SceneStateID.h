#pragma once

#include "engine/Core/Enum.h"

namespace Varnok {

// The states that the game moves between, and the ids of their scenes. Varnok is the battle; nothing is Loading.
ENGINE_ENUM(SceneStateID, int32_t, Logo = 0, Loading = 1, Login = 2, First = 3, Choose = 4, Lobby = 10, Varnok = 50,
            Test = 100)

}  // namespace Varnok
