#pragma once

#include <optional>
#include <string>

#include "engine/Core/Math.h"
#include "engine/Render/Picture.h"

// Picture files. Those with more than 4096 x 4096 pixels are refused before any memory is taken for them.
namespace Engine {

// What the file says about its size; none when it isn't a PNG picture that can be read.
std::optional<Vector2Int> PngSize(const std::string& file);
// Throws std::runtime_error for damaged files.
Pixels ReadPng(const std::string& file);
// Failures are logged.
bool SavePng(Pixels pixels, const std::string& file);

}  // namespace Engine
