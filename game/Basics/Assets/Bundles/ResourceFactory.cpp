/*
 * Loads assets by name, with one shared Resource for each name and a count of its users. Every
 * load goes through Take, which counts the user and starts the handles if needed; LoadSync then
 * waits for them, while the asynchronous loads queue a callback in m_Waiting. Update calls back
 * whatever has arrived and from time to time sweeps out what nobody uses. Unload only lowers the
 * count; the asset itself goes in Release.
 */
#include "game/Basics/Assets/Bundles/ResourceFactory.h"

#include "engine/Core/Time.h"
#include "engine/Render/Picture.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Framework/Log/LogManager.h"

// An .xml that isn't a template falls through and is read as text. Extensions are compared with
// case, so ".PNG" is read as text too.
Engine::Ref<const Engine::Counted> Engine::AssetLoader<const Engine::Counted>::Load(const std::string& address) {
    if (address.ends_with(".xml"))
        if (const auto source = AssetLoader<Template>::Load(address)) return source;
    if (address.ends_with(".png") || address.ends_with(".jpg")) return Picture::Load(address);
    return TextAsset::Load(address);
}

namespace Varnok {

ENGINE_REGISTER(ResourceFactory, Engine::Component);
ENGINE_REGISTER(AutoUnloadByGameObject, Engine::Component);

namespace {
// The delay is checked only at a sweep, so an asset can outlive it by almost another interval.
// With sweeps at 100, 160 and 220, one given back at 110 isn't due until 170 and goes at 220.
constexpr double Interval = 60, ReleaseDelay = 60, ProgressInterval = 0.1;  // seconds

// Ends without reporting 100, and never reports if the asset is already there. It also ends when
// the resource is released, as that leaves no handles.
Engine::Routine ShowProgress(Engine::Ref<Resource> resource, LoadProgress progress) {
    while (resource->IsLoading()) {
        progress(resource->Progress());
        co_yield Engine::Wait::ForRealSeconds(ProgressInterval);
    }
}

}  // namespace

// Counts finished handles and rounds down: 2 of 3 give 66. So 100 means that all are done, and a
// resource without handles counts as not loaded.
int32_t Resource::Progress() const {
    const auto done = std::ranges::count_if(m_Handles, [](const auto& handle) { return handle.IsDone(); });
    return m_Handles.empty() ? 0 : static_cast<int32_t>(100 * done / std::ssize(m_Handles));
}

std::vector<Resource::Asset> Resource::ObjectAll() const {
    std::vector<Asset> assets;
    for (const auto& handle : m_Handles)
        if (const Asset asset = handle.Result()) assets.push_back(asset);
    return assets;
}

// Each call restarts the release delay. Giving back 3 of 1 logs -2, and the count stays at 0.
void Resource::Unload(int32_t count) {
    m_LastUnloadTime = Engine::Time::Real();
    if (count > m_ReferenceCount)
        LogManager::FormatWarning("Resource( {0} ) amounts of unload: refCount={1}", m_Name, m_ReferenceCount - count);
    m_ReferenceCount = std::max(m_ReferenceCount - count, 0);
}

void Resource::AutoUnload(const Engine::Ref<Engine::SceneObject>& object) {
    if (object)
        object->GetOrAddComponent<AutoUnloadByGameObject>()->Add(this);
    else
        Unload();
}

// Doesn't ask who still uses it. With its handles gone the resource counts as neither loading nor
// loaded, and the next Take starts it anew.
void Resource::Release() {
    m_Handles.clear();
    m_ReferenceCount = 0;
    BundleFactory::Unload(std::exchange(m_Bundle, nullptr));
}

// Gives back one use for each Add, so a resource added twice is unloaded twice. The list is
// emptied first, so a second call gives back nothing.
void AutoUnloadByGameObject::ReleaseReferences() {
    for (const auto& resource : std::exchange(m_Resources, {})) resource->Unload();
}

// A bundle already held is kept, so a retry after a failed load doesn't take it twice. When a
// bundle is there, its own path replaces the one found by name.
void Resource::Locate(bool isBundle) {
    m_RelativePath = ResourceManager::GetRelativePath(m_Name, isBundle);
    if (isBundle && !m_Bundle && !m_RelativePath.empty())
        m_Bundle = BundleFactory::LoadBundle(ResourceManager::GetBundlePath(m_Name));
    if (isBundle && m_Bundle) m_RelativePath = m_Bundle->Path();
    if (m_RelativePath.empty()) LogManager::FormatError("Resource( {0} ) Error: relativePath is null!!!", m_Name);
}

// The use is counted even if the load fails later, so whoever gets a resource has to give it back,
// with or without an object.
Engine::Ref<Resource> ResourceFactory::Take(const std::string& name, bool autoBundle, bool all) {
    if (name.empty()) {
        LogManager::Error("ResourceFactory load resource name is null!");
        return {};
    }
    Engine::Ref<Resource>& known = m_Resources[name];
    if (!known) known = Engine::Make<Resource>(name);
    const Engine::Ref<Resource> resource = known;
    ++resource->m_ReferenceCount;
    auto& handles = resource->m_Handles;
    // The first handle always stands for the asset itself; the others are what else lies at its
    // path.
    if (handles.empty()) handles.emplace_back();
    // A failed load is tried again at the next request, while a good or running one is shared.
    if (!handles.front().IsValid() || handles.front().HasFailed()) {
        resource->Locate(autoBundle && SystemSwitch::ReleaseMode());
        handles.front() = Engine::Assets::Load<const Engine::Counted>(resource->m_RelativePath);
    }
    // More than one handle means that the rest was asked for before. Adding handles lowers the
    // progress of a loaded resource, say from 100 to 25 with three unfinished ones, so others who
    // wait for it wait for these as well.
    if (all && handles.size() == 1)
        for (const std::string& address :
             ResourceManager::GetAddresses(FileUtils::GetFilePathWithoutExtension(resource->m_RelativePath)))
            if (address != resource->m_RelativePath)
                handles.push_back(Engine::Assets::Load<const Engine::Counted>(address));
    return resource;
}

// Blocks until every handle is done. None comes back only for an empty name; a missing asset gives
// a resource without an object.
Engine::Ref<Resource> ResourceFactory::LoadSync(const std::string& name, bool autoBundle, bool all) {
    const auto resource = Take(name, autoBundle, all);
    if (!resource) return {};
    for (const auto& handle : resource->m_Handles) handle.WaitNow();
    if (!resource->Object())
        LogManager::FormatError("Resource( {0} ) nonexistent resource: {1}", name, resource->m_RelativePath);
    return resource;
}

Engine::Ref<Resource> ResourceFactory::LoadAsync(const std::string& name, AssetLoaded loaded, bool autoBundle,
                                                 LoadProgress progress) {
    const auto resource = Take(name, autoBundle, false);
    // An asset that is already loaded is queued as well and called back from the next Update.
    if (resource && loaded) m_Waiting.emplace_back(resource, std::move(loaded));
    if (resource && progress) StartRoutine(ShowProgress(resource, std::move(progress)));
    return resource;
}

Engine::Ref<Resource> ResourceFactory::LoadAllAsync(const std::string& name, AssetAllLoaded loaded, bool autoBundle) {
    const auto resource = Take(name, autoBundle, true);
    if (resource && loaded)
        m_Waiting.emplace_back(
            resource, [loaded](const auto&, const Engine::Ref<Resource>& all) { loaded(all->ObjectAll(), all); });
    return resource;
}

void ResourceFactory::Unload(const std::string& name) {
    if (const auto found = m_Resources.find(name); found != m_Resources.end()) found->second->Unload();
}

// The resource stays in the map with no handles and a count of 0, and those who still hold it find
// no object in it.
void ResourceFactory::ImmediateRelease(const std::string& name) {
    const auto found = m_Resources.find(name);
    if (found == m_Resources.end()) return;
    found->second->Release();
    std::erase_if(m_Waiting, [&](const auto& waiting) { return waiting.first == found->second; });
}

void ResourceFactory::Awake() {
    ms_Instance = this;
    ResourceManager::LoadPathFile();
    if (SystemSwitch::ReleaseMode()) ResourceManager::LoadManifest();
}

void ResourceFactory::Update() {
    // Callbacks may load and release as they like. What was let go meanwhile has ended, too.
    std::vector<std::pair<Engine::Ref<Resource>, AssetLoaded>> arrived;
    // Those still loading move to the front and the arrived behind them, each group in the order
    // of asking.
    const auto firstArrived = std::stable_partition(m_Waiting.begin(), m_Waiting.end(),
                                                    [](const auto& waiting) { return waiting.first->IsLoading(); });
    std::move(firstArrived, m_Waiting.end(), std::back_inserter(arrived));
    // Must happen before the calls: a callback that loads something appends to m_Waiting, which
    // would invalidate firstArrived.
    m_Waiting.erase(firstArrived, m_Waiting.end());
    for (const auto& [resource, loaded] : arrived)
        Engine::Guarded("ResourceFactory", [&, &r = resource, &call = loaded] { call(r->Object(), r); });
    if (Engine::Time::Real() >= m_NextTime) ReleaseUnused(ReleaseDelay);
}

// Released resources stay in the map but don't count as loaded, so later sweeps pass over them.
// Assets still loading are spared even if nobody uses them. Any call, ImmediateUpdate's included,
// puts off the next regular sweep.
void ResourceFactory::ReleaseUnused(double delay) {
    const double now = Engine::Time::Real();
    m_NextTime = now + Interval;
    for (const auto& [name, resource] : m_Resources)
        if (resource->m_ReferenceCount == 0 && resource->IsLoaded() && now >= resource->m_LastUnloadTime + delay)
            resource->Release();
}

void ResourceFactory::ReleaseReferences() {
    m_Waiting.clear();
    for (const auto& [name, resource] : std::exchange(m_Resources, {})) resource->Release();
}

void ResourceFactory::Log() const {
    LogManager::Debug("-----ResourceFactory Log-----");
    for (const auto& [name, resource] : m_Resources)
        LogManager::FormatDebug("----resource: {0} refCount={1}", name, resource->m_ReferenceCount);
    BundleFactory::Log();
}

}  // namespace Varnok
