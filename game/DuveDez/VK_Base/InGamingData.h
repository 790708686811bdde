#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Core/OrderedMap.h"
#include "game/DuveDez/Config/PlayerFacts.h"
#include "game/DuveDez/Msg/ServerInfoProto.h"

ENGINE_ENUM(EBattleState, int32_t, eReady = 0, eStarted = 1, eWin = 2, eFail = 3)

class MapConfig;

namespace VK_Base {

// What is known of the battle under way, and of the one to come.
class InGamingData {
public:
    // --- Who plays, and on which server
    static inline std::string userName;
    static inline uint32_t sID = 0;
    static inline std::shared_ptr<Msg::ServerInfoProto> server;

    static inline int32_t currentMapId = 0;
    static inline const MapConfig* mapConfig = nullptr;  // set while a battle runs
    static inline MapType& mMapType = ThePlayer.BattleMap;
    static inline Engine::OrderedMap<int32_t, std::vector<bool>> MainLevelBoxesRed;  // chapter -> chests that wait
    static inline int32_t mMonsterAddLevel = 0;  // the level of the monsters in a wave of the battle royale

    static inline EBattleState msBattleState = EBattleState::eReady;
    static inline bool mbBatting = false;           // from the way into a battle to the end of the way out
    static inline bool openWhenChageState = false;  // the lobby opens again what was open before the battle
    static inline float currentTimeScale = 1;       // the speed that the player has chosen
    static inline bool msHaveRechrgeCode = false;   // he may choose the fastest
    static inline bool CloseDamageWord = false, CloseGameVibrate = false;  // as the player wishes

    static bool InBattle() { return mapConfig != nullptr; }
    static bool InVarnok() { return mMapType == MapType::Varnok; }
    static bool InMiniGame() { return mMapType == MapType::MiniBattle; }
    static bool InArenaGame() { return mMapType == MapType::Arena; }
    static bool InTrialGame() { return mMapType == MapType::Trial; }
};

}  // namespace VK_Base
