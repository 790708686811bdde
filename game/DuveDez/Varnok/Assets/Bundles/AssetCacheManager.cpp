/*
 * Hands out assets and scene copies along two ways. Named assets go through ResourceManager by
 * their file name, and a copy made from one is tied to its resource by AutoUnload. Local assets
 * are kept in s_local with a count of users, so each GetLocalResource or GetLocalInstance needs
 * one ReleaseLocalResource. The instance calls build on each other: LoadPrefabAsync and
 * GetDelayReleaseInstance use GetInstance, which uses GetResource.
 */
#include "game/DuveDez/Varnok/Assets/Bundles/AssetCacheManager.h"

#include "engine/Assets/Content.h"
#include "game/DotsBase/LogManager.h"
#include "game/DuveDez/Varnok/Assets/FileUtils.h"
#include "game/DuveDez/Varnok/Assets/ResourceManager.h"
#include "game/DuveDez/Varnok/Settings/SystemConfig.h"
#include "game/DuveDez/Varnok/Timers/TimerManager.h"

namespace Varnok {
namespace {

struct LocalResource {
    Resource::Asset Asset;
    // Calls of GetLocalResource that haven't been matched by a release yet.
    int32_t Users = 0;
};
std::map<std::string, LocalResource> s_local;  // by path, without extension

// None of what is no template.
Engine::Ref<Engine::SceneObject> CloneOf(const Resource::Asset& asset) {
    const auto source = Engine::Cast<const Engine::Template>(asset);
    // Only the first root is cloned; further roots of the template are left out.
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

void AssetCacheManager::Load(const std::string& name, ResourceFactory::Loaded loaded, bool autoBundle) {
    // A request that is refused at once still answers, with empty values. GetResources relies on
    // this to finish its count.
    if (!ResourceManager::GetResourceAsync(FileUtils::GetFilename(name), loaded, autoBundle) && loaded) loaded({}, {});
}

void AssetCacheManager::GetResources(const std::vector<std::string>& names,
                                     const std::function<void(const std::vector<Resource::Asset>& assets)>& loaded) {
    // No request would count down to zero here, so the answer is given at once. `loaded` must be
    // callable, since it isn't checked.
    if (names.empty()) return loaded({});
    struct Loading {
        std::vector<Resource::Asset> Assets;
        size_t Left;
    };
    // Left holds the full count before the first request goes out. An answer that arrives within
    // the loop therefore can't end the wait early: of three names, the first leaves 2.
    const auto loading = std::make_shared<Loading>(Loading{std::vector<Resource::Asset>(names.size()), names.size()});
    for (size_t i = 0; i < names.size(); ++i)
        GetResource(names[i], [loading, loaded, i](const Resource::Asset& asset, const auto&) {
            // Answers may come in another order than the requests, so each is stored at the index
            // of its name. A failed one leaves an empty slot.
            loading->Assets[i] = asset;
            if (--loading->Left == 0) loaded(loading->Assets);
        });
}

Resource::Asset AssetCacheManager::GetManualResourceSync(const std::string& name) {
    const auto resource = Load(name, true);
    if (!resource) return {};
    const Resource::Asset asset = resource->Object();
    // Detach comes after the asset has been taken out, as the returned reference is what the
    // caller keeps.
    resource->Detach();
    return asset;
}

void AssetCacheManager::UnloadResource(const std::string& name) {
    ResourceManager::UnloadAsset(FileUtils::GetFilename(name));
}
void AssetCacheManager::ReleaseResource(const std::string& name, bool immediate) {
    ResourceManager::ReleaseAsset(FileUtils::GetFilename(name), immediate);
}

Resource::Asset AssetCacheManager::GetLocalResource(const std::string& path) {
    LocalResource& local = s_local[FileUtils::GetFilePathWithoutExtension(path)];
    // Counts the user even if no asset is found, so a failed call needs its release as well. As
    // the asset stays empty, the next call searches again.
    ++local.Users;
    // The first extension that yields an asset wins: with both an .xml and a .png at the path, the
    // .xml is taken.
    for (const char* extension : {".xml", ".png", ".jpg", ".txt", ".json", ".bytes"}) {
        if (local.Asset) break;
        const std::string address = FileUtils::GetFilePathWithoutExtension(path) + extension;
        if (Engine::Content::Find(address)) local.Asset = Engine::AssetLoader<const Engine::Counted>::Load(address);
    }
    return local.Asset;
}

Engine::Ref<Engine::SceneObject> AssetCacheManager::GetLocalInstance(const std::string& path) {
    // The copy also counts as a user of the path, and destroying it doesn't lower that count.
    return CloneOf(GetLocalResource(path));
}

void AssetCacheManager::ReleaseLocalResource(const std::string& path) {
    const auto local = s_local.find(FileUtils::GetFilePathWithoutExtension(path));
    // After two gets the first release leaves 1 and the second drops the entry. A release for an
    // unknown path does nothing.
    if (local != s_local.end() && --local->second.Users == 0) s_local.erase(local);
}

Engine::Ref<Engine::SceneObject> AssetCacheManager::GetInstanceSync(const std::string& name) {
    return CopyOf(Load(name, true));
}

void AssetCacheManager::GetInstance(const std::string& name, InstanceCall made) {
    GetResource(name, [made](const auto&, const Engine::Ref<Resource>& resource) {
        // `made` is called on failure too, with an empty copy, so callers have to check it.
        const Object copy = CopyOf(resource);
        if (made) made(copy, resource);
    });
}

void AssetCacheManager::GetDelayReleaseInstance(const std::string& name, uint32_t duration, InstanceCall made) {
    GetInstance(name, [made, duration](const Object& instance, const Engine::Ref<Resource>& resource) {
        if (made) made(instance, resource);
        // The delay starts after `made` has returned, and runs without a callback as well.
        DelayReleaseInstance(duration, instance);
    });
}

void AssetCacheManager::LoadPrefabAsync(const std::string& name,
                                        const std::function<void(const Object& instance)>& made) {
    const std::string file = name + SystemConfig::TEMPLATE_EXTENSION;
    GetInstance(file, [file, made](const Object& instance, const auto&) {
        // Unlike GetInstance, a failure is logged and `made` isn't called.
        if (!instance) return LogManager::Error("Loading prefab ( " + file + " ) fail!");
        instance->SetActive(false);
        if (made) made(instance);
    });
}

void AssetCacheManager::ReleaseInstance(const Object& instance) {
    if (instance) instance->Destroy();
}

void AssetCacheManager::DelayReleaseInstance(uint32_t delay, const Object& instance) {
    // The timer's function holds a reference, so the object can still be reached when the delay
    // ends.
    if (instance) TimerManager::AddTimer(delay, [instance] { ReleaseInstance(instance); });
}

}  // namespace Varnok
