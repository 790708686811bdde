#include "game/Basics/Patch/UpdateStage.h"

#include <filesystem>

#include "engine/Core/Text.h"
#include "engine/Files/Files.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

std::string Folder(const char* name) {
    return SystemConfig::CacheFolder() + "Patch/" + name + "/";
}
std::string New() {
    return Folder("New");
}
// Renamed from New. From then on, the update counts.
std::string Ready() {
    return Folder("Ready");
}
constexpr const char *Files = "Files/", *Deleted = "Deleted.txt", *ForVersion = "Version.txt";

}  // namespace

std::string UpdateStage::PathOf(const std::string& name) {
    return New() + Files + name;
}

void UpdateStage::Begin(const std::string& version) {
    if (Engine::Files::ReadText(New() + ForVersion) == version) return;
    FileUtils::InitDirectory(New());
    Engine::Files::Save(New() + ForVersion, version);
}

void UpdateStage::Commit(const std::vector<std::string>& names, const std::vector<std::string>& deleted) {
    for (const std::string& waiting : Engine::Files::List(New() + Files))
        if (!std::ranges::count(names, waiting)) FileUtils::DeleteFile(PathOf(waiting));
    Engine::Files::Save(New() + Deleted, Engine::Join(deleted, "\n"));
    std::filesystem::rename(New(), Ready());
    Recover();
}

bool UpdateStage::Recover() {
    if (!std::filesystem::exists(Ready())) return false;
    for (const std::string& name : Engine::Files::List(Ready() + Files)) {
        const std::filesystem::path place = SystemConfig::CacheFolder() + name;
        std::filesystem::create_directories(place.parent_path());
        std::filesystem::rename(Ready() + Files + name, place);
    }
    const std::string deleted = Engine::Files::ReadText(Ready() + Deleted);
    for (const std::string_view name : Engine::Split(deleted, "\n"))
        if (!name.empty()) FileUtils::DeleteFile(SystemConfig::CacheFolder() + std::string(name));
    std::filesystem::remove_all(Ready());
    LogManager::Info("An update is in its place");
    return true;
}

}  // namespace Varnok
