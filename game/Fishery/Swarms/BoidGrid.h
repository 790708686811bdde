#pragma once

#include "engine/Core/Enum.h"
#include "engine/Ecs/Transforms.h"

namespace Varnok {

// The plane in which a flock moves.
ENGINE_ENUM(BoidMovementAxis, int32_t, XYZ = 0, XY = 1, XZ = 2, YZ = 3)
Engine::Vector3 InPlane(BoidMovementAxis plane, Engine::Vector3 v);

// Grows from a trace to what a flock wants, slowly at first.
class SmoothDistance {
public:
    float Tick(float intended);  // once a frame
private:
    float m_RealDistance = 0.1f, m_SmoothRate = 10;
};

// Who is near whom, in all flocks of one kind and for one frame. Space is cut into cubes, and each member looks only at
// what those in its cube have in common: so the work for a member is the same in any crowd.
class BoidGrid {
    using Vector3 = Engine::Vector3;

public:
    struct Flock {
        BoidMovementAxis Plane = BoidMovementAxis::XYZ;
        float NeighbourDistance = 1;  // the edge of its cubes
        float ObstacleDistance = 0;   // how near it comes to an obstacle
        std::vector<Vector3> Obstacles{};
    };
    struct Way {
        Vector3 Heading;    // of the member now
        Vector3 Wanted;     // off the others, where they go, and to the target
        Vector3 Avoidance;  // out of the way of an obstacle
        bool IsNearObstacle = false;
    };

    // Then Put each member, from jobs if you like, then Merge.
    void Begin(std::vector<Flock> flocks, int members);
    void Put(int member, int flock, const Engine::LocalTransform& place);
    void Merge();
    Way Steer(int member, Vector3 target) const;

private:
    struct Member {
        Vector3 Position, Heading;  // in the plane of the flock
        uint32_t Cube = 0;
        int32_t Flock = 0, Cell = 0;
    };
    // A cube with somebody in it.
    struct Cell {
        Vector3 Positions{}, Headings{};  // summed up
        float Count = 0;
        uint32_t Cube = 0;
        int32_t Flock = 0, Obstacle = -1;  // the nearest, when it is too near
    };
    int32_t CellOf(const Member& member);

    std::vector<Flock> m_flocks;
    std::vector<Member> m_members;
    std::vector<Cell> m_cells;     // in the order of their first members
    std::vector<int32_t> m_slots;  // where a cube finds its cell, or the next free place
};

}  // namespace Varnok
