#pragma once

#include "engine/Scene/Component.h"

namespace Varnok {

// Starts the services of the game and runs them in every frame, from the Logo scene to the end of the program.
class Driver : public Engine::Component {
public:
    // Runs the action on the main thread in the next frame. From any thread.
    static void Invoke(Engine::Delegate<void()> action);
    using Component::Invoke;

    void Awake() override;
    void Update() override;
    void FrameTimerTick();  // every 0.02 s of game time
    void OtherTick();       // every 0.1 s
    void OnApplicationQuit() override;
    void OnDestroy() override;
};

}  // namespace Varnok
