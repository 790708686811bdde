#pragma once

#include "game/DuveDez/Varnok/Avoidance/AvoidanceComponents.h"

namespace Varnok {

// The avoidance agents of one side, by unique id.
class IOrcaAgents {
public:
    virtual void SetMoveData(int32_t uniqueID, const AgentMoveData& moveData) = 0;
    virtual void ChangeMovable(int32_t uniqueID, bool movable) = 0;
    virtual void UnregisterAgent(int32_t uniqueID) = 0;
    virtual void ChangeExternalForce(int32_t /*uniqueID*/, Engine::Vector3 /*force*/) {}

protected:
    ~IOrcaAgents() = default;
};

// Reaches the agent of a unit through its side.
class OrcaUtils {
public:
    // Set by the controllers while they exist.
    static inline IOrcaAgents* Friends = nullptr;
    static inline IOrcaAgents* Opponents = nullptr;

    static void SetMoveData(int32_t uniqueID, InfluenceMode influence, const AgentMoveData& moveData) {
        if (influence == InfluenceMode::All) influence = InfluenceMode::Friend;
        if (IOrcaAgents* agents = Of(influence)) agents->SetMoveData(uniqueID, moveData);
    }
    static void ChangeMovable(int32_t uniqueID, InfluenceMode influence, bool movable) {
        if (IOrcaAgents* agents = Of(influence)) agents->ChangeMovable(uniqueID, movable);
    }
    static void UnregisterAgent(int32_t uniqueID, InfluenceMode influence) {
        if (IOrcaAgents* agents = Of(influence)) agents->UnregisterAgent(uniqueID);
    }

    // Moves the agent beside its own movement, until changed.
    static void ChangeExternalForce(int32_t uniqueID, InfluenceMode influence, Engine::Vector3 force) {
        if (influence == InfluenceMode::All) influence = InfluenceMode::Friend;
        if (IOrcaAgents* agents = Of(influence)) agents->ChangeExternalForce(uniqueID, force);
    }

private:
    static IOrcaAgents* Of(InfluenceMode influence) {
        if (influence == InfluenceMode::Friend) return Friends;
        return influence == InfluenceMode::Opponent ? Opponents : nullptr;
    }
};

}  // namespace Varnok
