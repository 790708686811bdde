#pragma once

#include <filesystem>

namespace Engine::Files {

// Where the game keeps what has to last: logs, settings, accounts. The folder "tovenkar" of the user's data directory,
// unless the environment variable TOVENKAR_DATA or SetPersistentFolder names another. It exists when this returns.
std::filesystem::path PersistentFolder();
void SetPersistentFolder(std::filesystem::path folder);
// For the start of the program: throws std::runtime_error with a sentence for the player when something in the folder
// can't be read or written, and removes what interrupted saves have left there.
void PreparePersistentFolder();

// What may be deleted at any time: a part of the persistent folder.
std::filesystem::path CacheFolder();

}  // namespace Engine::Files
