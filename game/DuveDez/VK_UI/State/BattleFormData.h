/*
 * Copies the parts of a MapConfig row that a battle screen needs into plain values. Once built,
 * neither struct refers to the row, so a screen can change its copy without touching the config.
 */
#pragma once

#include "game/DuveDez/Config/Maps/MapConfig.h"

// What the map tells the battle screens that make both sides themselves.
namespace VK_UI {

// Uses two fixed camera sizes, one for getting ready and one for the battle.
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

    // Converted from the map's time, so 90 becomes 90.0f.
    float gameTime;  // seconds
    Engine::Colour enemyColor;
    float battleCameraSize, readyCameraSize;
    float arrayHeightSpace, arrayWidthSpace;  // between the units of a side
    Engine::Vector3 heroStartPos, enemyStartPos;
    Engine::Vector3 enchantmentSize;  // where the units may move
};

// Differs from the arena in having a camera range and no movement area, but reads the same arena
// fields for colour and spacing.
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
    // Limits of the camera size, kept as whole numbers.
    int32_t minCameraSize, maxCameraSize;
    float arrayHeightSpace, arrayWidthSpace;
    Engine::Vector3 heroStartPos, enemyStartPos;
};

}  // namespace VK_UI
