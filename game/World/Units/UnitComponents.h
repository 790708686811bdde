#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"

// What a unit is and whom it fights; the movement, the damage and the skills have headers of their own.
namespace Varnok {

// Its side and kind.
struct FriendTag {};
struct OpponentTag {};
struct PlayerTag {};  // the hero of the player
struct SoldierTag {};
struct SoldierMonsterTag {};  // a soldier of the other side
struct MonsterTag {};
struct EliteTag {};
struct BossTag {};
struct FriendMonsterTag {  // fights for the player
    Engine::Vector4 color{1, 1, 1, 1};
};
struct MatrixMonsterTag {};  // it walks in formation
// A monster that doesn't act yet: it walks in, or has a target already.
struct MonsterWaitStartAITag {};
struct MonsterOrcaWaitStartAITag {
    bool mbHasOrca = false;
};

// The row of its table.
struct ClassifyComponent {
    int32_t classifyID = 0;
    bool operator==(const ClassifyComponent&) const = default;
};

struct TargetComponent {
    Engine::Entity entity;  // null for none
    Engine::Entity Target() const { return entity; }
};
struct TargetBufElement {
    static constexpr int BufferRoom = 8;
    Engine::Entity entity;
};

// It draws enemies on itself.
struct HateTag {};
struct HateTargetTag {};  // it can be drawn
struct IgnoreHateTag {};
struct HateComponent {
    int32_t limit = 0;  // how many at a time
    float time = 0, interval = 0;
    float radius = 0, radiusSq = 0;
};

// A unit that others are sorted by, whether they are near to it.
struct InspectionTag {};
struct InspectionComponent {
    float radius = 0, radiusSq = 0;
};
struct InspectionTargetTag {};
ENGINE_ENUM(InspectionResult, int32_t, Unknown = 0, Outside = 1, Inside = 2)
struct InspectionResultComponent {
    InspectionResult result = InspectionResult::Unknown;
};

// How it dies. Seconds.
struct Die2DComponent {
    bool stopMoving = false;
    int32_t deathAnim = 0;
    float deathTime = 0, removeTime = 0, time = 0;
};
struct DeadInformComponent {
    bool remove = false;  // otherwise it comes back
};

// The warning on the ground that announced it.
struct WarningBindComponent {
    int32_t bindID = 0;
};

ENGINE_ENUM(DutyMode, int32_t, Master = 0, Slave = 1)
// How a soldier keeps to its group and follows the hero. Distances come with their squares.
struct StateSoldierComponent {
    DutyMode dutyMode = DutyMode::Master;
    int32_t classifyID = 0;
    float generalDist = 0, generalDistSq = 0;
    float guardDist = 0, guardDistSq = 0;
    float followDist = 0, followDistSq = 0;
    float attackDist = 0, attackDistSq = 0;
    float massRadius = 0;
    float guardInterval = 0, guardTime = 0;
    float followInterval = 0, followTime = 0;
    float followSpeedFix = 0, followRadius = 0;
    Engine::Vector3 followPos;
};

}  // namespace Varnok

namespace VK_Base {

struct SoldierDataComponent {
    int32_t id = 0;
    float reviveTime = 0;
};
// With the last of them the battle is won.
struct FinalBossComponent {
    int32_t id = 0;
    bool isDead = false;
};

}  // namespace VK_Base

namespace VK_UI {

struct ArenaEnemyPlayerTag {};  // the hero of the other side

}  // namespace VK_UI

struct StopMonsterBornTag {};  // while it lives, no others come

// A boss with parts that can be hit by themselves; they are still to be made.
struct HitPartFollowComponent {
    int32_t configID = 0;
    int32_t spineIndex = 0;  // of its view
};

struct MonsterDropBuffer {
    static constexpr int BufferRoom = 4;
    int32_t id = 0, count = 0;
};
