#pragma once

#include "engine/Core/Math.h"
#include "game/Tables/Config/Battle/ItemInGameConfig.h"
#include "game/Tables/Config/Battle/SpawnTypes.h"
#include "game/Tables/Config/Units/MonsterConfig.h"

// What comes in a battle, and when: parts of the rows of maps and waves. Times are seconds of the battle.

// Items -> weight; each map drops one at most.
using MonsterDrops = std::vector<SerializationConfigBase::IntMap>;

// A group of monsters.
struct LevelMonsterConfiguration {
    // It comes in pulses: one every interval while it lasts, or a single one.
    float startTime = 0, durationTime = 0, intervalTime = 0;
    Engine::Vector2Int conditionParam;
    Spawn::BornCondition condition = {};
    Spawn::StateMode stateMode = {};
    Engine::Vector4 matrixParam{0, 0, 0, 0};
    Spawn::SpawnMode bornMode = Spawn::SpawnMode::FullScreen;
    Spawn::Direction relativeDirection = {};
    Engine::Vector3 absolutePosition;
    Engine::Vector2Int countRange;  // least and most, over all pulses
    Engine::Vector2 radiusRange;
    int32_t monsterId = 0;

    // The ground that the monsters don't leave.
    bool monsterRangeEnable = false;
    int32_t rangeEffectID = -1;
    Spawn::RangeType monsterRangeType = {};
    float monsterCircleRadius = 1;
    Engine::Vector3 monsterRectangleSize;
    Spawn::BornParameter bornParameter;
    MonsterDrops monsterDrop;

    const MonsterConfig* monsterCfg() const { return monsterId ? MonsterConfig::Get(monsterId) : nullptr; }
    bool IsRelative() const { return bornMode == Spawn::SpawnMode::RelativeDirection; }
    bool IsAbsolute() const { return bornMode == Spawn::SpawnMode::AbsolutePosition; }
    // The items that one monster of the group drops, drawn anew.
    std::vector<int32_t> GetMonsterDrop() const;

    static const Engine::FieldTable& Fields();
};

struct LevelBossConfiguration {
    float startTime = 0, warnTime = 0;
    Spawn::RangeType bossRangeType = {};
    float bossCircleRadius = 0;
    Engine::Vector3 bossRectangleSize;
    Engine::Vector2Int conditionParam;
    Spawn::BornCondition condition = {};
    Spawn::SpawnMode bornMode = Spawn::SpawnMode::AbsolutePosition;
    Spawn::Direction relativeDirection = {};
    Engine::Vector3 relativeOffset;
    Engine::Vector2Int countRange;
    int32_t monsterId = 0;
    int32_t enchantmentEffectId = 0;
    bool showUIHpInVarnok = false;
    Spawn::BornParameter bornParameter;
    MonsterDrops monsterDrop;

    const MonsterConfig* monsterCfg() const { return monsterId ? MonsterConfig::Get(monsterId) : nullptr; }
    std::vector<int32_t> GetMonsterDrop() const;

    static const Engine::FieldTable& Fields();
};

struct LevelItemConfiguration {
    float startTime = 0, durationTime = 0, intervalTime = 0;
    Spawn::SpawnMode bornMode = Spawn::SpawnMode::FullScreen;
    Spawn::Direction relativeDirection = {};
    Engine::Vector3 absolutePosition;  // x is the group, too
    Engine::Vector2Int countRange;
    Engine::Vector2 radiusRange;
    int32_t ItemInGameId = 0;

    const ItemInGameConfig* itemCfg() const {
        return ItemInGameId ? DataConfig::GetConfig<ItemInGameConfig>(ItemInGameId) : nullptr;
    }
    int32_t groupID() const;
    void SetGroupID(int32_t group);  // 0 changes nothing
    bool IsRelative() const { return bornMode == Spawn::SpawnMode::RelativeDirection; }
    bool IsAbsolute() const { return bornMode == Spawn::SpawnMode::AbsolutePosition; }

    static const Engine::FieldTable& Fields();
};

ENGINE_ENUM(LevelNodeType, int32_t, NomalPoint = 0, Elite = 1, BossIcon = 2, Null = 3)

// A mark on the battle's progress bar.
struct LevelNodeConfiguration {
    LevelNodeType levelNodeType = {};
    std::string bossIcon;
    float time = 0;

    static const Engine::FieldTable& Fields();
};

// A thing that stands on the map.
struct LevelStaticElementConfiguration {
    int32_t effectID = 0;
    Engine::Vector2 position, scale;
    float euler = 0;

    static const Engine::FieldTable& Fields();
};

ENGINE_ENUM(CameraMoveType, int32_t, Up = 0, Down = 1)
ENGINE_ENUM(CameraUiType, int32_t, None = 0, LotsOfMonster = 1, BossComing = 2, RewardWave = 3)

// A move of the camera, or a warning.
struct CameraConfiguration {
    CameraMoveType cameraMoveType = {};
    float cameraChangeSpeed = 0, cameraFinalSize = 0;
    float time = 0;
    float soundDelay = 0;
    int32_t sound = 0;
    CameraUiType showUIType = {};
    int32_t comingSoundBGM = 0;  // music after a boss was announced
    float comingSoundDelayTime = 0;
    int32_t bossId = 0;
    bool isUsed = false;  // has happened; a copy starts anew

    CameraConfiguration() = default;
    CameraConfiguration(const CameraConfiguration& other) { *this = other; }
    CameraConfiguration& operator=(const CameraConfiguration& other);

    const AudioConfig* comingSoundBGMConfig() const { return AudioConfig::Get(comingSoundBGM); }

    static const Engine::FieldTable& Fields();
};
