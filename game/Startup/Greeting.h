#pragma once

namespace Bootstrap {

// The scene "Greeting": a picture that moves and a line of text, drawn without any other part of the game. It shows
// whether a machine can run the game at all.
void RegisterGreeting();

}  // namespace Bootstrap
