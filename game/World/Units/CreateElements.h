#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"
#include "game/Tables/Config/Battle/SpawnTypes.h"

struct LevelBossConfiguration;
struct LevelMonsterConfiguration;

// Orders for new units and items.
namespace Varnok {

struct SoldierCreateElement {
    int32_t soldierID = 0;
    int32_t bornCount = 0;
    bool isMonster = false;  // they fight for the other side
    Engine::Vector3 bronPos{};
};

struct MonsterCreateElement {
    bool boss = false;
    Spawn::StateMode stateMode = Spawn::StateMode::Normal;
    Spawn::EBornPositionType fillMode = Spawn::EBornPositionType::eCircumferenceRandom;
    int32_t bindID = 0;  // of the warning that announced them; 0 or below for none
    int32_t monsterID = 0;
    int32_t bornCount = 0;
    float bornRadius = 0;
    Engine::Vector3 bornPos{};
    Spawn::BornParameter parameter{};
    Engine::Vector4 matrixParam{0, 0, 0, 0};                               // of their formation
    const LevelMonsterConfiguration* levelMonsterConfiguration = nullptr;  // the wave, or null
    const LevelBossConfiguration* bossBornConfig = nullptr;
};

struct PlayerCreateElement {
    int32_t playerID = 0;
    Engine::Vector3 position{};
};

struct ItemCreateElement {
    int32_t itemID = 0;  // up to 99 of the account, above of the battle
    int32_t itemCount = 0;
    float bornRadius = 0;
    Engine::Vector3 bornPos{};
    int32_t equipmentOnlyId = 0;
    bool needDropEffect = false;
    int32_t groupID = 0;
};

}  // namespace Varnok
