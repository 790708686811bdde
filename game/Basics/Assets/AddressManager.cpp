/*
 * Turns addresses into assets, instances and scenes through the engine, with a check of the
 * parameters in front and a log entry for failures. Initialize hooks CustomizeFunc into the
 * engine's content lookup, so web addresses are redirected without the callers knowing. Loads with
 * a callback mostly meet in Start, which reports a missing asset and then calls back; instances by
 * ObjectCall do the same in a coroutine of their own. The load url and the start of the catalogue
 * are the only state kept here.
 */
#include "game/Basics/Assets/AddressManager.h"

#include "engine/Assets/Catalogue.h"
#include "engine/Assets/Content.h"
#include "engine/Scene/Scene.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/StreamAssetsUtils.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

// Matches "https" too, as only the beginning is compared.
constexpr std::string_view Prefix = "http";

std::string s_loadUrl;
// Empty until Initialize, so Initialized can be asked at any time before it.
std::optional<Engine::Task<bool>> s_start;

std::string OrNull(const std::string& url) {
    return url.empty() ? "Null" : url;
}

// Scenes go by their names.
std::string SceneName(std::string_view address) {
    // A name without the extension passes unchanged, so callers may give either form.
    if (address.ends_with(SystemConfig::SCENE_EXTENSION))
        address.remove_suffix(std::string_view(SystemConfig::SCENE_EXTENSION).size());
    return std::string(address);
}

}  // namespace

AssetKey::AssetKey(const AssetLabelReference& label) {
    const auto assets = ResourceLocations::Load(label.Folder);
    // Load gives none rather than an empty list, so front() has an element. For a folder without
    // assets the address stays empty, and Check then refuses the key.
    if (assets) Address = assets->All.front().PrimaryKey;
}

Engine::Ref<ResourceLocations> ResourceLocations::Load(const std::string& address) {
    const auto found = Engine::Make<ResourceLocations>();
    const auto add = [&](const std::string& key) {
        if (const auto file = Engine::Content::Find(key)) found->All.push_back({key, file->string()});
    };
    // The address is tried as a file first and listed as a folder only when there is no such file.
    // A single file thus gives a list of one.
    add(address);
    if (found->All.empty() && !address.empty())
        for (const std::string& key : Engine::Content::List(address)) add(key);
    return found->All.empty() ? Engine::Ref<ResourceLocations>() : found;
}

void AddressManager::Initialize() {
    LogManager::Info("AddressManager initialize load url: " + OrNull(s_loadUrl));
    Engine::Content::SetRedirect([](const std::string& address) -> std::filesystem::path {
        const std::string place = CustomizeFunc({address, address});
        // An empty path stands for an address that CustomizeFunc left as it was.
        return place == address ? std::filesystem::path() : std::filesystem::path(place);
    });
    s_start = Engine::Catalogue::Current()->Initialize();
}

bool AddressManager::Initialized() {
    return s_start && s_start->IsDone();
}

void AddressManager::SetLoadUrl(const std::string& url) {
    s_loadUrl = url;
    LogManager::Info("AddressManager set load url: " + OrNull(url));
}

std::string AddressManager::CustomizeFunc(const ResourceLocation& location) {
    const std::string& old = location.InternalId;
    if (!old.starts_with(Prefix)) return old;
    // Only the file name of a web address counts from here on. For one that ends in "ui.bundle",
    // the package is asked for BUNDLE_SUB_FOLDER + "ui.bundle"; failing that, the result is the
    // load url + "ui.bundle", or the old address when no load url is set.
    const std::string name = FileUtils::GetFilename(old);
    const std::string packaged = SystemConfig::BUNDLE_SUB_FOLDER + name;
    if (FileUtils::StreamAssetExists(packaged)) {
        const std::string place = SystemConfig::StreamFolder() + packaged;
        LogManager::FormatDebug("StreamingAssets: key={0} new={1} old={2} sub={3}", location.PrimaryKey, place, old,
                                packaged);
        return place;
    }
    if (s_loadUrl.empty()) return old;
    LogManager::FormatDebug("Customize: key={0} new={1} old={2}", location.PrimaryKey, s_loadUrl + name, old);
    return s_loadUrl + name;
}

// Hands back the condition it was given, so callers can test and report in one step.
bool AddressManager::Check(std::string_view operation, bool valid) {
    if (!valid) LogManager::Error("AddressManager " + std::string(operation) + " parameter is invalid!");
    return valid;
}

