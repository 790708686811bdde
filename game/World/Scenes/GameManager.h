#pragma once

#include <functional>

#include "engine/Core/Task.h"
#include "engine/Scene/Component.h"
#include "game/Basics/Settings/SceneStateID.h"
#include "game/Basics/States/StateMachine.h"
#include "game/World/Simulation/GamePause.h"

namespace Varnok {

// Moves the game between its scenes, and lets it pause. Main thread only.
class GameManager : public GamePause {
public:
    using Progress = std::function<void(int32_t index, int32_t total)>;
    using Finished = Engine::Action<>;

    // Copies what battles need all the time out of the tables.
    static void Initialize();
    static void InitFirst(const Progress& progress, const Finished& finished) { Init("First", progress, finished); }
    static void InitNormal(const Progress& progress, const Finished& finished) { Init("Normal", progress, finished); }
    static void Run();  // the end of the start-up

    // Listens to the event "SceneEvent.ChangeSceneState".
    static void AddListeners();
    static void RemoveListeners();
    static void ChangeScene(SceneStateID id) { Scene().ChangeState(id); }
    static bool IsCurrentScene(SceneStateID id) { return Scene().IsCurrentState(id); }

    static void Tick();
    static void FixedTick();

    static bool Focus() { return ms_Focus; }
    static void ApplicationFocus(bool focused) { ms_Focus = focused; }
    static void ApplicationQuit();

private:
    static StateMachine<SceneStateID>& Scene();
    static void Init(const char* kind, const Progress& progress, const Finished& finished);

    static inline bool ms_Focus = true;
};

}  // namespace Varnok
