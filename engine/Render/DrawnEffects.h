#pragma once

#include <string_view>

#include "engine/Render/Sketch.h"

// What flies, burns and glows in battles.
namespace Engine {

// One moment of an effect; t runs from 0 to 1. What flies, flies to the right. False when there is no effect of that
// name; the empty name means one by chance.
bool DrawEffect(Sketch& sketch, std::string_view name, const Colour& accent, uint32_t seed, float t);

}  // namespace Engine
