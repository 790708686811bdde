#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/World/Simulation/Bakers.h"

namespace Varnok {

// A swarm that is to come (Swarms.h). Its systems are in SwarmGroup.
struct SwarmGroupComponent {
    bool disperse = false;  // they drift apart at first, not all to where they go
    bool gently = true;     // they drift at first
    int32_t playerTag = -1;
    int32_t uniqueID = 0;  // of the first; the others have the next ones, so that all players mean the same by them
    int32_t cellCount = 0;
    float overTime = 0;  // on the clock of SynchronizationTimeManager
    float initialRadius = 0;
    Engine::Vector2 gentlyTime{};  // seconds that they drift, at least and at most
    Engine::Vector3 initialPosition{}, targetPos{};
    Engine::Entity cellEntity{};  // the prototype
    bool ownsCell = true;         // it goes with the group
    int32_t classifyID = -1;      // of units whose prototype doesn't tell their kind
};
class SwarmGroupAuthoring final : public Authoring {
public:
    bool disperse = false, gently = true;
    int32_t playerTag = -1, count = 100, uniqueID = 100000;
    float initialRadius = 10, liveTime = 60;
    Engine::Vector2 gentlyTime{1, 1};
    Engine::Vector3 targetPos;
    Engine::Ref<Engine::SceneObject> cellPrefab;
    ENGINE_RECORD(SwarmGroupAuthoring, disperse, gently, playerTag, count, uniqueID, initialRadius, liveTime,
                  gentlyTime, targetPos, cellPrefab)
};

}  // namespace Varnok
