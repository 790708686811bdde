#pragma once
// In reserve: for scenes that are tools.

#include "engine/Core/Type.h"
#include "engine/Scene/SceneObject.h"

namespace Varnok {

// Starts the services of a tool scene: those of the game without network, login and screens. After a while it creates
// the ToolInitializer, which adds the tools' systems to the world.
class ToolDriver : public Engine::Component {
public:
    void Awake() override;
    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;
    bool IsSingle() const override { return true; }

    void FrameTimerTick();  // every 0.02 s

    uint32_t initDelay = 10000;  // milliseconds of the frame timers
    ENGINE_RECORD(ToolDriver, initDelay)

private:
    static void KeepDriverObject(Engine::SceneObject& object);
    void PreInitialize();
    Engine::Routine InitializeServices();
    void InitTool() const;
};

// Starts what a tool scene performs.
class ToolPerformInitializer : public Engine::Component {
public:
    void Start() override;
    void OnDestroy() override;
};

}  // namespace Varnok
