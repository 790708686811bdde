/*
 * Keeps walls as lists of points and turns them into the flat corner array and tree that agents
 * search. The provider's Prepare copies the corners, and the job then works out directions and
 * builds the tree, in that order. A change counter in the group lets a pass skip this work when
 * the list is the same.
 */
#include "game/World/Avoidance/Obstacles.h"

#include "game/World/Avoidance/OrcaLineUtils.h"

namespace Varnok {

std::shared_ptr<Obstacle> ObstacleGroup::Add(const Points& vertices, bool inverse) {
    const auto obstacle = std::make_shared<Obstacle>();
    for (const Engine::Vector3& point : vertices) obstacle->Add(point);
    // Turning the order round swaps the solid side of the wall.
    if (inverse) obstacle->Reverse();
    Add(obstacle);
    return obstacle;
}

std::shared_ptr<Obstacle> ObstacleGroup::AddObstacle(const Points& vertices, float thickness) {
    const auto obstacle = Add(vertices);
    obstacle->thickness = thickness;
    const auto [low, high] =
        std::minmax_element(vertices.begin(), vertices.end(), [](auto a, auto b) { return a.y < b.y; });
    // An empty list still gives an obstacle in the group, with its default height and baseline.
    if (low == vertices.end()) return obstacle;
    // The span reaches down by its own length: points between y 2 and 5 give height 6 and baseline
    // -1, so it covers -1 to 5.
    obstacle->height = (high->y - low->y) * 2;
    obstacle->baseline = low->y - (high->y - low->y);
    return obstacle;
}

void ObstacleGroup::Add(const std::shared_ptr<Obstacle>& obstacle) {
    if (std::find(m_Obstacles.begin(), m_Obstacles.end(), obstacle) != m_Obstacles.end()) return;
    m_Obstacles.push_back(obstacle);
    ++m_changes;
}

void ObstacleGroup::Remove(const std::shared_ptr<Obstacle>& obstacle) {
    if (std::erase(m_Obstacles, obstacle) > 0) ++m_changes;
}

void ObstacleGroup::Clear() {
    m_Obstacles.clear();
    ++m_changes;
}

void ObstacleField::Fill(const ObstacleGroup& group, AxisPair plane) {
    Vertices.clear();
    for (int k = 0; k < group.GetCount(); ++k) {
        const Obstacle& obstacle = *group.GetObstacle(k);
        const int first = static_cast<int>(Vertices.size()), last = first + obstacle.GetCount() - 1;
        for (int i = first; i <= last; ++i) {
            ObstacleVertexData& vertex = Vertices.emplace_back();
            vertex.convex = obstacle.GetCount() == 2;  // both ends of a line point outwards
            vertex.info = k;
            // Indices count through the whole array. After a wall of 4 points, one of 3 takes 4 to
            // 6, and corner 6 leads back to 4, or to itself on an open line.
            vertex.next = i < last ? i + 1 : obstacle.edge ? i : first;
            vertex.prev = i > first ? i - 1 : obstacle.edge ? i : last;
            vertex.pos = Project(plane, obstacle.GetVertex(i - first)->position);
        }
    }
}

void ObstacleField::Orient() {
    for (ObstacleVertexData& vertex : Vertices) {
        const ObstacleVertexData& next = Vertices[static_cast<size_t>(vertex.next)];
        const ObstacleVertexData& prev = Vertices[static_cast<size_t>(vertex.prev)];
        vertex.convex = vertex.convex || OrcaLineUtils::LeftOf(prev.pos, vertex.pos, next.pos) >= 0;
        vertex.dir = Engine::Normalize(next.pos - vertex.pos);
    }
}

void ObstacleField::BuildTree() {
    Tree.Items.clear();
    for (size_t i = 0; i < Vertices.size(); ++i) {
        // The last corner of an open line is its own next, so its side is a single point.
        const Engine::Vector2 end = Vertices[static_cast<size_t>(Vertices[i].next)].pos;
        Tree.Items.push_back({Vertices[i].pos, end, static_cast<int32_t>(i)});
    }
    Tree.Build();
}

void ObstacleKdTreeJob::Execute() const {
    if (!field) return;
    field->Orient();
    field->BuildTree();
}

void ObstacleProvider::Prepare(ObstacleKdTreeJob& job, float) {
    int points = 0;
    // Copied in each pass, even if the corners are kept, so a changed thickness or
    // collisionEnabled counts at once.
    m_field.Infos.clear();
    for (int k = 0; k < m_Obstacles.GetCount(); ++k) {
        m_field.Infos.push_back(*m_Obstacles.GetObstacle(k));
        points += m_Obstacles.GetObstacle(k)->GetCount();
    }
    const std::array seen{m_Obstacles.Changes(), points, static_cast<int>(m_Plane)};
    // The new state is stored in either case. The counter of a group starts at 1 and m_seen at 0,
    // so the first pass always fills the field.
    if (std::exchange(m_seen, seen) == seen && !MayMove()) return;
    m_field.Fill(m_Obstacles, m_Plane);
    job.field = &m_field;
}

}  // namespace Varnok
