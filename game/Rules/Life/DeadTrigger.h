#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace VK_Battle {

using Engine::Entity;

// Posted at once, before anything else happens to the unit.
inline constexpr AI::Event<Entity> OnTremarkDie{"ON_Tremark_DIE"};  // a skill decides alone
inline constexpr AI::Event<Entity> MonsterDieBefore{"MONSTER_DIE_BEFORE"};
inline constexpr AI::Event<Entity> SoldierDieBefore{"SOLDIER_DIE_BEFORE"};
inline constexpr AI::Event<Entity> SoldierDie{"SOLDIER_DIE"};
// Afterwards, at the end of the frame
inline constexpr AI::Event<Entity> MonsterDie{"MONSTER_DIE"};  // OnMonsterDie tells of it at once
inline constexpr AI::Event<Entity> SoldierIsDead{"SOLDIER_DEAD"};
inline constexpr AI::Event<bool> BossIsDead{"BOSS_DIE"};  // the last one of a mini battle

struct MonsterDropElement {
    int32_t itemId = 0, num = 0;
    Engine::Vector3 Pos;
    int32_t equipmentOnlyId = 0;
};

// Decides what it means that a unit has no life left. Monsters drop things and go, and with the last final boss the
// level is won; soldiers become ghosts; the hero comes back, or the form of the battle decides what his death means.
class DeadTrigger {
public:
    static void TriggerDead(Entity unit);
    static void MonsterDead(Entity monster);
    static void SoldierDead(Entity soldier);
    static void PlayerDead(Entity player);
    // The hero, at once, with so many percent of his life and an item of the battle.
    static void ComeBack(Entity hero, int32_t percent, int32_t item);

    // True when he comes back, stronger than before.
    static bool BossDead(Entity boss);
    static void ProcessLimitlessBoss(Entity boss);
    static void MonsterDrop(const MonsterDropElement& drop);
    static Engine::Vector3 CalculatePointOnCircle(Engine::Vector3 center, float radius, float angleInRadians) {
        return center + Engine::Vector3(std::cos(angleInRadians), std::sin(angleInRadians), 0) * radius;
    }
};

}  // namespace VK_Battle
