#include "game/World/Avoidance/OrcaLinesJob.h"

#include "engine/Core/Random.h"

namespace Varnok {
namespace {

using Engine::Vector2, Engine::Jobs::Scratch, glm::dot;
using Lines = OrcaLineUtils::Lines;
using Spot = AgentField::Spot;

constexpr auto Det = &OrcaLineUtils::Det;

// Something near: an agent's spot or an obstacle's corner.
struct OrcaDVP {
    float distSq;
    int32_t index;
};
using Neighbours = std::vector<OrcaDVP>;

// Finds the nearest among many, in order, the first of those that are equally near. Who is near is as good as random,
// so that the processor would guess wrong at each branch: there are hardly any.
class Nearest {
public:
    void Begin(const std::vector<Spot>& all, size_t most, float rangeSq) {
        m_all = all.data();
        m_most = most;
        RangeSq = rangeSq;
        m_count = 0;
        m_shown.resize(2 * most + KdTree<Spot>::MAX_LEAF_SIZE);
        m_ranks.resize(m_shown.size());
    }
    template <class F>
    void Show(std::span<const Spot> some, Vector2 from, F&& counts) {
        if (m_count + some.size() > m_shown.size()) Choose();
        OrcaDVP* next = m_shown.data() + m_count;
        const float rangeSq = RangeSq;
        for (const Spot& spot : some) {
            const Vector2 away = spot.position - from;
            *next = {dot(away, away), static_cast<int32_t>(&spot - m_all)};
            next += counts(spot) & (next->distSq < rangeSq);
        }
        m_count = static_cast<size_t>(next - m_shown.data());
    }
    std::span<const OrcaDVP> End() {
        Choose();
        return {m_chosen.data(), m_count};
    }

    float RangeSq = 0;  // what is further away doesn't count

private:
    void Choose() {
        std::fill_n(m_ranks.begin(), m_count, 0);
        for (size_t i = 1; i < m_count; ++i) {
            size_t rank = i;
            for (size_t j = 0; j < i; ++j) {
                const bool isNearer = m_shown[i].distSq < m_shown[j].distSq;
                rank -= isNearer;
                m_ranks[j] += isNearer;
            }
            m_ranks[i] = rank;
        }
        m_chosen.resize(m_shown.size());
        for (size_t i = 0; i < m_count; ++i) m_chosen[m_ranks[i]] = m_shown[i];
        if (m_count < m_most) return;
        m_count = m_most;
        RangeSq = m_chosen[m_most - 1].distSq;
        std::copy_n(m_chosen.begin(), m_most, m_shown.begin());
    }

    const Spot* m_all = nullptr;
    size_t m_most = 0, m_count = 0;
    std::vector<OrcaDVP> m_shown, m_chosen;
    std::vector<size_t> m_ranks;
};

struct Memory {
    Lines lines;
    Neighbours sides;
    Nearest others;
    float reachSq = std::numeric_limits<float>::infinity();  // of the last agent's neighbours
};
Scratch<Memory> s_memory;

Vector2 Perpendicular(Vector2 v) {
    return {-v.y, v.x};
}

// --- Other agents

// Where two stand on one spot, the one with the lower number goes this way and the other the opposite one.
Vector2 WayApart(int32_t lower) {
    Engine::XorShift32 random((static_cast<uint32_t>(lower) + 1) * 167160769u);
    const float angle = random.Float(0, 2 * Engine::Pi);
    return {std::cos(angle), std::sin(angle)};
}

OrcaLine LineOf(const AgentData& agent, int32_t number, const Spot& other, float inverseTime, float inverseStep) {
    Vector2 to = other.position - agent.position;
    const Vector2 velocity = agent.velocity - other.velocity;
    const float distSq = dot(to, to), radius = agent.radius + other.radius;
    if (distSq > radius * radius) {
        const Vector2 w = velocity - inverseTime * to;
        const float lengthSq = dot(w, w), towards = dot(w, to);
        if (towards >= 0 || towards * towards <= radius * radius * lengthSq) {
            // They would meet on the way: past him on the nearer side.
            const float leg = std::sqrt(distSq - radius * radius);
            const Vector2 dir = Det(to, w) > 0
                                    ? Vector2(to.x * leg - to.y * radius, to.x * radius + to.y * leg) / distSq
                                    : -Vector2(to.x * leg + to.y * radius, -to.x * radius + to.y * leg) / distSq;
            return {dir, agent.velocity + 0.5f * (dot(velocity, dir) * dir - velocity)};
        }
        // They would meet at the end of the time.
        const float length = std::sqrt(lengthSq);
        const Vector2 away = w / length;
        return {-Perpendicular(away), agent.velocity + 0.5f * (radius * inverseTime - length) * away};
    }
    // They overlap, and part within this step.
    const Vector2 w = velocity - inverseStep * to;
    const float length = std::sqrt(dot(w, w));
    const Vector2 away = distSq > 0 && length > 0 ? w / length
                         : number < other.agent   ? WayApart(number)
                                                  : -WayApart(other.agent);
    return {-Perpendicular(away), agent.velocity + 0.5f * (radius * inverseStep - length) * away};
}

// --- Obstacles

class ObstacleLines {
public:
    ObstacleLines(const AgentData& agent, Lines& lines)
        : m_agent(agent), m_lines(lines), m_inverseTime(1 / agent.timeHorizonObst) {}

