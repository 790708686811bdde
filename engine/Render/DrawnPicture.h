#pragma once

#include <string_view>

#include "engine/Render/Picture.h"

// Pictures for addresses that have no file, the same each time.
namespace Engine {

Pixels DrawPicture(std::string_view address, const Picture::Style& style, int width, int height);
// The frames of an animation. An effect runs through all of them; people and creatures do something else in each row,
// as `Act` lists it.
Pixels DrawSheet(std::string_view address, const Picture::Style& style, int across, int down, int width, int height);
// How much larger than its place a frame of a sheet is: people and creatures raise hats and weapons over theirs.
float FrameRoom(DrawnKind kind);

}  // namespace Engine
