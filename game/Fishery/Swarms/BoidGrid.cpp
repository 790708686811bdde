/*
 * Steers the members of flocks by sums over cubes of space instead of comparing members in pairs.
 * Begin takes the flocks, Put stores each member with a number for its cube, Merge gathers equal
 * numbers into cells and sums them up, and Steer compares a member with its cell. The calls must
 * keep this order. Put writes a single entry and Steer only reads, so many jobs can run either of
 * them at once, but not during Merge.
 */
#include "game/Fishery/Swarms/BoidGrid.h"

#include <bit>

#include "engine/Core/Time.h"
#include "engine/Jobs/Jobs.h"

namespace Varnok {

using Engine::Vector3;

Vector3 InPlane(BoidMovementAxis plane, Vector3 v) {
    if (plane == BoidMovementAxis::XY) v.z = 0;
    if (plane == BoidMovementAxis::XZ) v.y = 0;
    if (plane == BoidMovementAxis::YZ) v.x = 0;
    return v;
}

float SmoothDistance::Tick(float intended) {
    const float delta = Engine::Time::SmoothDelta();
    // With 5 intended and a frame of 0.02 seconds, the first step covers 0.02 / 10 of the gap: 0.1
    // becomes 0.1098. The rate then sinks from 10 towards 1, so later steps cover up to ten times
    // that share.
    m_RealDistance += (intended - m_RealDistance) * std::clamp(delta / m_SmoothRate, 0.0f, 1.0f);
    m_SmoothRate += std::clamp(delta, 0.0f, 1.0f) * (1 - m_SmoothRate);
    return m_RealDistance;
}

void BoidGrid::Begin(std::vector<Flock> flocks, int members) {
    m_flocks = std::move(flocks);
    // Members are stored flattened, so obstacles must be too, or the distances between them would
    // count the axis left out.
    for (Flock& flock : m_flocks)
        for (Vector3& obstacle : flock.Obstacles) obstacle = InPlane(flock.Plane, obstacle);
    // Keeps entries of the frame before, so each index has to be Put again before Merge.
    m_members.resize(static_cast<size_t>(members));
}

void BoidGrid::Put(int member, int flock, const Engine::LocalTransform& place) {
    const Flock& own = m_flocks[static_cast<size_t>(flock)];
    // Rounds down and not towards zero: with an edge of 5, 7.3 falls into cube 1 and -0.5 into
    // cube -1, not 0. The place is taken before flattening, so members apart on the axis left out
    // can be in different cubes.
    const Vector3 cube = glm::floor(place.Position / own.NeighbourDistance);
    // By way of a signed number, since converting a negative float straight to unsigned is
    // undefined.
    const auto part = [](float coordinate) { return static_cast<uint32_t>(static_cast<int32_t>(coordinate)); };
    m_members[static_cast<size_t>(member)] = {
        InPlane(own.Plane, place.Position), InPlane(own.Plane, Engine::Rotate(place.Rotation, Engine::Axis::Forward)),
        part(cube.x) * 0x4C7F6DD1u + part(cube.y) * 0x4822A3E9u + part(cube.z) * 0xAAC3C25Du + 0xD21D0945u, flock};
}

// Finds the cell for a cube and a flock, or makes it. A taken slot sends the search on to the next
// one, and the mask wraps it around, which needs a size that is a power of two.
int32_t BoidGrid::CellOf(const Member& member) {
    const size_t mask = m_slots.size() - 1;
    size_t slot = (member.Cube * 0x9E3779B9u >> 7) & mask;
    for (; m_slots[slot] >= 0; slot = (slot + 1) & mask) {
        const Cell& cell = m_cells[static_cast<size_t>(m_slots[slot])];
        // The flock is compared too, so flocks that cross in one cube don't mix.
        if (cell.Cube == member.Cube && cell.Flock == member.Flock) return m_slots[slot];
    }
    m_slots[slot] = static_cast<int32_t>(m_cells.size());
    m_cells.push_back({.Cube = member.Cube, .Flock = member.Flock});
    return m_slots[slot];
}

void BoidGrid::Merge() {
    m_cells.clear();
    // More than twice as many slots as members, so the search in CellOf meets a free one: 100
    // members ask for 201 and get 256.
    m_slots.assign(std::bit_ceil(2 * m_members.size() + 1), -1);
    for (Member& member : m_members) {
        member.Cell = CellOf(member);
        // Taken after CellOf, whose push_back may move the cells.
        Cell& cell = m_cells[static_cast<size_t>(member.Cell)];
        cell.Positions += member.Position;
        cell.Headings += member.Heading;
        ++cell.Count;
    }
    // The loop above runs alone because members share cells; here each job changes just its own
    // cell.
    Engine::Jobs::For(static_cast<int>(m_cells.size()), 64, [this](int index) {
        Cell& cell = m_cells[static_cast<size_t>(index)];
        const Flock& flock = m_flocks[static_cast<size_t>(cell.Flock)];
        const Vector3 middle = cell.Positions / cell.Count;
        // Starts at the limit, so Obstacle stays -1 unless one is nearer than ObstacleDistance to
        // the middle of the cell.
        float nearest = flock.ObstacleDistance * flock.ObstacleDistance;
        for (size_t i = 0; i < flock.Obstacles.size(); ++i) {
            const Vector3 way = flock.Obstacles[i] - middle;
            if (const float distance = glm::dot(way, way); distance < nearest) {
                nearest = distance;
                cell.Obstacle = static_cast<int32_t>(i);
            }
        }
    });
}

BoidGrid::Way BoidGrid::Steer(int member, Vector3 target) const {
    const auto& [position, heading, cube, number, cellNumber] = m_members[static_cast<size_t>(member)];
    const Cell& cell = m_cells[static_cast<size_t>(cellNumber)];
    const Flock& flock = m_flocks[static_cast<size_t>(number)];
    // The way from the middle of the cell, times the count: at 4, in a cell of 3 with the sum 6,
    // it is 12 - 6 = 6, away from the middle at 2. For a member alone it is zero.
    const Vector3 apart = Engine::Normalize(position * cell.Count - cell.Positions);
    const Vector3 together = Engine::Normalize(cell.Headings / cell.Count - heading);
    const Vector3 there = Engine::Normalize(InPlane(flock.Plane, target) - position);
    Way way{heading, Engine::Normalize(apart + together + 2.0f * there), {}, cell.Obstacle >= 0};
    if (way.IsNearObstacle) {
        const Vector3 obstacle = flock.Obstacles[static_cast<size_t>(cell.Obstacle)];
        // Leads to the rim around the obstacle, on the member's side: at 2 from it, with a
        // distance of 5, the way is 3 outwards.
        way.Avoidance = obstacle + Engine::Normalize(position - obstacle) * flock.ObstacleDistance - position;
    }
    return way;
}

}  // namespace Varnok
