/*
 * Reads configuration texts from the cache folder or the game's resources, and trims the heap on
 * request.
 */
#include "game/DuveDez/Varnok/Assets/ResourceManager.h"

#include <malloc.h>

#include "game/DuveDez/Varnok/Assets/AssetTexts.h"
#include "game/DuveDez/Varnok/Assets/FileUtils.h"
#include "game/DuveDez/Varnok/Scenes/SystemConfig.h"

namespace Varnok {

std::string ResourceManager::FindResourcesConfigFile(const std::string& configFilename) {
    if (configFilename.empty()) return {};
    return FileUtils::LoadResourceText(SystemConfig::RESOURCES_CONFIG_FOLDER + configFilename);
}

std::string ResourceManager::FindCacheOrResourcesConfigFile(const std::string& filename) {
    if (filename.empty()) return {};
    // An existing cached file wins even if its text is empty.
    const std::string cached = SystemConfig::CacheFolder() + filename;
    if (FileUtils::FileExists(cached)) return FileUtils::LoadFileText(cached);
    // Resources are looked up without the extension: "ClientVersion.txt" becomes "ClientVersion".
    return FindResourcesConfigFile(FileUtils::GetFilePathWithoutExtension(filename));
}

void ResourceManager::ReleaseUnusedAssets() {
    // Returns free heap pages to the system; no object is destroyed by it.
    malloc_trim(0);
}

}  // namespace Varnok
