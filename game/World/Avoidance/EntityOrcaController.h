#pragma once

#include "game/World/Avoidance/OrcaCrowd.h"

namespace Varnok {

// The crowd of one side of a battle, whose members walk round each other and round obstacles.
class EntityOrcaController : public OrcaCrowd {
public:
    EntityOrcaController() : OrcaCrowd(m_orca) {}

    // For a battle.
    void Initialize() { m_Enabled = true; }
    void Exit();
    bool IsEnabled() const { return m_Enabled; }

    // With the rectangles and the move range of the map.
    void ClearStaticObstacles() override;

    // An agent stands still until somebody makes it movable. False for an id that is taken, and while this is off.
    bool RegisterAgent(const AgentParameter& parameter);
    void StopMoveAll();  // nobody is movable any more

    // Null when this is off or there are too few points.
    std::shared_ptr<Obstacle> AddObstacle(const ObstacleParameter& parameter) {
        return m_Enabled ? OrcaCrowd::AddObstacle(parameter) : nullptr;
    }
    void AddRaycast(const RaycastParameter& parameter) {
        if (m_Enabled) OrcaCrowd::AddRaycast(parameter);
    }
    std::shared_ptr<Obstacle> AddStaticObstacle(const ObstacleGroup::Points& points, float thickness) {
        return m_orca.StaticObstacles.AddObstacle(points, thickness);
    }
    void RemoveStaticObstacle(const std::shared_ptr<Obstacle>& obstacle) { m_orca.StaticObstacles.Remove(obstacle); }

    // For each frame: before the battle world's update, and after it.
    void Schedule(float delta);
    bool TryComplete() { return m_orca.TryComplete(); }

private:
    bool m_Enabled = false;
    EntityOrca m_orca;
};

// The two crowds: the player's soldiers, and the monsters. They don't avoid each other.
template <InfluenceMode Side>
struct OrcaController {
    static EntityOrcaController& Instance() {
        static EntityOrcaController controller;
        return controller;
    }
    static void Initialize() { Instance().Initialize(); }
    static void Exit() { Instance().Exit(); }
};
using OrcaFriendController = OrcaController<InfluenceMode::Friend>;
using OrcaOpponentController = OrcaController<InfluenceMode::Opponent>;

}  // namespace Varnok
