#pragma once

namespace Engine {

// Fills the current scene with every widget in its states, in the look of the theme: ./play --scene Gallery.
void BuildGallery();

}  // namespace Engine