    void Add(const ObstacleField& field, Neighbours& nearest) const {
        nearest.clear();
        const float range = m_agent.radius + m_agent.maxSpeed * m_agent.timeHorizonObst;
        float rangeSq = range * range;
        field.Tree.Near(m_agent.position, rangeSq, [&](std::span<const ObstacleField::Side> near) {
            for (const ObstacleField::Side& side : near) {
                if (!Sees(field.Infos[At(field.Vertices[At(side.vertex)].info)])) continue;
                const float distSq = OrcaLineUtils::DistSqPointLineSegment(side.position, side.end, m_agent.position);
                if (distSq < rangeSq && OrcaLineUtils::LeftOf(side.position, side.end, m_agent.position) < 0)
                    nearest.insert(std::ranges::upper_bound(nearest, distSq, {}, &OrcaDVP::distSq),
                                   {distSq, side.vertex});
            }
        });
        for (const OrcaDVP& side : nearest) Add(field, field.Vertices[At(side.index)]);
    }

private:
    static size_t At(int32_t index) { return static_cast<size_t>(index); }

    bool Sees(const ObstacleInfo& info) const {
        return info.collisionEnabled && IsSeen(info.layerOccupation, m_agent.layerIgnore)
               && m_agent.baseline <= info.baseline + info.height && m_agent.baseline + m_agent.height >= info.baseline;
    }

    // The tangents from the agent to a corner with the radius around it.
    static Vector2 Leg(Vector2 to, float radius, bool isLeft) {
        const float distSq = dot(to, to), leg = std::sqrt(std::max(distSq - radius * radius, 0.0f));
        const float side = isLeft ? radius : -radius;
        return Vector2(to.x * leg - to.y * side, to.x * side + to.y * leg) / distSq;
    }

