/*
 * Casts rays against agents and walls within a flat plane and writes the hits back into the rays.
 * For each ray Cast builds one Look, clears the old results and passes it the groups that the
 * filter names. A wall that is hit shortens the stretch on which later walls are tested. Agents
 * are measured over the whole distance of the ray, so a hit agent may stand behind a hit wall.
 */
#include "game/World/Avoidance/Raycasts.h"

#include "game/Basics/Utilities/EcsUtils.h"
#include "game/Basics/Utilities/RandomUtils.h"

namespace Varnok {

using Engine::Vector2, Engine::Vector3;

namespace {

float Cross(Vector2 a, Vector2 b) {
    return a.x * b.y - a.y * b.x;
}

// How far a ray has to go to a circle; more than any distance when it passes by.
float DistanceTo(Vector2 centre, float radius, Vector2 from, Vector2 direction) {
    const Vector2 way = centre - from;
    // `direction` must have length 1, so that both products are distances. A centre 5 ahead and 3
    // aside with radius 5 gives half = 25 - 9 = 16, and the ray enters after 5 - 4 = 1.
    const float along = glm::dot(way, direction), aside = Cross(direction, way);
    const float half = radius * radius - aside * aside;
    if (half < 0 || along + std::sqrt(half) < 0) return std::numeric_limits<float>::infinity();
    // Negative when the ray starts inside the circle, which counts as a hit at 0.
    return std::max(along - std::sqrt(half), 0.0f);
}

class Look {
public:
    Look(Raycast& ray, AxisPair plane)
        : m_ray(ray),
          m_plane(plane),
          m_from(Project(plane, ray.position)),
          m_direction(Engine::Normalize(Project(plane, ray.direction))) {}

    void ForAgents(const VertexGroup<EntityAgent>& agents) {
        float nearest = m_ray.distance;
        for (const auto& agent : agents.GetVertices()) {
            if (!IsSeen(agent->layerOccupation, m_ray.layerIgnore)) continue;
            const float distance = DistanceTo(Project(m_plane, agent->position), agent->radius, m_from, m_direction);
            if (distance > nearest) continue;
            nearest = distance;
            m_ray.hitAgent = agent;
        }
        // Relies on Cast having cleared hitAgent, or an old hit would get a new location.
        if (m_ray.hitAgent) m_ray.hitAgentLocation = At(m_from + m_direction * nearest);
    }

    void ForWalls(const ObstacleGroup& walls) {
        for (int i = 0; i < walls.GetCount(); ++i) {
            const auto& wall = walls.GetObstacle(i);
            if (!IsSeen(wall->layerOccupation, m_ray.layerIgnore)) continue;
            const int corners = wall->GetCount();
            // An edge is open: 4 corners make 3 sides. Otherwise a fourth side runs back to the
            // first corner.
            for (int k = 0; k < (wall->edge ? corners - 1 : corners); ++k) {
                const Segment2D side{Project(m_plane, wall->GetVertex(k)->position),
                                     Project(m_plane, wall->GetVertex((k + 1) % corners)->position)};
                Vector2 place;
                // A side from (0, 0) to (1, 0) turns its front to a ray going towards (0, 1), as 1
                // * 1 - 0 * 0 = 1.
                const bool isFront = Cross(side.b - side.a, m_direction) > 0;
                if ((!isFront && !m_ray.twoSided) || !Segment2D{m_from, m_end}.IsIntersecting(side, place)) continue;
                m_end = place;  // what lies behind counts no more
                m_ray.hitObstacle = wall;
                m_ray.hitObstacleLocation = At(place);
            }
        }
    }

private:
    Vector3 At(Vector2 place) const { return Unproject(m_plane, place, m_ray.position); }

    Raycast& m_ray;
    const AxisPair m_plane;
    const Vector2 m_from, m_direction;
    // Has to be declared below the members it is computed from, as they are initialized in the
    // order of declaration.
    Vector2 m_end = m_from + m_direction * m_ray.distance;
};

}  // namespace

Raycast& RaycastGroup::Add(Vector3 origin, Vector3 direction, float distance, int filter) {
    Raycast& ray = *VertexGroup::Add(origin);
    ray.direction = direction;
    ray.distance = distance;
    ray.filter = filter;
    return ray;
}

Raycast& RaycastGroup::Add(const RaycastParameter& parameter, AxisPair plane) {
    const auto draw = [](Vector2 min, Vector2 max) {
        // Drawn in a statement of its own, since the order in which arguments are evaluated is
        // unspecified.
        const float first = RandomUtils::GetRandomFloat(min.x, max.x);
        return Vector2(first, RandomUtils::GetRandomFloat(min.y, max.y));
    };
    const Vector2 origin = draw(parameter.rangeMin, parameter.rangeMax);
    const Vector2 direction = Engine::Normalize(draw({-1, -1}, {1, 1}));
    return Add(Unproject(plane, origin, {}), Unproject(plane, direction, {}), parameter.distance);
}

void RaycastGroup::Cast(AxisPair plane, const VertexGroup<EntityAgent>& agents, const ObstacleGroup& staticObstacles,
                        const ObstacleGroup& dynamicObstacles) const {
    for (const auto& ray : GetVertices()) {
        Look look(*ray, plane);
        // Cleared whatever the filter says, so that no hit of an earlier cast remains.
        ray->hitAgent = nullptr;
        ray->hitObstacle = nullptr;
        ray->hitAgentLocation = ray->hitObstacleLocation = {};
        if (ray->filter & Raycast::Agents) look.ForAgents(agents);
        if (ray->filter & Raycast::ObstacleStatic) look.ForWalls(staticObstacles);
        // The same Look as for the static walls, whose hit has already shortened the ray.
        if (ray->filter & Raycast::ObstacleDynamic) look.ForWalls(dynamicObstacles);
    }
}

}  // namespace Varnok
