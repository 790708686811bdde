#pragma once

#include "engine/Assets/Assets.h"

namespace Varnok {

// What templates store to refer to an asset, or to a folder of assets.
struct AssetReference {
    std::string Address;
    ENGINE_RECORD(AssetReference, Address)
};
struct AssetLabelReference {
    std::string Folder;
    ENGINE_RECORD(AssetLabelReference, Folder)
};

// An address, from wherever it comes.
struct AssetKey {
    AssetKey(std::string address) : Address(std::move(address)) {}
    AssetKey(const char* address) : Address(address ? address : "") {}
    AssetKey(const AssetReference& reference) : Address(reference.Address) {}
    AssetKey(const AssetLabelReference& label);  // the first asset in the folder
    std::string Address;
};

// Where an asset lies.
struct ResourceLocation {
    std::string PrimaryKey;  // its address
    std::string InternalId;  // a path, or an address on the web
};
class ResourceLocations : public Engine::Counted {
public:
    // The file of that address, or all files below the folder.
    static Engine::Ref<ResourceLocations> Load(const std::string& address);
    std::vector<ResourceLocation> All;
};

// Everything that the game shows or plays is loaded here by address: "UIItem/RewardItem.xml", "Battle/Arrow.png". A
// call without an address or a callback is an error in the log and starts nothing.
//
// A load belongs to the caller, who releases its handle: at once, through an AddressAutoBinder, or at the end of the
// game. An instance is given back by destroying it. Main thread only.
class AddressManager {
    template <class T>
    using Ref = Engine::Ref<T>;
    template <class T>
    using Handle = Engine::AssetHandle<T>;
    using Object = Engine::SceneObject;

public:
    template <class T>
    using AssetCall = Engine::Delegate<void(const Ref<T>& asset, const Handle<T>& handle)>;
    template <class T>
    using HandleCall = Engine::Delegate<void(const Handle<T>& handle)>;
    using ObjectCall = Engine::Delegate<void(const Ref<Object>& object)>;

    static void Initialize();
    static bool Initialized();
    static void Exit() {}
    // Where bundles of the web are that the package doesn't bring along. Ends with "/".
    static void SetLoadUrl(const std::string& url);
    // The place to load from: a bundle of the web is taken from the package when it is there.
    static std::string CustomizeFunc(const ResourceLocation& location);

    // --- Assets. Within the call, none after a failure:
    template <class T>
    static Ref<T> LoadAssetSync(const AssetKey& key, Handle<T>& handle) {
        handle = {};
        if (!Check("sync load asset", !key.Address.empty())) return {};
        handle = Engine::Assets::LoadNow<T>(key.Address);
        return handle.Result();
    }
    template <class T>
    static Ref<T> LoadAssetLocationSync(const ResourceLocation& location, Handle<T>& handle) {
        handle = {};
        if (!Check("sync load asset location", !location.PrimaryKey.empty())) return {};
        return LoadAssetSync<T>(location.PrimaryKey, handle);
    }
    // Later. The callback always comes, with none after a failure.
    template <class T>
    static void LoadAssetAsync(const AssetKey& key, AssetCall<T> loaded) {
        if (Check("async load asset", !key.Address.empty() && loaded)) Start<T>(key.Address, std::move(loaded));
    }
    template <class T>
    static void LoadAssetAsync(const AssetKey& key, HandleCall<T> loaded) {
        if (Check("async load asset", !key.Address.empty() && loaded)) Start<T>(key.Address, std::move(loaded));
    }
    template <class T>
    static void LoadAssetLocationAsync(const ResourceLocation& location, AssetCall<T> loaded) {
        if (Check("async load asset location", !location.PrimaryKey.empty() && loaded))
            Start<T>(location.PrimaryKey, std::move(loaded));
    }
    template <class T>
    static void LoadAssetLocationAsync(const ResourceLocation& location, HandleCall<T> loaded) {
        if (Check("async load asset location", !location.PrimaryKey.empty() && loaded))
            Start<T>(location.PrimaryKey, std::move(loaded));
    }

    // --- Locations, without loading what lies there
    static std::vector<ResourceLocation> LoadAssetsSync(const AssetKey& key, Handle<ResourceLocations>& handle);
    static void LoadAssetsAsync(const AssetKey& key, AssetCall<ResourceLocations> loaded);
    static void LoadAssetsAsync(const AssetKey& key, HandleCall<ResourceLocations> loaded);

    // --- Objects from templates, as roots of the scene
    static Ref<Object> InstantiateSync(const AssetKey& key, Handle<Object>& handle);
    static void InstantiateAsync(const AssetKey& key, ObjectCall made);
    static void InstantiateAsync(const AssetKey& key, HandleCall<Object> made);
    static Engine::Task<Ref<Object>> InstantiateAsync(AssetKey key);

    // --- Scenes. A new one takes the place of the old.
    static Engine::SceneLoading LoadSceneAsync(const std::string& address);
    // Ends with the load, whether it has succeeded or not.
    static Engine::Task<Engine::SceneLoading> LoadSceneSync(std::string address);
    static void UnloadSceneSync(const std::string& address);
    static void UnloadSceneAsync(const std::string& address);

    // --- Giving back
    template <class T>
    static void Release(Handle<T>& handle) {
        handle.Release();
    }
    template <class T>
    static void Release(Ref<T>& asset) {
        asset = nullptr;
    }
    static void ReleaseInstance(const Ref<Object>& object);

private:
    static bool Check(std::string_view operation, bool valid);
    static void ReportMissing(const std::string& address);

    template <class T>
    static void Start(const std::string& address, HandleCall<T> loaded) {
        Engine::Assets::Load<T>(address).OnCompleted([address, loaded](const Handle<T>& handle) {
            if (handle.HasFailed()) ReportMissing(address);
            loaded(handle);
        });
    }
    template <class T>
    static void Start(const std::string& address, AssetCall<T> loaded) {
        Start<T>(address, HandleCall<T>([loaded](const Handle<T>& handle) { loaded(handle.Result(), handle); }));
    }
};

}  // namespace Varnok

// A load of an object makes a new instance.
template <>
struct Engine::AssetLoader<Engine::SceneObject> {
    static Ref<SceneObject> Load(const std::string& address) { return Assets::InstantiateNow(address); }
};
