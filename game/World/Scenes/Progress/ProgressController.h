#pragma once

#include "engine/Core/Delegate.h"
#include "game/Basics/Containers/SingletonBehaviour.h"

namespace Varnok {

// What has to be done after a scene has loaded, one step after the other. The owner of a step calls Step when its work
// is done; the bar follows, and after the last step the finish function is called in the next frame.
class ProgressController : public SingletonBehaviour<ProgressController> {
public:
    using ProgressFunc = Engine::Delegate<void(int32_t current, int32_t total)>;
    using ProgressFinish = Engine::Delegate<void(int32_t total)>;

    int32_t StepCount() const { return static_cast<int32_t>(m_FuncList.size()); }
    void Initialize() {}
    void Exit();
    void Clear();
    void ProgressOn() { m_Dirty = true; }  // lets the first step begin in the next frame
    void ProgressOff() { m_Dirty = false; }

    void Register(ProgressFunc func);  // a step that is registered twice runs twice
    void Unregister(const ProgressFunc& func);
    void RegisterFinish(ProgressFinish func) { m_Finish = std::move(func); }  // in place of the one before
    void UnregisterFinish(const ProgressFinish& func);

    void SceneProgressEnd();  // without steps the work is done
    void Step();
    void Update() override;
    void ReleaseReferences() override { Exit(); }

private:
    std::vector<ProgressFunc> m_FuncList;
    ProgressFinish m_Finish;
    int32_t m_Current = 0;
    bool m_Dirty = false;
};

// Hides an object, by default its own, when the steps are done.
class ProgressFinishHider : public Engine::Component {
public:
    void Awake() override;
    void OnDestroy() override;
    void ReleaseReferences() override { m_Hider = nullptr; }
    void Hide(int32_t total);

    Engine::Ref<Engine::SceneObject> m_Hider;
    ENGINE_RECORD(ProgressFinishHider, m_Hider)
};

}  // namespace Varnok
