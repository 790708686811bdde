/*
 * Answers requests for assets by cutting the path down to its file name and asking
 * ResourceManager, at once or through a callback. Instances take the same way and then one step
 * more: the first root of the loaded template is cloned, and the resource is tied to the copy
 * through AutoUnload. What comes with the game goes past that: it is loaded from its address and
 * kept in s_local, with a count of users for each path, until the last of them releases it.
 */
#include "game/Basics/Assets/Bundles/AssetCacheManager.h"

#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

// GetLocalResource fills Asset and GetLocalResourceAll fills All, each without the other, but both
// raise the same count. A path asked for once through each of them needs two releases.
struct LocalResource {
    Resource::Asset Asset;
    std::vector<Resource::Asset> All;
    int32_t Users = 0;
};
std::map<std::string, LocalResource> s_local;  // by path, without extension

Resource::Asset LoadNow(const std::string& address) {
    return Engine::Assets::LoadNow<const Engine::Counted>(address).Result();
}

// None of what is no template.
Engine::Ref<Engine::SceneObject> CloneOf(const Resource::Asset& asset) {
    // Only the first root is cloned, so a template with more roots yields just that one.
    const auto source = Engine::Cast<const Engine::Template>(asset);
    return source && !source->Roots().empty() ? Engine::Clone(*source->Roots().front())
                                              : Engine::Ref<Engine::SceneObject>();
}

// The asset stays as long as its copy.
Engine::Ref<Engine::SceneObject> CopyOf(const Engine::Ref<Resource>& resource) {
    if (!resource) return {};
    const auto copy = CloneOf(resource->Object());
    resource->AutoUnload(copy);
    return copy;
}

}  // namespace

Engine::Ref<Resource> AssetCacheManager::Load(const std::string& name, bool autoBundle) {
    return ResourceManager::GetResourceSync(FileUtils::GetFilename(name), autoBundle);
}

void AssetCacheManager::Load(const std::string& name, AssetLoaded loaded, bool autoBundle, LoadProgress progress) {
    // False is taken to mean that loaded won't be called, so it is called here with nothing.
    // GetResources depends on this: without an answer for each name its count would never reach
    // the total.
    if (!ResourceManager::GetResourceAsync(FileUtils::GetFilename(name), loaded, autoBundle, progress) && loaded)
        loaded({}, {});
}

Engine::Ref<Resource> AssetCacheManager::LoadAll(const std::string& name, bool autoBundle) {
    return ResourceManager::GetResourceAllSync(FileUtils::GetFilename(name), autoBundle);
}

void AssetCacheManager::LoadAll(const std::string& name, AssetAllLoaded loaded, bool autoBundle) {
    if (!ResourceManager::GetResourceAllAsync(FileUtils::GetFilename(name), loaded, autoBundle) && loaded)
        loaded({}, {});
}

void AssetCacheManager::GetResources(const std::vector<std::string>& names, AssetAllLoaded loaded,
                                     LoadProgress progress) {
    // Without names the loop below has no rounds, and nothing else would call back.
    if (names.empty() && loaded) loaded({}, {});
    struct Loading {
        std::vector<Resource::Asset> Assets;
        Engine::Ref<Resource> Last;
        size_t Ended = 0;
    };
    // Shared by the callbacks, which may run after this method has returned.
    const auto loading = std::make_shared<Loading>();
    // Sized before the first request, so that an answer that comes while the loop still runs
    // already sees the full number of names and can't end the whole too early.
    loading->Assets.resize(names.size());
    for (size_t i = 0; i < names.size(); ++i)
        GetResource(names[i], [=](const Resource::Asset& asset, const Engine::Ref<Resource>& resource) {
            // Answers may come in any order; the index i puts each asset at the place of its name.
            auto& [assets, last, ended] = *loading;
            assets[i] = asset;
            if (i + 1 == assets.size()) last = resource;
            ++ended;
            // Multiplied before the division, which drops the fraction: with three names the
            // reports are 33, 66 and 100.
            if (progress) progress(static_cast<int32_t>(100 * ended / assets.size()));
            if (ended == assets.size() && loaded) loaded(assets, last);
        });
}

Resource::Asset AssetCacheManager::GetManualResourceSync(const std::string& name) {
    const auto resource = Load(name, true);
    if (!resource) return {};
    // The reference is taken before the resource is given back, so the caller holds the asset
    // itself and not the resource.
    const Resource::Asset asset = resource->Object();
    resource->Unload();
    return asset;
}

