#include "engine/Files/Folders.h"

#include <cstdlib>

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
    s_persistent = std::move(folder);
}

std::filesystem::path Files::CacheFolder() {
    std::filesystem::path folder = PersistentFolder() / "Cache";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    return folder;
}

}  // namespace Engine