void AddressManager::ReportMissing(const std::string& address) {
    LOG::logError("资源不存在： " + address);
}

std::vector<ResourceLocation> AddressManager::LoadAssetsSync(const AssetKey& key, Handle<ResourceLocations>& handle) {
    // Emptied first, so that after a refused call the caller doesn't hold the handle of an earlier
    // load.
    handle = {};
    if (!Check("sync load assets", !key.Address.empty())) return {};
    handle = Engine::Assets::LoadNow<ResourceLocations>(key.Address);
    return handle.Result() ? handle.Result()->All : std::vector<ResourceLocation>();
}

void AddressManager::LoadAssetsAsync(const AssetKey& key, AssetCall<ResourceLocations> loaded) {
    if (Check("async load assets", !key.Address.empty() && loaded)) Start(key.Address, std::move(loaded));
}
void AddressManager::LoadAssetsAsync(const AssetKey& key, HandleCall<ResourceLocations> loaded) {
    if (Check("async load assets", !key.Address.empty() && loaded)) Start(key.Address, std::move(loaded));
}

Engine::Ref<Engine::SceneObject> AddressManager::InstantiateSync(const AssetKey& key, Handle<Object>& handle) {
    handle = {};
    if (!Check("sync instantiate", !key.Address.empty())) return {};
    // The load goes through the AssetLoader for SceneObject, so the handle holds an instance and
    // not the template.
    handle = Engine::Assets::LoadNow<Object>(key.Address);
    return handle.Result();
}

void AddressManager::InstantiateAsync(const AssetKey& key, ObjectCall made) {
    // Address and callback are parameters and not captures: the coroutine keeps its parameters,
    // while captures would end with this lambda when the function returns, before the load is
    // done.
    const auto run = [](std::string address, ObjectCall call) -> Engine::FreeTask<> {
        const Engine::Task<Ref<Object>> making = Engine::Assets::Instantiate(address);
        const Ref<Object> object = co_await making;
        if (!object) ReportMissing(address);
        call(object);
    };
    if (Check("async instantiate", !key.Address.empty() && made)) run(key.Address, std::move(made));
}

void AddressManager::InstantiateAsync(const AssetKey& key, HandleCall<Object> made) {
    if (Check("async instantiate", !key.Address.empty() && made)) Start(key.Address, std::move(made));
}

Engine::Task<Engine::Ref<Engine::SceneObject>> AddressManager::InstantiateAsync(AssetKey key) {
    // A refused call still gives a task to await, with no object as its result.
    if (!Check("async instantiate", !key.Address.empty())) return Engine::Task<Ref<Object>>::From(Ref<Object>());
    return Engine::Assets::Instantiate(key.Address);
}

Engine::SceneLoading AddressManager::LoadSceneAsync(const std::string& address) {
    if (!Check("async load scene", !address.empty())) return {};
    return Engine::Assets::LoadScene(SceneName(address));
}

// The address is taken by value because the coroutine may go on after the caller's string is gone.
Engine::Task<Engine::SceneLoading> AddressManager::LoadSceneSync(std::string address) {
    if (!Check("sync load scene", !address.empty())) co_return Engine::SceneLoading();
    const Engine::SceneLoading loading = Engine::Assets::LoadScene(SceneName(address));
    const Engine::Task<bool> end = loading.Wait();
    // The result of the wait isn't used; the caller learns from the returned loading how it went.
    co_await end;
    co_return loading;
}

void AddressManager::UnloadSceneSync(const std::string& address) {
    // Only the active scene can be unloaded. Any other name does nothing.
    if (Engine::Scenes::Active().Name() == SceneName(address)) Engine::Scenes::ReplaceWithEmpty();
}

void AddressManager::UnloadSceneAsync(const std::string& address) {
    const auto run = [](std::string scene) -> Engine::FreeTask<> {
        const Engine::Task<> next = Engine::Tasks::Delay(0);
        co_await next;
        // The name is compared after the wait, so a scene that has been replaced by then leaves
        // its successor alone.
        UnloadSceneSync(scene);
    };
    run(address);
}

void AddressManager::ReleaseInstance(const Ref<Object>& object) {
    if (object) Engine::Assets::ReleaseInstance(*object);
}

}  // namespace Varnok
