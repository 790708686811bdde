#pragma once

#include <string>
#include <vector>

#include "engine/Core/Delegate.h"

namespace Varnok {

class Resource;

// What loads call, once each, with none for what couldn't be loaded; only an immediate release silences them.
using AssetLoaded =
    Engine::Delegate<void(const Engine::Ref<const Engine::Counted>& asset, const Engine::Ref<Resource>& resource)>;
using AssetAllLoaded = Engine::Delegate<void(const std::vector<Engine::Ref<const Engine::Counted>>& assets,
                                             const Engine::Ref<Resource>& resource)>;
using LoadProgress = Engine::Delegate<void(int32_t percent)>;

// Configuration texts that come with the game, the return of memory, and the front of the older loader, which knows
// assets by their file names and looks their places up in tables. No scene of the game holds that loader so far.
class ResourceManager {
public:
    // --- Small configuration texts, below "Config/". Empty without such a text.
    static std::string FindResourcesConfigFile(const std::string& configFilename);  // "ProtocolFilter"
    // The copy in the cache folder counts first: "ClientVersion.txt".
    static std::string FindCacheOrResourcesConfigFile(const std::string& filename);

    // Gives memory back that nobody uses any more. Assets go with their last holder anyway.
    static void ReleaseUnusedAssets();
    static void ReleaseGC() { ReleaseUnusedAssets(); }

    // --- Tables of the older loader, which reads them when it is made
    // Reads which file names lie where: the file "ResourceInfo.xml" in the cache folder, or the one that came along.
    static void LoadPathFile();
    // Makes that file anew from all that comes with the game, for build tools. Of equal file names the first counts.
    static void BuildPathFile();
    // Reads which asset is in which bundle. Loads nothing when there is no manifest.
    static void LoadManifest();
    // All of these are empty without an answer.
    static std::string GetRelativePath(const std::string& name, bool isBundle);
    static std::string GetBundlePath(const std::string& name);  // the name of its bundle
    // A bundle is a file that holds one asset. This is the address of that.
    static std::string FindBundleFilename(const std::string& name);
    static std::vector<std::string> GetBundleDependencies(const std::string& bundleName);
    // All assets at a path without extension: for "UI/Gold" they are "UI/Gold.png" and what lies in the folder.
    static std::vector<std::string> GetAddresses(const std::string& path);

    // --- Loads, through the ResourceFactory of the scene; without one they answer none
    static Engine::Ref<Resource> GetResourceSync(const std::string& name, bool autoBundle);
    static Engine::Ref<Resource> GetResourceAsync(const std::string& name, AssetLoaded loaded, bool autoBundle,
                                                  LoadProgress progress = {});
    static Engine::Ref<Resource> GetResourceAllSync(const std::string& name, bool autoBundle);
    static Engine::Ref<Resource> GetResourceAllAsync(const std::string& name, AssetAllLoaded loaded, bool autoBundle);
    static void UnloadAsset(const std::string& name) { ReleaseAsset(name, false); }
    static void ReleaseAsset(const std::string& name, bool immediate);
};

}  // namespace Varnok
