#pragma once

#include "engine/Core/Task.h"
#include "engine/Scene/SceneObject.h"

namespace Varnok {

// Runs routines and one late action for code that has no object of its own. Sits on the driver.
class DriverAssistant : public Engine::Component {
public:
    static Engine::Ref<DriverAssistant> Instance() { return ms_Instance.Lock(); }

    void RegisterOnceAction(Engine::Action<> action) { m_OnceAction = std::move(action); }
    void DoOnceAction();

    // Without an assistant these log an error and do nothing.
    static Engine::RoutineHandle CoroutineOn(Engine::Routine routine);
    static void CoroutineOff(Engine::RoutineHandle routine);

    void Awake() override { ms_Instance = this; }
    void ReleaseReferences() override { m_OnceAction = nullptr; }

private:
    static inline Engine::Weak<DriverAssistant> ms_Instance;
    Engine::Action<> m_OnceAction;
};

}  // namespace Varnok
