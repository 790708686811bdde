#pragma once

#include <cstdint>
#include <memory>

#include "engine/Core/Enum.h"

// The kinds of battles. Varnok is the battle royale.
ENGINE_ENUM(MapType, int32_t, MainLevel = 0, Collect = 1, Boss = 2, Varnok = 3, MiniBattle = 4, Arena = 5, Trial = 6)

ENGINE_ENUM(EBattleState, int32_t, eReady = 0, eStarted = 1, eWin = 2, eFail = 3)

class MapConfig;

namespace VK_Base {

// What is known of the battle under way, and of the one to come.
class InGamingData {
public:
    static inline int32_t currentMapId = 0;
    static inline const MapConfig* mapConfig = nullptr;  // set while a battle runs
    static inline MapType mMapType = MapType::MainLevel;
    static inline int32_t mMonsterAddLevel = 0;  // the level of the monsters in a wave of the battle royale

    static inline EBattleState msBattleState = EBattleState::eReady;
    static inline bool mbBatting = false;           // from the way into a battle to the end of the way out
    static inline bool openWhenChageState = false;  // the lobby opens again what was open before the battle
    static inline float currentTimeScale = 1;
    static inline bool CloseDamageWord = false, CloseGameVibrate = false;  // as the player wishes

    static bool InBattle() { return mapConfig != nullptr; }
    static bool InVarnok() { return mMapType == MapType::Varnok; }
    static bool InMiniGame() { return mMapType == MapType::MiniBattle; }
    static bool InArenaGame() { return mMapType == MapType::Arena; }
    static bool InTrialGame() { return mMapType == MapType::Trial; }
};

}  // namespace VK_Base
