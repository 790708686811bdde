#pragma once

#include <string>
#include <vector>

namespace Varnok {

// Whether the game stands still. Whoever needs a pause holds a key: SetGamePause(true, "BattleStopUIform"). Time goes
// on when the last key is given back. Main thread only.
class GamePause {
public:
    static bool Pause() { return ms_Pause || TimeScalePause(); }
    static bool TimeScalePause();
    // In a battle royale only a forced pause counts: the others play on.
    static void SetGamePause(bool bPause, const std::string& keyInfo, bool bForcePause = false);
    static void ResetPauseTimeScale();
    static void ApplicationPause(bool paused) { ms_Pause = paused; }

protected:
    static inline float ms_TSPause = 0.00001f;  // time that passes so slowly is a pause, too

private:
    static inline bool ms_Pause = false;
    static inline std::vector<std::string> ms_SetTimeScaleList;
};

}  // namespace Varnok
