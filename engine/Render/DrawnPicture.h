#pragma once

#include <string_view>

#include "engine/Render/Picture.h"

// Pictures for addresses that have no file, the same each time.
namespace Engine {

Pixels DrawPicture(std::string_view address, DrawnKind kind, int width, int height);
// Frames of a small figure: it stands in the first row, walks in the second and strikes in all others.
Pixels DrawSheet(std::string_view address, int across, int down, int width, int height);

}  // namespace Engine
