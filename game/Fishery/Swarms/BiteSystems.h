#pragma once

#include "engine/Ecs/Systems.h"
#include "game/Fishery/Fish/Bites.h"

// Fish that bite (Fishery/Fish/Bites.h says how they begin). Their systems are in SwarmGroup.
namespace Varnok {

// Hunts one fish after the other until its time is over, and then leaves.
class ChaseBiteSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};

// Proposes prey, hunts what it is assigned, and bites all around that.
class DevourBiteSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
