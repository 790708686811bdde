#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/World/Simulation/Bakers.h"

namespace Varnok {

// Units to come at once: copies of a template, round a point.
struct OrcaAgentGroupComponent {
    int32_t cellCount = 0;
    float overTime = 0;  // on the clock of SynchronizationTimeManager
    float initialZ = 0, initialRadius = 0;
    Engine::Vector3 initialPosition;
    Engine::Entity cellEntity;                                // the template
    std::shared_ptr<const std::vector<int32_t>> uniqueIDs{};  // new ones when missing
};

// A unit of a scene that joins the avoidance.
class OrcaAgentAuthoring : public Authoring {
public:
    bool syncRot = false;
    InfluenceMode influence = InfluenceMode::Neutrality;
    int32_t maxNeighbors = 10;
    float neighborDist = 5, radius = 2.5f, annulusObst = 1, arriveDist = 10;
    int32_t classifyID = 0;
    float z = 0, liveTime = 0;
    ENGINE_RECORD(OrcaAgentAuthoring, syncRot, influence, maxNeighbors, neighborDist, radius, annulusObst, arriveDist,
                  classifyID, z, liveTime)
};

// Many of one kind, round the object's place.
class OrcaAgentGroupAuthoring : public Authoring {
public:
    int32_t count = 100;
    float z = 0, radius = 10, liveTime = 600;
    Engine::Ref<Engine::SceneObject> cellPrefab;
    std::vector<int32_t> uniqueIDs;  // new ones when missing
    ENGINE_RECORD(OrcaAgentGroupAuthoring, count, z, radius, liveTime, cellPrefab)
};

}  // namespace Varnok
