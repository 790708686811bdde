#pragma once

#include "engine/Ecs/Systems.h"
#include "game/World/Entities/FreezeTags.h"
#include "game/World/Simulation/Bakers.h"

// Freezes units for some seconds of real time, a pause of the battle included. Whoever wants that adds FreezeTag and
// FreezeRefreshTag; no part of a battle does so far, and no list has these systems.
namespace Varnok {

struct IgnoreAnimTag {};  // its pictures stand still

// Changes the colours of the unit, and what shines on it.
struct FreezeComponent {
    bool adjustShader = false;                     // it still has to look so
    int32_t dataID = 0;                            // of what shines
    int32_t recoverFromID = -1, recoverToID = -1;  // its own colours, for the end
    int32_t colorFromID = 0, colorToID = 0;
    float freezeTime = 0, endRealTime = 0;
};
// Stops its picture.
struct SimpleFreezeComponent {
    bool adjustShader = false;
    float freezeTime = 0, endRealTime = 0;
};

class FreezeAuthoring : public Authoring {
public:
    int32_t dataID = 0, colorFromID = 0, colorToID = 0;
    float freezeTime = 0;
    ENGINE_RECORD(FreezeAuthoring, dataID, colorFromID, colorToID, freezeTime)
};
class SimpleFreezeAuthoring : public Authoring {
public:
    float freezeTime = 0;
    ENGINE_RECORD(SimpleFreezeAuthoring, freezeTime)
};

// CommonLogicGroup: what is asked of the middle layer of a unit goes to its parts.
class FreezeRefreshSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};
// SyncShaderGroup
class FreezeSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};
class SimpleFreezeSystem final : public Engine::System {
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
