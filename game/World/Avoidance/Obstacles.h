#pragma once

#include "game/World/Avoidance/KdTree.h"
#include "game/World/Avoidance/Processors.h"
#include "game/World/Avoidance/VertexGroup.h"

namespace Varnok {

struct ObstacleInfo {
    bool collisionEnabled = true;
    bool edge = false;  // an open line: nothing leads from the last point to the first
    OrcaLayer layerOccupation = OrcaLayer::Any;
    float thickness = 0;  // agents keep this much more away
    float height = 1, baseline = 0;
};

// A wall: its points in order. The solid lies on the left of each side, so counter-clockwise ones keep agents out. An
// agent sees a side only from its right.
class Obstacle : public VertexGroup<Vertex>, public ObstacleInfo {};

class ObstacleGroup {
public:
    using Points = std::vector<Engine::Vector3>;

    // `inverse` takes the points from the last to the first.
    std::shared_ptr<Obstacle> Add(const Points& vertices, bool inverse = false);
    // Its height comes from the points.
    std::shared_ptr<Obstacle> AddObstacle(const Points& vertices, float thickness);
    void Add(const std::shared_ptr<Obstacle>& obstacle);  // once
    void Remove(const std::shared_ptr<Obstacle>& obstacle);
    void Clear();
    int GetCount() const { return static_cast<int>(m_Obstacles.size()); }
    const std::shared_ptr<Obstacle>& GetObstacle(int index) const { return m_Obstacles.at(static_cast<size_t>(index)); }

    // Grows with every change of the list.
    int Changes() const { return m_changes; }

private:
    std::vector<std::shared_ptr<Obstacle>> m_Obstacles;
    int m_changes = 1;
};

// A corner of an obstacle, and the side from it to the next.
struct ObstacleVertexData {
    bool convex = true;
    int32_t info = 0;            // of its obstacle
    int32_t next = 0, prev = 0;  // corners; the ends of an open line name themselves
    Engine::Vector2 pos;
    Engine::Vector2 dir;  // of the side; zero where it has no length
};

// The obstacles of a group as agents find them.
struct ObstacleField {
    struct Side {
        Engine::Vector2 position, end;
        int32_t vertex;
        Engine::Vector2 Min() const { return glm::min(position, end); }
        Engine::Vector2 Max() const { return glm::max(position, end); }
    };

    std::vector<ObstacleInfo> Infos;
    std::vector<ObstacleVertexData> Vertices;
    KdTree<Side> Tree;

    void Fill(const ObstacleGroup& group, AxisPair plane);
    void Orient();  // directions, and which corners point outwards
    void BuildTree();
};

struct ObstacleKdTreeJob {
    ObstacleField* field = nullptr;  // none: nothing has changed
    void Execute() const;
};

// Turns a group into a field when something has changed.
class ObstacleProvider : public Processor<ObstacleKdTreeJob> {
public:
    ObstacleProvider(const ObstacleGroup& group, const AxisPair& plane) : m_Obstacles(group), m_Plane(plane) {}
    const ObstacleField& GetField() const { return m_field; }

protected:
    void Prepare(ObstacleKdTreeJob& job, float delta) override;
    virtual bool MayMove() const { return false; }

private:
    const ObstacleGroup& m_Obstacles;
    const AxisPair& m_Plane;
    ObstacleField m_field;
    std::array<int, 3> m_seen{};  // what the field was made of
};

// Those that stay where they are: when a point moves, nothing notices.
class StaticObstacleProvider final : public ObstacleProvider {
    using ObstacleProvider::ObstacleProvider;
};
// Those that move.
class DynamicObstacleProvider final : public ObstacleProvider {
    using ObstacleProvider::ObstacleProvider;
    bool MayMove() const override { return true; }
};

}  // namespace Varnok
