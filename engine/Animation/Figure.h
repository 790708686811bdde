#pragma once

#include "engine/Animation/Skeleton.h"

namespace Engine {

// The joints, shapes and colours of the figure with that address; without clips.
Skeleton MakeFigure(const std::string& address);

}  // namespace Engine
