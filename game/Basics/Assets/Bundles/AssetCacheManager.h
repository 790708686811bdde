#pragma once
// In reserve: for MeshManager and GameObjectCacheManager.

#include "game/Basics/Assets/Bundles/ResourceFactory.h"

namespace Varnok {

// The file name asked for and the id of the instance; -1 without one.
using InstanceLoaded =
    Engine::Delegate<void(const std::string& name, int32_t id, const Engine::Ref<Engine::SceneObject>& instance,
                          const Engine::Ref<Resource>& resource)>;

// How code asks the older loader for assets and instances. Of a path only the file name counts. The plain forms may
// take a bundle, those with NoBundle take what comes with the game. Failures answer none.
class AssetCacheManager {
    using Object = Engine::Ref<Engine::SceneObject>;

public:
    // --- Assets: give them back with UnloadResource.
    static Engine::Ref<Resource> GetResourceSync(const std::string& name) { return Load(name, true); }
    static Engine::Ref<Resource> GetNoBundleResourceSync(const std::string& name) { return Load(name, false); }
    static void GetResource(const std::string& name, AssetLoaded loaded, LoadProgress progress = {}) {
        Load(name, loaded, true, progress);
    }
    static void GetNoBundleResource(const std::string& name, AssetLoaded loaded, LoadProgress progress = {}) {
        Load(name, loaded, false, progress);
    }
    // Calls back once, when all of them have ended, with the assets in the order of the names and the resource of the
    // last name.
    static void GetResources(const std::vector<std::string>& names, AssetAllLoaded loaded, LoadProgress progress = {});
    // The asset and everything else at its path: Resource::ObjectAll.
    static Engine::Ref<Resource> GetResourceAllSync(const std::string& name) { return LoadAll(name, true); }
    static Engine::Ref<Resource> GetNoBundleResourceAllSync(const std::string& name) { return LoadAll(name, false); }
    static void GetResourceAll(const std::string& name, AssetAllLoaded loaded) { LoadAll(name, loaded, true); }
    static void GetNoBundleResourceAll(const std::string& name, AssetAllLoaded loaded) { LoadAll(name, loaded, false); }
    // The caller's own: it isn't given back.
    static Resource::Asset GetManualResourceSync(const std::string& name);
    static void UnloadResource(const std::string& name);
    static void ReleaseResource(const std::string& name, bool immediate);

    // --- What comes with the game, by its path without extension, and never out of a bundle. One load for all; give
    // each back with ReleaseLocalResource.
    static Resource::Asset GetLocalResource(const std::string& path);
    static std::vector<Resource::Asset> GetLocalResourceAll(const std::string& path);  // also of a folder
    static Object GetLocalInstance(const std::string& path);  // a copy, which stays when the asset goes
    static void ReleaseLocalResource(const std::string& path);

    // --- Instances: give them back by destroying them.
    static Object GetInstanceSync(const std::string& name);
    static void GetInstance(const std::string& name, InstanceLoaded made, LoadProgress progress = {});
    // Destroyed after so many milliseconds.
    static void GetDelayReleaseInstance(const std::string& name, uint32_t duration, InstanceLoaded made);
    // Inactive; without the extension in the name.
    static void LoadPrefabAsync(const std::string& name, const std::function<void(const Object& instance)>& made);
    static void ReleaseInstance(const Object& instance);
    static void DelayReleaseInstance(uint32_t delay, const Object& instance);

private:
    static Engine::Ref<Resource> Load(const std::string& name, bool autoBundle);
    static void Load(const std::string& name, AssetLoaded loaded, bool autoBundle, LoadProgress progress);
    static Engine::Ref<Resource> LoadAll(const std::string& name, bool autoBundle);
    static void LoadAll(const std::string& name, AssetAllLoaded loaded, bool autoBundle);
};

}  // namespace Varnok