    void Add(const ObstacleField& field, const ObstacleVertexData& side) const {
        const ObstacleVertexData *left = &side, *right = &field.Vertices[At(side.next)];
        const float radius = m_agent.radiusObst + field.Infos[At(side.info)].thickness;
        const float radiusSq = radius * radius, cutRadius = radius * m_inverseTime;
        const Vector2 toLeft = left->pos - m_agent.position, toRight = right->pos - m_agent.position;

        // What an earlier line forbids altogether needs no other.
        for (const OrcaLine& line : m_lines)
            if (Det(m_inverseTime * toLeft - line.point, line.dir) - cutRadius >= -0.00001f
                && Det(m_inverseTime * toRight - line.point, line.dir) - cutRadius >= -0.00001f)
                return;

        // How far along the side the agent stands: 0 to 1 is beside it.
        const Vector2 along = right->pos - left->pos;
        const float s = -dot(toLeft, along) / dot(along, along);
        const Vector2 toLine = toLeft + s * along;
        const float distSqLine = dot(toLine, toLine);

        // It touches the obstacle: no step further in.
        if (s < 0 && dot(toLeft, toLeft) <= radiusSq) {
            if (left->convex) m_lines.push_back({Engine::Normalize(Perpendicular(toLeft)), {}});
            return;
        }
        if (s >= 1 && dot(toRight, toRight) <= radiusSq) {
            if (right->convex && Det(toRight, right->dir) >= 0)
                m_lines.push_back({Engine::Normalize(Perpendicular(toRight)), {}});
            return;
        }
        if (s >= 0 && s < 1 && distSqLine <= radiusSq) {
            m_lines.push_back({-left->dir, {}});
            return;
        }

        // The cone of velocities that lead into it. Seen from its end, a side is no more than a corner.
        Vector2 leftLeg, rightLeg;
        if ((s < 0 || s >= 1) && distSqLine <= radiusSq) {
            const ObstacleVertexData* corner = s < 0 ? left : right;
            if (!corner->convex) return;
            left = right = corner;
            const Vector2 to = corner->pos - m_agent.position;
            leftLeg = Leg(to, radius, true);
            rightLeg = Leg(to, radius, false);
        } else {
            leftLeg = left->convex ? Leg(toLeft, radius, true) : -left->dir;
            rightLeg = right->convex ? Leg(toRight, radius, false) : left->dir;
        }
        // A leg that would lead into the neighbouring side is that side's own business.
        const Vector2 before = -field.Vertices[At(left->prev)].dir, after = right->dir;
        const bool isLeftForeign = left->convex && Det(leftLeg, before) >= 0;
        const bool isRightForeign = right->convex && Det(rightLeg, after) <= 0;
        if (isLeftForeign) leftLeg = before;
        if (isRightForeign) rightLeg = after;

        // The nearest point of the cone's border to the velocity.
        const Vector2 leftCut = m_inverseTime * (left->pos - m_agent.position);
        const Vector2 rightCut = m_inverseTime * (right->pos - m_agent.position), cut = rightCut - leftCut;
        const Vector2 fromLeft = m_agent.velocity - leftCut, fromRight = m_agent.velocity - rightCut;
        const bool isCorner = left == right;
        const float t = isCorner ? 0.5f : dot(fromLeft, cut) / dot(cut, cut);
        const float tLeft = dot(fromLeft, leftLeg), tRight = dot(fromRight, rightLeg);
        const bool isRoundLeft = (t < 0 && tLeft < 0) || (isCorner && tLeft < 0 && tRight < 0);
        if (isRoundLeft || (t > 1 && tRight < 0)) {
            const Vector2 away = Engine::Normalize(isRoundLeft ? fromLeft : fromRight);
            m_lines.push_back({-Perpendicular(away), (isRoundLeft ? leftCut : rightCut) + cutRadius * away});
            return;
        }
        constexpr float Far = std::numeric_limits<float>::infinity();
        const auto distSq = [](Vector2 v) { return dot(v, v); };
        const float toCut = t < 0 || t > 1 || isCorner ? Far : distSq(fromLeft - t * cut);
        const float toLeftLeg = tLeft < 0 ? Far : distSq(fromLeft - tLeft * leftLeg);
        const float toRightLeg = tRight < 0 ? Far : distSq(fromRight - tRight * rightLeg);
        const auto add = [&](Vector2 dir, Vector2 from) {
            m_lines.push_back({dir, from + cutRadius * Perpendicular(dir)});
        };
        if (toCut <= toLeftLeg && toCut <= toRightLeg)
            add(-left->dir, leftCut);
        else if (toLeftLeg <= toRightLeg) {
            if (!isLeftForeign) add(leftLeg, leftCut);
        } else if (!isRightForeign)
            add(-rightLeg, rightCut);
    }

