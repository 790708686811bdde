#pragma once

#include "engine/Render/DrawnThings.h"

namespace Engine {

// What stands in a landscape and tells it from others, on the lower edge of a square of size 1. The first word names
// it; nothing when there is no such landmark.
Thing DrawnLandmark(std::string_view words);

}  // namespace Engine
