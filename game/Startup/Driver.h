#pragma once

#include "engine/Core/Delegate.h"
#include "engine/Core/Task.h"
#include "engine/UI/Control.h"
#include "engine/UI/Text.h"
#include "game/Startup/StartupSteps.h"

namespace Varnok {

// Brings the framework up in code. It reaches the game itself only in local mode; Initializer is the usual way.
class Driver : public StartupDriver {
public:
    static Engine::Ref<Driver> Instance() { return ms_Instance.Lock(); }
    // Runs the action on the main thread in the next frame. From any thread.
    static void Invoke(Engine::Delegate<void()> action);
    using Component::Invoke;
    static void Exit();  // quits the game
    // Makes the object "LoadingAssistant" count the progress, if the scene has one.
    static void FindProgressAssistant();
    // A message with one button, for a network that can't be reached.
    static void NotReachableNetwork(Engine::Action<> click);

    void Awake() override;
    void Initialize();

private:
    static inline Engine::Weak<Driver> ms_Instance;
};

// The panel with the privacy agreement.
class AgreementInitializer : public Engine::Component {
public:
    void Awake() override;
    void OnAcceptClick();
    void OnRejectClick() { Driver::Exit(); }

    Engine::Ref<Engine::Button> m_AcceptButton, m_RejectButton;
    ENGINE_RECORD(AgreementInitializer, m_AcceptButton, m_RejectButton)
};

}  // namespace Varnok
