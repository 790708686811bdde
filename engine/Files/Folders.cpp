/*
 * Chooses the folder for lasting data and tries it out. The first PersistentFolder call settles
 * the path, which stays in s_persistent under s_lock until SetPersistentFolder changes it; the
 * other functions start from that call.
 */
#include "engine/Files/Folders.h"

#include <unistd.h>

#include <cstdlib>

#include "engine/Files/Files.h"

namespace Engine {
namespace {

std::mutex s_lock;
std::filesystem::path s_persistent;

std::filesystem::path UsualFolder() {
    const auto variable = [](const char* name) {
        const char* value = std::getenv(name);
        return std::filesystem::path(value ? value : "");
    };
    if (const auto chosen = variable("TOVENKAR_DATA"); !chosen.empty()) return chosen;
    // A relative path is passed over: with "data" here and HOME "/home/me", the result is
    // "/home/me/.local/share/tovenkar".
    if (const auto data = variable("XDG_DATA_HOME"); data.is_absolute()) return data / "tovenkar";
    if (const auto home = variable("HOME"); !home.empty()) return home / ".local/share/tovenkar";
    return std::filesystem::temp_directory_path() / "tovenkar";
}

}  // namespace

std::filesystem::path Files::PersistentFolder() {
    std::lock_guard guard(s_lock);
    if (s_persistent.empty()) s_persistent = UsualFolder();
    std::error_code error;
    std::filesystem::create_directories(s_persistent, error);
    return s_persistent;
}

void Files::SetPersistentFolder(std::filesystem::path folder) {
    std::lock_guard guard(s_lock);
    // An empty path makes the next PersistentFolder call choose the usual folder again.
    s_persistent = std::move(folder);
}

void Files::PreparePersistentFolder() {
    const std::filesystem::path folder = PersistentFolder();
    try {
        std::error_code problem;
        // PersistentFolder drops its error, so creation is repeated here to learn the reason.
        std::filesystem::create_directories(folder, problem);
        if (problem) throw std::runtime_error(problem.message());
        // Only a real file shows whether the disk is full or read-only.
        Save(folder / "Check", "written");
        std::filesystem::remove(folder / "Check");
        // A program that was once started by the administrator leaves files that nobody else can use.
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            // Files need only be readable, since Save replaces them by rename, which takes rights
            // on the folder and not on the old file.
            const int needed = entry.is_directory() ? R_OK | W_OK | X_OK : R_OK;
            // access would follow a link to its target, so links are left out. An entry may also
            // vanish after it was listed, which is no error.
            if (!entry.is_symlink() && access(entry.path().c_str(), needed) != 0 && errno != ENOENT)
                throw std::system_error(errno, std::generic_category(), entry.path().string());
        }
    } catch (const std::exception& error) {
        throw std::runtime_error("The game can't use its data folder " + folder.string() + ": " + error.what() + ".");
    }
    ClearUnfinished(folder);
}

std::filesystem::path Files::CacheFolder() {
    std::filesystem::path folder = PersistentFolder() / "Cache";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    return folder;
}

}  // namespace Engine
