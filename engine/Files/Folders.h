#pragma once

#include <string>

// Where the game's files lie: absolute paths with "/", and none at the end.
namespace Engine::Folders {

// Everything that the game writes: one folder, named after the program, in the user's data directory. GAME_DATA_DIR in
// the environment names another one.
std::string Persistent();
std::string Cache();  // what may be deleted at any time

// The installed package, which is only read: a folder or a ZIP archive (see PackageIndex). By default it is the nearest
// folder "content" beside or above the program.
std::string Package();

// For tests and switches. An empty path goes back to the default.
void SetPersistent(std::string path);
void SetPackage(std::string path);

}  // namespace Engine::Folders
