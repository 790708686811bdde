#pragma once

#include <string_view>

#include "engine/Render/Picture.h"

namespace Engine {

// A landscape, as one sees it from afar. The words say what stands in it (DrawnLandmarks.cpp), whether there is "Water"
// before it, and which sky is above: "Bridge Water Dusk Moonless". Without them there is a castle below any sky.
Pixels DrawScenery(std::string_view words, uint32_t seed, int width, int height);

// A piece of ground from above, which joins itself on all sides. The words say what it is and what lies on it: "Meadow
// Flowers Stones"; the colour is that of its lighter parts.
Pixels DrawGround(std::string_view words, uint32_t colour, uint32_t seed, int width, int height);
// A star within rings, laid into a floor and worn by many feet.
Pixels DrawMosaic(int width, int height);
// A few crests on nothing, to lie on water.
Pixels DrawWaves(uint32_t seed, int width, int height);

}  // namespace Engine
