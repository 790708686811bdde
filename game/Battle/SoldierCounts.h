#pragma once

#include <vector>

#include "engine/Core/OrderedMap.h"
#include "game/Tables/Config/SerializationConfigBase.h"

namespace VK_Base {

// The living soldiers of the player by their kinds; those met first in front.
Engine::OrderedMap<int32_t, int32_t> CountSoldiers(const std::vector<Rank>& exclude = {});

}  // namespace VK_Base
