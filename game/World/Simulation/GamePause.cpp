/*
 * Stops the game by setting the engine's time scale to 0, and lists the keys that want it stopped.
 * Giving back the last key restores the battle speed. Each accepted pause also starts a timer that
 * logs the held keys if its own is still among them.
 */
#include "game/World/Simulation/GamePause.h"

#include "engine/Core/Log.h"
#include "engine/Core/Text.h"
#include "engine/Core/Time.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Tables/Config/PlayerFacts.h"

namespace Varnok {
namespace {

constexpr float WatchSeconds = 6;  // a pause that is still there then is probably forgotten

}  // namespace

bool GamePause::TimeScalePause() {
    return Engine::Time::Scale() <= ms_TSPause;
}

void GamePause::SetGamePause(bool bPause, const std::string& keyInfo, bool bForcePause) {
    const auto held = std::ranges::find(ms_SetTimeScaleList, keyInfo);
    if (bPause) {
        // Returns before the key is stored, so the matching release finds nothing and leaves the
        // scale alone.
        if (!bForcePause && ThePlayer->BattleMap == MapType::Varnok) return;
        if (held != ms_SetTimeScaleList.end()) {
            Engine::Log::Error("暂停无效: 已经存在暂停键值 > " + keyInfo);
            return;
        }
        ms_SetTimeScaleList.push_back(keyInfo);
        Engine::Time::SetScale(0);
        // The callback comes 6000 ms later, when the caller's string may be gone, so it captures a
        // copy.
        AI::Timer::WaitSecond(
            static_cast<int32_t>(WatchSeconds * 1000),
            [keyInfo] {
                if (std::ranges::find(ms_SetTimeScaleList, keyInfo) != ms_SetTimeScaleList.end()) {
                    LOG::log("提示: 当前游戏暂停未恢复 : " + Engine::Join(ms_SetTimeScaleList, ", "));
                }
            },
            true);
        return;
    }
    if (held == ms_SetTimeScaleList.end()) {
        // In a battle royale windows ask for pauses that they don't get.
        if (ThePlayer->BattleMap != MapType::Varnok) Engine::Log::Warning("恢复游戏时间失败, 不存在暂停: " + keyInfo);
        return;
    }
    ms_SetTimeScaleList.erase(held);
    // With A and B held, giving back A leaves the scale alone; giving back B sets BattleSpeed as
    // it is by then.
    if (ms_SetTimeScaleList.empty())
        Engine::Time::SetScale(ThePlayer->BattleSpeed);
    else
        LOG::log("恢复游戏时间失败 > 当前存在其他需要暂停的事件 : " + Engine::Join(ms_SetTimeScaleList, ", "));
}

void GamePause::ResetPauseTimeScale() {
    Engine::Time::SetScale(1);
    ms_SetTimeScaleList.clear();
    LOG::log("-----------> 清理, 去除暂停");
}

}  // namespace Varnok
