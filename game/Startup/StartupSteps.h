#pragma once

#include "engine/Core/Task.h"
#include "engine/Scene/SceneObject.h"
#include "game/Basics/Settings/SceneStateID.h"

namespace Varnok {

// The steps that bring the framework up. Two components know their order: Driver, in code, and Initializer, by a
// behaviour tree. Tool scenes start in their own way (ToolDriver) and tick the same services.
class StartupSteps {
public:
    // Settings, switches, log and event queues. False when this has been done before.
    static bool Begin(Engine::SceneObject& driver);
    // Lists the files of the package, then makes assets, scenes and cameras ready.
    static void LoadServices(const Engine::Ref<Engine::Component>& host, Engine::Action<> finished);
    static void AddNetwork(Engine::SceneObject& driver);
    static void AddPurchases(Engine::SceneObject& driver);
    static void End();

    // In every frame, every fixed step and every 0.1 s.
    static void Tick();
    static void FixedTick();
    static void SlowTick();
    // No timer, event or callback comes any more.
    static void StopTicking();

    // Adds to what the loading window shows; a full bar is Total.
    static void Progress(float amount);
    static constexpr int32_t Total = 348;

    // Where the game goes when all is ready.
    static inline SceneStateID FirstState = SceneStateID::Logo;

private:
    static inline bool m_Initialize = false;
};

// Runs the services from the first scene to the end of the program.
class StartupDriver : public Engine::Component {
public:
    void Awake() override;
    void Update() override { StartupSteps::Tick(); }
    void FrameTimerTick() { StartupSteps::FixedTick(); }
    void OtherTick() { StartupSteps::SlowTick(); }
    void OnDestroy() override { StartupSteps::End(); }
};

}  // namespace Varnok
