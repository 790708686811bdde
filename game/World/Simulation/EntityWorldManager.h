#pragma once

#include "engine/Ecs/Systems.h"
#include "game/World/Simulation/MapObstacles.h"
#include "game/World/Simulation/WorldSnapshots.h"

namespace Varnok {

// The one battle world, "VarnokWorld". It is made when somebody asks for it, and a new one for each battle. Main thread
// only; jobs read the world that they are given.
class EntityWorldManager : public MapObstacles, public WorldSnapshots {
public:
    // These make the world when there is none.
    static Engine::World& World() { return Detail::CurrentWorld(); }
    static Engine::World& EntityManager() { return World(); }
    static Engine::Systems& Systems();
    static void InitWorld();

    // These never do.
    static bool Exists() { return Detail::s_world != nullptr; }
    // A battle runs: from Initialize to Exit.
    static bool Initialized();

    static void Initialize();
    // Ends the battle and the world with everything in it. Without a world it only tells those who follow entities.
    static void Exit();

    // One frame of the world, for tests; the game's frames do it by themselves.
    static void Update(float delta, int fixedSteps = 0);
};

}  // namespace Varnok