void AssetCacheManager::UnloadResource(const std::string& name) {
    ResourceManager::UnloadAsset(FileUtils::GetFilename(name));
}
void AssetCacheManager::ReleaseResource(const std::string& name, bool immediate) {
    ResourceManager::ReleaseAsset(FileUtils::GetFilename(name), immediate);
}

Resource::Asset AssetCacheManager::GetLocalResource(const std::string& path) {
    // The entry is made and the user counted even when nothing is found, so an empty answer has to
    // be released as well. As Asset is then still empty, the next call looks for it again.
    LocalResource& local = s_local[FileUtils::GetFilePathWithoutExtension(path)];
    ++local.Users;
    if (local.Asset) return local.Asset;
    const auto addresses = ResourceManager::GetAddresses(FileUtils::GetFilePathWithoutExtension(path));
    if (!addresses.empty()) local.Asset = LoadNow(addresses.front());
    return local.Asset;
}

std::vector<Resource::Asset> AssetCacheManager::GetLocalResourceAll(const std::string& path) {
    LocalResource& local = s_local[FileUtils::GetFilePathWithoutExtension(path)];
    ++local.Users;
    // Addresses that yield nothing are left out, so the list can be shorter than that of the
    // addresses. While it is empty, each call searches again.
    if (local.All.empty())
        for (const std::string& address : ResourceManager::GetAddresses(FileUtils::GetFilePathWithoutExtension(path)))
            if (const auto asset = LoadNow(address)) local.All.push_back(asset);
    return local.All;
}

Engine::Ref<Engine::SceneObject> AssetCacheManager::GetLocalInstance(const std::string& path) {
    // The copy isn't tied to the asset, so the user counted here stays until ReleaseLocalResource
    // is called for the same path; destroying the copy doesn't take it away.
    return CloneOf(GetLocalResource(path));
}

void AssetCacheManager::ReleaseLocalResource(const std::string& path) {
    const auto local = s_local.find(FileUtils::GetFilePathWithoutExtension(path));
    // An unknown path is ignored. The last user drops the single asset and the list together.
    if (local != s_local.end() && --local->second.Users == 0) s_local.erase(local);
}

Engine::Ref<Engine::SceneObject> AssetCacheManager::GetInstanceSync(const std::string& name) {
    return CopyOf(Load(name, true));
}

void AssetCacheManager::GetInstance(const std::string& name, InstanceLoaded made, LoadProgress progress) {
    const auto copy = [made, file = FileUtils::GetFilename(name)](const auto&, const Engine::Ref<Resource>& resource) {
        const Object instance = CopyOf(resource);
        // A failed load arrives here as an empty resource, from which CopyOf makes no instance.
        // The callback is still called, so it must check what it gets.
        if (made) made(file, instance ? instance->InstanceId() : -1, instance, resource);
    };
    GetResource(name, copy, progress);
}

void AssetCacheManager::GetDelayReleaseInstance(const std::string& name, uint32_t duration, InstanceLoaded made) {
    GetInstance(name, [made, duration](const std::string& file, int32_t id, const Object& instance,
                                       const Engine::Ref<Resource>& resource) {
        // The callback comes first and the timer starts after it, so the duration counts from the
        // finished load and not from the request.
        if (made) made(file, id, instance, resource);
        DelayReleaseInstance(duration, instance);
    });
}

void AssetCacheManager::LoadPrefabAsync(const std::string& name,
                                        const std::function<void(const Object& instance)>& made) {
    const std::string file = name + SystemConfig::TEMPLATE_EXTENSION;
    GetInstance(file, [file, made](const auto&, int32_t, const Object& instance, const auto&) {
        // Other than with GetInstance, a failure ends in the log and the callback isn't called.
        if (!instance) return LogManager::Error("Loading prefab ( " + file + " ) fail!");
        instance->SetActive(false);
        if (made) made(instance);
    });
}

void AssetCacheManager::ReleaseInstance(const Object& instance) {
    if (instance) instance->Destroy();
}

void AssetCacheManager::DelayReleaseInstance(uint32_t delay, const Object& instance) {
    // The timer holds its own reference, so the object is still there to be destroyed when the
    // caller has dropped his.
    if (instance) TimerManager::AddTimer(delay, [instance] { ReleaseInstance(instance); });
}

}  // namespace Varnok
