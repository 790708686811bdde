#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"
#include "game/Basics/Events/Hook.h"

namespace Varnok {

// What the managers of units ask of parts beside them. Each part fills its own once, from its own .cpp file.
struct ManagerParts {
    using Entity = Engine::Entity;

    // --- The minds of soldiers and monsters
    static inline Hook<Entity> RestartSoldierAI{"SoldierAIManager.RestartAI"};
    static inline Hook<Entity> ClearSoldierAI{"SoldierAIManager.ClearAI"};
    static inline Hook<> RefreshSoldierAI{"SoldierAIManager.RefreshAI"};               // of all
    static inline Hook<Engine::Vector3> FollowHero{"SoldierAIManager.SetNeedUpdate"};  // he stands there now
    static inline Hook<Entity, float> AddFollowDistance{"SoldierAIData.mFixFollowDistance"};
    static inline Hook<Entity> ClearMonsterAI{"MonsterAIManager.ClearMonsterAI"};
};

}  // namespace Varnok
