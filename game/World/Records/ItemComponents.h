#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"
#include "game/Tables/Config/Battle/ItemInGameConfig.h"

// Things that lie on the field. Times are seconds, ids of 0 or below mean none.
namespace VK_Battle {

struct ItemComponent {
    int32_t id = 0;
    float soundDelay = 0;
    int32_t sound = 0;
    float bornTime = 0;
};
// It falls out of whatever held it.
struct ItemDropMoveComponent {
    float moveSpeed = 0, a = 0;
    Engine::Quaternion rotate{};
    float totalTime = 0;
    Engine::Vector2 position{};
};
// It flies to the hero who comes near.
struct ItemMoveComponment {
    bool isSimple = false;
    float lockTime = 0;  // before that nobody can take it
    float nowSpeed = 0, time = 0;
    bool isPick = false;
    int32_t itemType = 0;
};

struct ExpStoneComponent {
    int32_t value = 0;
    float soundDelay = 0;
    int32_t sound = 0;
};
struct HealthPotsComponent {
    int32_t value = 0;
};
struct MangnetComponment {};

// It opens for whoever stays near.
struct TreasureChestComponent {
    float unLockTime = 0, unLockTimer = 0, unLockRadius = 0;
    int32_t unLockedEffect = 0;
    float unLockedEffectLifeTime = 0;
    int32_t unLockedLight = 0;
    float lightLifeTime = 0, lightOffsetX = 0, lightOffsetY = 0;
    bool isSummonUI = false;
    bool isBuildingType = false;
    int32_t buildingTypeNum = 0;
    Engine::Entity unlockedCircleEntity{};
};
struct SkillChestDropBuffer {
    static constexpr int BufferRoom = 4;
    int32_t heroId = 0, skillId = 0;
    Engine::Vector2 upskillId{};  // a skill, and what it becomes
};
struct RandomChestTag {};
struct ChallengeChestComponent {
    int32_t configID = 0;
};

// They act on a hero who steps on them.
struct AddParentAttributeItemComponent {
    int32_t addRefreshNum = 0;
};
struct AddSkillToPlayerItemComponent {
    int32_t SkillId = 0;
    float Time = 0;  // 0: for the whole battle
};

struct InGameNpcComponent {
    float activeRadius = 0;
    int32_t npcInfo = 0;
    Engine::Vector3 npcInfoOffset{};
    bool isSummonUI = false;
};
// Of several that belong together, only one can be taken; 0 is no group.
struct ItemGroupComponent {
    int32_t group = 0;
    bool operator==(const ItemGroupComponent&) const = default;
};
struct ItemSoldierComponent {
    int32_t soldieID = 0, count = 0;
};

}  // namespace VK_Battle

namespace AI::SkillAI {

// It takes things of a kind that lie there for so long while it lives.
struct ItemThiefComponent {
    ItemInGameType thiefItemType{};
    float thiefTime = 0;
    float thiefBornTime = 0;  // when it came, in game time
};

}  // namespace AI::SkillAI
