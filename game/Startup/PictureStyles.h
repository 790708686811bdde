#pragma once

#include "engine/Render/Picture.h"

namespace Bootstrap {

// Tells the engine how pictures without a file look and how large they are, folder by folder.
void SetPictureStyles();
std::vector<Engine::Picture::Style> PictureStyles();
// The part of it that concerns those who fight.
void AddUnitStyles(std::vector<Engine::Picture::Style>& styles);

}  // namespace Bootstrap