    const AgentData& m_agent;
    Lines& m_lines;
    const float m_inverseTime;
};

}  // namespace

void AgentField::BuildTree() {
    auto& spots = Tree.Items;
    if (spots.size() != Agents.size()) {
        spots.resize(Agents.size());
        for (size_t i = 0; i < spots.size(); ++i) spots[i].agent = static_cast<int32_t>(i);
    }
    // Of the same agents, they lie as the last pass has sorted them, which is nearly right still.
    for (Spot& spot : spots) {
        const AgentData& agent = Agents[static_cast<size_t>(spot.agent)];
        spot = {agent.position,
                agent.velocity,
                agent.radius,
                agent.baseline,
                agent.baseline + agent.height,
                agent.collisionEnabled ? agent.layerOccupation : OrcaLayer::None,
                spot.agent};
    }
    Tree.Build();
}

void OrcaLinesJob::Execute(int index) const {
    const int32_t number = agents->Tree.Items[static_cast<size_t>(index)].agent;
    (*results)[static_cast<size_t>(number)] = Move(agents->Agents[static_cast<size_t>(number)], number);
}

AgentDataResult OrcaLinesJob::Move(const AgentData& agent, int32_t number) const {
    const auto& [state, param, speed] = agent.moveData;
    switch (state) {
        case EMoveState::eRush: return {agent.position + param * agent.maxSpeed * deltaTime, {}};
        case EMoveState::eSetPosition: return {param, {}};
        case EMoveState::eMoveToTarget: {
            if (!agent.movable) return {agent.position, {}};
            const float distance = glm::distance(agent.position, param), step = speed * timestep;
            return {distance <= step + 0.1f ? param : agent.position + (param - agent.position) * (step / distance),
                    {}};
        }
        case EMoveState::eFly: return {agent.position + param * speed * timestep, agent.velocity};
        case EMoveState::eFlyByMoveParam:
            return {agent.position + agent.velocity * agent.maxSpeed * timestep, agent.velocity};
        default: break;
    }
    if (agent.ignoreDynamic) return {agent.position, {}};
    const Vector2 push = agent.externalForce * (deltaTime * 100);
    if (!agent.movable) return {agent.position + push, {}};
    if (!agent.navigationEnabled || agent.maxNeighbors <= 0) return {agent.position, agent.velocity};
    const Vector2 velocity = Solve(agent, number);
    return {agent.position + timestep * velocity + push, velocity};
}

Vector2 OrcaLinesJob::Solve(const AgentData& agent, int32_t number) const {
    auto& [lines, sides, others, reachSq] = s_memory.Mine();
    lines.clear();
    const ObstacleLines walls(agent, lines);
    for (const ObstacleField* field : obstacles) walls.Add(*field, sides);
    const size_t numObstLines = lines.size();

    const float range = agent.radius + agent.neighborDist;
    const float bottom = agent.baseline, top = agent.baseline + agent.height;
    const OrcaLayer ignored = agent.layerIgnore;
    const std::vector<Spot>& spots = agents->Tree.Items;
    const auto nearest = [&](float rangeSq) {
        others.Begin(spots, static_cast<size_t>(agent.maxNeighbors), rangeSq);
        agents->Tree.Near(agent.position, others.RangeSq, [&](std::span<const Spot> some) {
            others.Show(some, agent.position, [=](const Spot& other) {
                return (other.agent != number) & IsSeen(other.layers, ignored) & (bottom <= other.high)
                       & (top >= other.low);
            });
        });
        return others.End();
    };
    // As far as the last agent had to look, who was its neighbour, and further only if that wasn't enough.
    const float rangeSq = range * range;
    auto neighbours = nearest(std::min(1.5f * reachSq, rangeSq));
    if (neighbours.size() < static_cast<size_t>(agent.maxNeighbors) && 1.5f * reachSq < rangeSq)
        neighbours = nearest(rangeSq);
    reachSq = others.RangeSq;
    // In the first pass no time has gone by.
    const float inverseTime = 1 / agent.timeHorizon, inverseStep = timestep > 0 ? 1 / timestep : 0;
    for (const OrcaDVP& near : neighbours)
        lines.push_back(LineOf(agent, number, spots[static_cast<size_t>(near.index)], inverseTime, inverseStep));

    const auto nearestTo = [&, &lines = lines](Vector2 wanted) {
        Vector2 velocity;
        const size_t kept = OrcaLineUtils::LP2(lines, agent.maxSpeed, wanted, false, velocity);
        if (kept < lines.size()) OrcaLineUtils::LP3(lines, numObstLines, kept, agent.maxSpeed, velocity);
        return velocity;
    };
    // Who is slowed wants no more than he can, or he would seem to be held up.
    const float wish = glm::length(agent.prefVelocity);
    const Vector2 wanted = wish > agent.maxSpeed ? agent.prefVelocity * (agent.maxSpeed / wish) : agent.prefVelocity;
    const Vector2 velocity = nearestTo(wanted);
    // Who gets less than half of his way turns aside, the more the less he gets: to where he gives way already, else to
    // the right. Crowds that face each other would wait for ever, and so would who stands before a wall.
    const float speedSq = dot(wanted, wanted), lost = 1 - dot(velocity, wanted) / speedSq;
    if (!(speedSq > 0 && lost > 0.5f)) return velocity;
    const float angle = (Det(wanted, velocity) > 0.02f * speedSq ? 1 : -1) * 3 * (std::min(lost, 1.0f) - 0.5f);
    return nearestTo(std::cos(angle) * wanted + std::sin(angle) * Perpendicular(wanted));
}

}  // namespace Varnok
