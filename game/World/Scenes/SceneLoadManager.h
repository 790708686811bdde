#pragma once

#include "engine/Assets/Assets.h"
#include "engine/UI/Slider.h"
#include "game/Basics/Settings/SceneStateID.h"

namespace Varnok {

// Loads scenes, one at a time, and tells whoever asked how it goes. Register first, then load: the functions belong to
// the load that is asked for next. The end function is always called once, in a later frame: with false when the
// request was refused or the load has failed.
class SceneLoadManager {
public:
    using LoadBegin = Engine::Delegate<void()>;
    using LoadProgress = Engine::Delegate<void(float progress)>;  // from 0 to 1
    using LoadEnd = Engine::Delegate<void(bool result)>;

    static void Initialize();
    static void RegisterBegin(LoadBegin func);
    static void RegisterProgress(LoadProgress func);  // stays for later loads
    static void RegisterEnd(LoadEnd func);

    // With the loading window, except for the login scene; its end is for the caller to close.
    static void LoadScene(int32_t sceneID, bool async);
    static void LoadScene(SceneStateID stateID, bool async) { LoadScene(static_cast<int32_t>(stateID), async); }
    // With the scene's own bar.
    static void LoadSceneWithProgress(int32_t sceneID, bool async);
    static void LoadSceneWithProgress(SceneStateID stateID, bool async) {
        LoadSceneWithProgress(static_cast<int32_t>(stateID), async);
    }
    // By the name of the scene.
    static void ManualLoadScene(const std::string& sceneName, bool async);
    static void ManualLoadSceneWithProgress(const std::string& sceneName, bool async);
};

// Does the work for the SceneLoadManager, on the driver's object.
class SceneAddressLoader : public Engine::Component {
public:
    ENGINE_NESTED_ENUM(State, int32_t, Idle = 0, Loading = 1)

    static Engine::Ref<SceneAddressLoader> Instance() { return ms_Instance.Lock(); }
    static State CurrentState() { return ms_State; }
    virtual void Initialize();
    void RegisterBegin(SceneLoadManager::LoadBegin callback) { m_LoadBegin = std::move(callback); }
    void RegisterProgress(SceneLoadManager::LoadProgress callback) { m_LoadProgress = std::move(callback); }
    void RegisterEnd(SceneLoadManager::LoadEnd callback) { m_LoadEnd = std::move(callback); }
    const SceneLoadManager::LoadProgress& CurrentProgress() const { return m_LoadProgress; }

    void LoadScene(int32_t sceneID, bool async);
    void ManualLoadScene(const std::string& sceneName, bool async);

    static void DefaultProgressFunc(float progress);  // moves the scene's bar

    void Awake() override;
    void OnDestroy() override;
    void ReleaseReferences() override;

protected:
    virtual Engine::SceneLoading Start(const std::string& name);

private:
    bool IsBusy(const std::string& wanted);
    Engine::FreeTask<> Load(std::string name, bool async);
    void Arrived(const std::string& name, const SceneLoadManager::LoadEnd& end);
    void HandleLoadBegin();
    void HandleLoadProgress(const std::string& name, float progress) const;
    static void HandleLoadEnd(const SceneLoadManager::LoadEnd& end, bool result);

    void EventSceneLoaded(const std::string& name);
    void EventSceneUnloaded(const std::string& name);
    void EventActiveSceneChanged(const std::string& old, const std::string& now);

    static inline Engine::Weak<SceneAddressLoader> ms_Instance;
    static inline State ms_State = State::Idle;
    SceneLoadManager::LoadBegin m_LoadBegin;
    SceneLoadManager::LoadProgress m_LoadProgress;
    SceneLoadManager::LoadEnd m_LoadEnd;  // of the next request
    std::string m_TargetScene;
};

// Takes its place where scenes lie in bundles of the older loader: when the table "Scenes" says so, and in release
// mode.
class SceneLoader : public SceneAddressLoader {
public:
    void Initialize() override;

protected:
    Engine::SceneLoading Start(const std::string& name) override;

private:
    bool m_Bundle = false;
};

// Makes the slider on its object show how far the scene is.
class SceneProgress : public Engine::Component {
public:
    void Awake() override { ShowProgress(0); }
    void Start() override;
    void OnDestroy() override;
    void ShowProgress(float progress);
};

}  // namespace Varnok
