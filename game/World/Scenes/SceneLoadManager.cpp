/*
 * Loads scenes by id or by name and reports how the load goes. The functions of SceneLoadManager
 * pass each request to the current SceneAddressLoader and do nothing more without one. Its Load is
 * a coroutine that polls the load until it is done; after a success the UI root is rebuilt, and
 * then the end function and the ProgressController hear of it. Functions for the begin and the end
 * have to be registered before the request and serve one load, while the progress function stays.
 * SceneLoader is a variant that can take the scene from a bundle.
 */
#include "game/World/Scenes/SceneLoadManager.h"

#include "engine/Assets/Content.h"
#include "engine/Core/MainThread.h"
#include "engine/Scene/Scene.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Assets/Bundles/Bundle.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Events/LoadingNews.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/LegacyUI/InputManager.h"
#include "game/World/LegacyUI/UILayerManager.h"
#include "game/World/LegacyUI/UIManager.h"
#include "game/World/Scenes/Progress/ProgressController.h"
#include "game/World/Scenes/Progress/ProgressManager.h"

namespace Varnok {

ENGINE_REGISTER(SceneAddressLoader, Engine::Component);
ENGINE_REGISTER(SceneLoader, SceneAddressLoader);
ENGINE_REGISTER(SceneProgress, Engine::Component);

namespace {

// Empty when the id has no scene.
std::string GetSceneName(int32_t sceneID) {
    const SceneCommonData* common = SceneCommonDataManager::Instance().GetCommonData();
    const std::string* name = common ? common->scenes.Find(sceneID) : nullptr;
    return name ? *name : std::string();
}

}  // namespace

void SceneLoadManager::Initialize() {
    if (const auto loader = SceneAddressLoader::Instance()) loader->Initialize();
}
void SceneLoadManager::RegisterBegin(LoadBegin func) {
    // An empty function is ignored and does not erase one that is registered.
    if (const auto loader = SceneAddressLoader::Instance(); loader && func) loader->RegisterBegin(std::move(func));
}
void SceneLoadManager::RegisterProgress(LoadProgress func) {
    if (const auto loader = SceneAddressLoader::Instance(); loader && func) loader->RegisterProgress(std::move(func));
}
void SceneLoadManager::RegisterEnd(LoadEnd func) {
    if (const auto loader = SceneAddressLoader::Instance(); loader && func) loader->RegisterEnd(std::move(func));
}

void SceneLoadManager::LoadScene(int32_t sceneID, bool async) {
    // The login scene does not open the loading window here; its progress counts towards the bar
    // of the start-up.
    if (sceneID != static_cast<int32_t>(SceneStateID::Login)) {
        // A total of 1, because the loader posts its progress as a share of the whole.
        AI::TriggerBus::PostTrigger(LoadingNews::Opened, 1);
        LOG::log("LoadScene===>打开Loading");
    }
    if (const auto loader = SceneAddressLoader::Instance()) loader->LoadScene(sceneID, async);
}
void SceneLoadManager::LoadSceneWithProgress(int32_t sceneID, bool async) {
    // Uses the overall bar in place of the loading window, and empties it before the load begins.
    ProgressManager::ProgressOn();
    if (const auto loader = SceneAddressLoader::Instance()) loader->LoadScene(sceneID, async);
}
void SceneLoadManager::ManualLoadScene(const std::string& sceneName, bool async) {
    if (const auto loader = SceneAddressLoader::Instance()) loader->ManualLoadScene(sceneName, async);
}
void SceneLoadManager::ManualLoadSceneWithProgress(const std::string& sceneName, bool async) {
    // Checked here as well, so that the bar does not come up for a request that would be refused.
    if (sceneName.empty()) return;
    ProgressManager::ProgressOn();
    ManualLoadScene(sceneName, async);
}

void SceneAddressLoader::Awake() {
    ms_Instance = this;
    // Load returns to Idle only while its loader is alive, so a new loader sets the state itself.
    ms_State = State::Idle;
    Engine::Scenes::Loaded().Add({this, &SceneAddressLoader::EventSceneLoaded});
    Engine::Scenes::Unloaded().Add({this, &SceneAddressLoader::EventSceneUnloaded});
    Engine::Scenes::ActiveChanged().Add({this, &SceneAddressLoader::EventActiveSceneChanged});
}

void SceneAddressLoader::OnDestroy() {
    // The delegates must equal those added in Awake, since Remove is given no other handle to find
    // them by.
    Engine::Scenes::Loaded().Remove({this, &SceneAddressLoader::EventSceneLoaded});
    Engine::Scenes::Unloaded().Remove({this, &SceneAddressLoader::EventSceneUnloaded});
    Engine::Scenes::ActiveChanged().Remove({this, &SceneAddressLoader::EventActiveSceneChanged});
}

void SceneAddressLoader::ReleaseReferences() {
    m_LoadBegin = nullptr;
    m_LoadProgress = nullptr;
    m_LoadEnd = nullptr;
}

void SceneAddressLoader::Initialize() {
    LogManager::Info("-----SceneAddressLoader initialize( Logo )-----");
    // Replaces whatever was registered, so a progress function of one's own has to be registered
    // after this.
    m_LoadProgress = &DefaultProgressFunc;
}

// Tells whether a load is under way and, if so, turns the new request down. The end function
// waiting in m_LoadEnd belongs to the new request, because the running load took its own out when
// it began; so the new one gets false and the running one is not disturbed.
bool SceneAddressLoader::IsBusy(const std::string& wanted) {
    if (ms_State == State::Idle) return false;
    LogManager::Error("SceneAddressLoader are busy loading scene " + m_TargetScene
                      + ", cannot load the scene: " + wanted);
    HandleLoadEnd(std::exchange(m_LoadEnd, nullptr), false);
    return true;
}

void SceneAddressLoader::LoadScene(int32_t sceneID, bool async) {
    if (IsBusy(Engine::ToText(sceneID))) return;
    const std::string name = GetSceneName(sceneID);
    if (name.empty()) {
        LogManager::FormatError("SceneAddressLoader can not find scene name: {0}", sceneID);
        // Takes the function out, so that the next load does not call it again.
        return HandleLoadEnd(std::exchange(m_LoadEnd, nullptr), false);
    }
    LogManager::FormatInfo("SceneAddressLoader load scene( {0} ) async: {1}", name, async);
    Load(name, async);
}

void SceneAddressLoader::ManualLoadScene(const std::string& sceneName, bool async) {
    if (sceneName.empty()) return LogManager::Error("SceneAddressLoader manual load scene name is null!");
    if (IsBusy(sceneName)) return;
    LogManager::FormatInfo("SceneAddressLoader manual load scene( {0} ) async: {1}", sceneName, async);
    Load(sceneName, async);
}

Engine::SceneLoading SceneAddressLoader::Start(const std::string& name) {
    return AddressManager::LoadSceneAsync(name + SystemConfig::SCENE_EXTENSION);
}

void SceneLoader::Initialize() {
    SceneAddressLoader::Initialize();
    const SceneCommonData* common = SceneCommonDataManager::Instance().GetCommonData();
    // Bundles are used only in release mode, and only if the common data is there and asks for
    // them.
    m_Bundle = SystemSwitch::ReleaseMode() && common && common->useBundle;
}

Engine::SceneLoading SceneLoader::Start(const std::string& name) {
    const std::string file = name + SystemConfig::SCENE_EXTENSION;
    // An empty path means that no bundle is used, and the scene is loaded just as in the base
    // class.
    const std::string path = m_Bundle ? ResourceManager::GetRelativePath(file, true) : std::string();
    if (!path.empty()) {
        // The bundle is needed only for its path, which becomes the alias of the scene file; it is
        // given back right after, and the base class starts the actual load.
        const auto bundle = BundleFactory::LoadBundle(ResourceManager::GetBundlePath(file));
        if (bundle) Engine::Content::AddAlias("Scenes/" + file, bundle->Path());
        BundleFactory::Unload(bundle);
    }
    return SceneAddressLoader::Start(name);
}

// Takes the name by value, because the coroutine goes on after the caller's string may be gone.
Engine::FreeTask<> SceneAddressLoader::Load(std::string name, bool async) {
    m_TargetScene = name;
    // Taken out at the start and kept by the coroutine, so a function registered during this load
    // belongs to the next request.
    const SceneLoadManager::LoadEnd end = std::exchange(m_LoadEnd, nullptr);
    // The default scene is loaded within this call. It reports a begin and an end but no progress,
    // and does not go through Arrived, so the UI root is not rebuilt and the ProgressController is
    // not told.
    if (name == SystemConfig::DEFAULT_SCENE) {
        HandleLoadBegin();
        HandleLoadEnd(end, Engine::Assets::LoadSceneNow(name));
        co_return;
    }
    const char* const way = async ? "async" : "sync";
    LogManager::FormatInfo("SceneAddressLoader {0} load scene begin: {1}", way, name);
    // Only an async load marks the loader as busy. A sync one waits in the same loop, but without
    // reporting progress.
    if (async) ms_State = State::Loading;
    HandleLoadBegin();
    const Engine::SceneLoading loading = Start(name);
    while (!loading.IsDone()) {
        if (async) HandleLoadProgress(name, loading.Progress());
        // Gives control back between two polls, so that the game goes on while the scene loads.
        const Engine::Task<> next = Engine::Tasks::Delay(0);
        co_await next;
    }
    // The loader may have been destroyed during the wait. Its members are then left alone, and the
    // end function is not called.
    if (!IsAlive()) co_return;
    // Before the result is handed on, and for a failure too, so that the end function can ask for
    // the next scene.
    if (async) ms_State = State::Idle;
    if (loading.HasFailed()) {
        LogManager::FormatError("SceneAddressLoader {0} load scene( {1} )exception: {2}", way, name, loading.Error());
        HandleLoadEnd(end, false);
        co_return;
    }
    LogManager::FormatInfo("SceneAddressLoader {0} load scene end: {1}", way, name);
    Arrived(name, end);
}

void SceneAddressLoader::Arrived(const std::string& name, const SceneLoadManager::LoadEnd& end) {
    // Cleared only if it still names this scene, as another load may have set its own target
    // since.
    if (m_TargetScene == name) m_TargetScene.clear();
    // The end is reported from the callback of the rebuild, so it does not come before the new
    // root. The function is captured by copy, because the reference is only good for the length of
    // this call.
    UILayerManager::RebuildRoot([end] {
        HandleLoadEnd(end, true);
        if (const auto controller = ProgressController::Instance()) controller->SceneProgressEnd();
    });
    InputManager::UnsetDrag();
}

void SceneAddressLoader::HandleLoadBegin() {
    // Taken out before it runs, so it serves one load, and it may itself register the function for
    // the next.
    if (const auto begin = std::exchange(m_LoadBegin, nullptr)) Engine::Guarded("scene load begin", begin);
}

void SceneAddressLoader::HandleLoadProgress(const std::string& name, float progress) const {
    // The start-up shows one bar for all that it does.
    if (name == "Login")
        ProgressManager::StartupProgress(progress * 10);
    else
        AI::TriggerBus::PostTrigger(LoadingNews::Progress, progress);
    // Called for every scene, the login included, and kept for the loads that follow.
    if (m_LoadProgress) Engine::Guarded("scene load progress", [&] { m_LoadProgress(progress); });
}

void SceneAddressLoader::HandleLoadEnd(const SceneLoadManager::LoadEnd& end, bool result) {
    // Posted and not called here, so that the function does not run in the middle of the loader's
    // own work. It is copied, since the caller's may be gone by then.
    if (end) Engine::MainThread::Post([end, result] { end(result); });
}

void SceneAddressLoader::DefaultProgressFunc(float progress) {
    // A progress of 0.5 becomes 50 of 100, which the overall bar shows as 0.4, because the scene
    // fills only its first part.
    ProgressManager::ProgressUpdate(static_cast<int32_t>(progress * 100), 100, ProgressManager::Source::Scene);
}

void SceneAddressLoader::EventSceneLoaded(const std::string& name) {
    LogManager::Info(" ====> Scene loaded: " + name + " Target=" + m_TargetScene);
}
void SceneAddressLoader::EventSceneUnloaded(const std::string& name) {
    LogManager::Info("Scene unloaded: " + name);
}
void SceneAddressLoader::EventActiveSceneChanged(const std::string& old, const std::string& now) {
    LogManager::Info("Scene changed: " + old + " -> " + now);
    // The clean-up hangs on the engine's event and not on Load, so it also runs when the active
    // scene changes by another way.
    UILayerManager::Clear();
    UIManager::ClearElements();
    EffectPoolManager::Clear();
    AudioManager::ClearSound();
}

void SceneProgress::Start() {
    // Takes the place of the default function, so while this object lives the progress goes to its
    // slider and not to the overall bar.
    if (const auto loader = SceneAddressLoader::Instance())
        loader->RegisterProgress({this, &SceneProgress::ShowProgress});
}
void SceneProgress::OnDestroy() {
    const auto loader = SceneAddressLoader::Instance();
    // Puts the default back only if its own function is still the registered one; another that has
    // replaced it stays.
    if (loader && loader->CurrentProgress() == SceneLoadManager::LoadProgress(this, &SceneProgress::ShowProgress))
        loader->RegisterProgress(&SceneAddressLoader::DefaultProgressFunc);
}
void SceneProgress::ShowProgress(float progress) {
    if (const auto slider = Object().GetComponent<Engine::Slider>()) slider->SetValue(progress);
}

}  // namespace Varnok
