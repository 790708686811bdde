#pragma once

#include <string>

#include "engine/Render/Picture.h"

namespace Engine {

// Writes a picture file. Failures are logged.
bool SavePng(Pixels pixels, const std::string& file);

}  // namespace Engine
