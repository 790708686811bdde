#pragma once

#include <functional>

#include "engine/Scene/Component.h"
#include "game/Basics/Settings/SceneStateID.h"
#include "game/Basics/States/StateMachine.h"

namespace Varnok {

// Moves the game between its scenes, and lets it pause. Main thread only.
//
// Whoever needs a pause holds a key: SetGamePause(true, "BattleStopUIform"). Time goes on when the last key is given
// back.
class GameManager {
public:
    using Progress = std::function<void(int32_t index, int32_t total)>;
    using Finished = std::function<void()>;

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

    static bool Pause() { return ms_Pause || TimeScalePause(); }
    static bool TimeScalePause();
    static bool Focus() { return ms_Focus; }
    // In a battle royale only a forced pause counts: the others play on.
    static void SetGamePause(bool bPause, const std::string& keyInfo, bool bForcePause = false);
    static void ResetPauseTimeScale();

    static void ApplicationPause(bool paused) { ms_Pause = paused; }
    static void ApplicationFocus(bool focused) { ms_Focus = focused; }
    static void ApplicationQuit();

private:
    static StateMachine<SceneStateID>& Scene();
    static void Init(const char* kind, const Progress& progress, const Finished& finished);

    static inline bool ms_Pause = false, ms_Focus = true;
    static inline float ms_TSPause = 0.00001f;
    static inline std::vector<std::string> ms_SetTimeScaleList;
};

}  // namespace Varnok
