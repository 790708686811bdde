#pragma once

#include <optional>

#include "game/World/Avoidance/EntityAgent.h"
#include "game/World/Avoidance/OrcaLinesJob.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/MapObstacles.h"

// One pass of the avoidance: agents and obstacles are copied, workers find each agent's way, and its unit is moved.
namespace Varnok {

using EntityAgentGroup = VertexGroup<EntityAgent>;

struct AgentKdTreeJob {
    AgentField* field = nullptr;
    void Execute() const { field->BuildTree(); }
};

class EntityAgentProvider final : public Processor<AgentKdTreeJob> {
public:
    EntityAgentProvider(const EntityAgentGroup& group, const AxisPair& plane) : m_Agents(group), m_Plane(plane) {}
    AgentField& GetField() { return m_field; }
    // Those of this pass, whoever has left the group meanwhile.
    const std::vector<std::shared_ptr<EntityAgent>>& GetLockedAgents() const { return m_LockedAgents; }

private:
    void InternalLock() override {
        if (m_LockedAgents == m_Agents.GetVertices()) return;
        m_LockedAgents = m_Agents.GetVertices();
        m_field.Tree.Items.clear();  // no pass depends on who was there before
    }
    void Prepare(AgentKdTreeJob& job, float delta) override;

    const EntityAgentGroup& m_Agents;
    const AxisPair& m_Plane;
    AgentField m_field;
    std::vector<std::shared_ptr<EntityAgent>> m_LockedAgents;
};

class EntityOrcaLines final : public ParallelProcessor<OrcaLinesJob> {
public:
    EntityOrcaLines() : ParallelProcessor(5) {}
    const std::vector<AgentDataResult>& GetResults() const { return m_Results; }

private:
    int Prepare(OrcaLinesJob& job, float delta) override;
    std::vector<AgentDataResult> m_Results;
};

// An agent in the world. Apart from AgentData, which other cores read: writing there again would take its memory back
// from each of them.
struct AgentPlace {
    Engine::Vector3 worldPosition, worldVelocity;
};

// Puts the results into the world: with their depth, outside of the map's rectangles and within its move range.
struct EntityOrcaApplyJob {
    AxisPair plane = AxisPair::XY;
    const std::vector<AgentDataResult>* inputResults = nullptr;
    const std::vector<AgentData>* agents = nullptr;
    std::vector<AgentPlace>* places = nullptr;
    const std::vector<std::optional<LayerAutoYZComponent>>* layerData = nullptr;
    const std::vector<RectObstacle>* mRectObstacles = nullptr;
    MoveRange mMoveRange;

    void Execute(int index) const;
};

class EntityOrcaApply final : public ParallelProcessor<EntityOrcaApplyJob> {
public:
    explicit EntityOrcaApply(const AxisPair& plane) : m_Plane(plane) {}
    // While it is off, passes change nothing. On from a battle's beginning to its end.
    static inline bool msEnable = true;
    static void Enable(bool enable) { msEnable = enable; }

private:
    int Prepare(EntityOrcaApplyJob& job, float delta) override;
    void Apply(EntityOrcaApplyJob& job) override;

    const AxisPair& m_Plane;
    float m_timestep = 0;
    // Copies: the world goes on while the job runs.
    std::vector<AgentPlace> m_places;
    std::vector<std::optional<LayerAutoYZComponent>> m_layers;
    std::vector<RectObstacle> m_rectObstacles;
};

// A crowd, and how its passes begin; what becomes of the results is up to the deriving class.
class OrcaChain : public ProcessorChain {
public:
    AxisPair Plane = AxisPair::XY;
    EntityAgentGroup Agents;
    ObstacleGroup StaticObstacles, DynamicObstacles;

protected:
    OrcaChain();

private:
    StaticObstacleProvider m_StaticObstacles{StaticObstacles, Plane};
    DynamicObstacleProvider m_DynamicObstacles{DynamicObstacles, Plane};
    EntityAgentProvider m_Agents{Agents, Plane};
    EntityOrcaLines m_OrcaLines;
};

class EntityOrca final : public OrcaChain {
public:
    EntityOrca() { Add(m_OrcaApply); }
    ~EntityOrca() override { DisposeAll(); }

private:
    EntityOrcaApply m_OrcaApply{Plane};
};

}  // namespace Varnok
