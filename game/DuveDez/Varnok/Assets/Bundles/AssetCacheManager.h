#pragma once

#include "game/DuveDez/Varnok/Assets/Bundles/ResourceFactory.h"

namespace Varnok {

// How code asks the older loader for assets and instances. Of a path only the file name counts. The plain forms may
// take a bundle, those with NoBundle take what comes with the game. Failures answer none.
class AssetCacheManager {
    using Object = Engine::Ref<Engine::SceneObject>;

public:
    using InstanceCall = Engine::Delegate<void(const Object& instance, const Engine::Ref<Resource>& resource)>;

    // --- Assets: give them back with UnloadResource.
    static Engine::Ref<Resource> GetResourceSync(const std::string& name) { return Load(name, true); }
    static Engine::Ref<Resource> GetNoBundleResourceSync(const std::string& name) { return Load(name, false); }
    static void GetResource(const std::string& name, ResourceFactory::Loaded loaded) { Load(name, loaded, true); }
    static void GetNoBundleResource(const std::string& name, ResourceFactory::Loaded loaded) {
        Load(name, loaded, false);
    }
    // Calls back once, when all of them have ended, in the order of the names.
    static void GetResources(const std::vector<std::string>& names,
                             const std::function<void(const std::vector<Resource::Asset>& assets)>& loaded);
    // The caller's own: it isn't given back.
    static Resource::Asset GetManualResourceSync(const std::string& name);
    static void UnloadResource(const std::string& name);
    static void ReleaseResource(const std::string& name, bool immediate);

    // --- What comes with the game, by its path without extension, and never out of a bundle. One load for all; give
    // each back with ReleaseLocalResource.
    static Resource::Asset GetLocalResource(const std::string& path);
    static Object GetLocalInstance(const std::string& path);  // a copy, which stays when the asset goes
    static void ReleaseLocalResource(const std::string& path);

    // --- Instances: give them back by destroying them.
    static Object GetInstanceSync(const std::string& name);
    static void GetInstance(const std::string& name, InstanceCall made);
    // Destroyed after so many milliseconds.
    static void GetDelayReleaseInstance(const std::string& name, uint32_t duration, InstanceCall made);
    // Inactive; without the extension in the name.
    static void LoadPrefabAsync(const std::string& name, const std::function<void(const Object& instance)>& made);
    static void ReleaseInstance(const Object& instance);
    static void DelayReleaseInstance(uint32_t delay, const Object& instance);

private:
    static Engine::Ref<Resource> Load(const std::string& name, bool autoBundle);
    static void Load(const std::string& name, ResourceFactory::Loaded loaded, bool autoBundle);
};

}  // namespace Varnok
