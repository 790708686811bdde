#pragma once

#include "engine/Ecs/Entity.h"
#include "game/Basics/Events/Hook.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Tables/Config/Maps/MapConfig.h"

class SoldierConfig;

namespace VK_UI {

// The whole screen takes a colour while such a skill works.
ENGINE_ENUM(ScreenTint, int32_t, Disdain, Eclipses, ShootingSun)

// What skills, minds and tutorials ask of the screen of the battle, whichever is open. What life and death ask stands
// in BattleParts and LifeParts, and the buttons of skills in AI::SkillButtons.
struct BattleScreen {
    // Up to that strength within so many seconds; 0 takes it away.
    static inline Varnok::Hook<ScreenTint, float, float> FadeTint{"BattleUIform.FadeTint"};
    static inline Varnok::Hook<const CameraConfiguration&> ShowLotOfMonsterComing{"ShowLotOfMonsterComing"};
    static inline Varnok::Hook<const SoldierConfig&> SSRShow{"SSRShow"};  // the portrait of a new soldier
};

struct StageAreaUIGroupState {
    static inline Engine::Entity& mLastBoss = PerBattle();  // whose health shows
    static inline int32_t& mBossID = PerBattle();
};

// What the map tells the battle screens that make both sides themselves:

struct ArenaBattleData {
    explicit ArenaBattleData(const MapConfig& map)
        : gameTime(static_cast<float>(map.time)),
          enemyColor(map.arenaEnemyColor),
          battleCameraSize(map.arenaBattleCameraSize),
          readyCameraSize(map.arenaReadyCameraSize),
          arrayHeightSpace(map.arenaArraySpaceHeight),
          arrayWidthSpace(map.arenaArraySpaceWidth),
          heroStartPos(map.heroStartPos),
          enemyStartPos(map.enemyStartPos),
          enchantmentSize(map.enchantmentSize) {}

    float gameTime;  // seconds
    Engine::Colour enemyColor;
    float battleCameraSize, readyCameraSize;
    float arrayHeightSpace, arrayWidthSpace;  // between the units of a side
    Engine::Vector3 heroStartPos, enemyStartPos;
    Engine::Vector3 enchantmentSize;  // where the units may move
};

struct TrialBattleData {
    explicit TrialBattleData(const MapConfig& map)
        : gameTime(static_cast<float>(map.time)),
          enemyColor(map.arenaEnemyColor),
          minCameraSize(map.cameraMinSize),
          maxCameraSize(map.cameraMaxSize),
          arrayHeightSpace(map.arenaArraySpaceHeight),
          arrayWidthSpace(map.arenaArraySpaceWidth),
          heroStartPos(map.heroStartPos),
          enemyStartPos(map.enemyStartPos) {}

    float gameTime;  // seconds
    Engine::Colour enemyColor;
    int32_t minCameraSize, maxCameraSize;
    float arrayHeightSpace, arrayWidthSpace;
    Engine::Vector3 heroStartPos, enemyStartPos;
};

}  // namespace VK_UI
