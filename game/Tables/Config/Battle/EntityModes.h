#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"

// How the tables want flat entities to be shown.
namespace Varnok {

// Who picks the frame of a sheet.
ENGINE_ENUM(DynamicMode, int32_t, Unknown = 0, Auto = 1, Manual = 2)
// How often the depth of an entity follows its place.
ENGINE_ENUM(LayerAutoMode, int32_t, Always = 0, Once = 1)

}  // namespace Varnok
