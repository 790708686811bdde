#pragma once

#include <filesystem>

namespace Engine::Files {

// Where the game keeps what has to last: logs, settings, accounts. The folder "tovenkar" of the user's data directory,
// unless the environment variable TOVENKAR_DATA or SetPersistentFolder names another. It exists when this returns.
std::filesystem::path PersistentFolder();
void SetPersistentFolder(std::filesystem::path folder);

// What may be deleted at any time: a part of the persistent folder.
std::filesystem::path CacheFolder();

}  // namespace Engine::Files
