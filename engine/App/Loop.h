#pragma once

namespace Engine {

// What Application::Run does again and again: the frames for the next picture. While the window is hidden the game
// rests, and only what the player does is read. Tests call it, too.
void RunPicture();

}  // namespace Engine
