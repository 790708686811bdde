#pragma once

#include <string>

namespace Engine {

// Fills the current scene with every widget in its states, in the look of the theme: ./play --scene Gallery.
void BuildGallery();

// Shows one template alone, as its file has it; texts and pictures that code will fill show something.
bool ShowTemplate(const std::string& address);

}  // namespace Engine
