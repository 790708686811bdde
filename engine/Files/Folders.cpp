#include "engine/Files/Folders.h"

#include <pwd.h>
#include <unistd.h>

#include <filesystem>

namespace Engine {
namespace {

namespace fs = std::filesystem;

std::mutex s_lock;
std::string s_persistent, s_package;

std::string FromEnvironment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::string DefaultPersistent() {
    if (const std::string named = FromEnvironment("GAME_DATA_DIR"); !named.empty()) return fs::absolute(named).string();
    std::string base = FromEnvironment("XDG_DATA_HOME");
    if (!base.starts_with('/')) {
        std::string home = FromEnvironment("HOME");
        if (home.empty()) {
            const passwd* user = getpwuid(getuid());
            home = user ? user->pw_dir : "/tmp";
        }
        base = home + "/.local/share";
    }
    return base + "/" + program_invocation_short_name;
}

std::string DefaultPackage() {
    std::error_code none;
    const fs::path program = fs::read_symlink("/proc/self/exe", none);
    for (fs::path folder = program.parent_path(); folder.has_relative_path(); folder = folder.parent_path()) {
        if (fs::is_directory(folder / "content", none)) return (folder / "content").string();
    }
    return (program.parent_path() / "content").string();
}

std::string Known(std::string& path, std::string (*find)()) {
    std::lock_guard guard(s_lock);
    if (path.empty()) path = find();
    return path;
}

void Change(std::string& path, std::string changed) {
    while (changed.size() > 1 && changed.ends_with('/')) changed.pop_back();
    std::lock_guard guard(s_lock);
    path = changed.empty() ? changed : fs::absolute(changed).string();
}

}  // namespace

std::string Folders::Persistent() {
    return Known(s_persistent, DefaultPersistent);
}
std::string Folders::Cache() {
    return Persistent() + "/Cache";
}
std::string Folders::Package() {
    return Known(s_package, DefaultPackage);
}
void Folders::SetPersistent(std::string path) {
    Change(s_persistent, std::move(path));
}
void Folders::SetPackage(std::string path) {
    Change(s_package, std::move(path));
}

}  // namespace Engine
