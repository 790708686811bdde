/*
 * Turns the wishes of a mind, to walk, stand or come near, into orders for the unit's agent in the
 * avoidance. A Walker reads speed and place once, when it is made, and its later calls reckon with
 * those, so it is meant for one decision and not to be kept. The orders are written straight into
 * the agent and stay until the next one.
 */
#include "game/DuveDez/AI/Minds/Walking.h"

#include "engine/Ecs/Transforms.h"
#include "game/DuveDez/Varnok/Entities/EntityCommonManager.h"
#include "game/DuveDez/Varnok/Entities/UnitTags.h"
#include "game/DuveDez/Varnok/Movement/MovementComponents.h"
#include "game/DuveDez/Varnok/Units/UnitComponents.h"
#include "game/DuveDez/Varnok/World/RemovalTags.h"
#include "game/DuveDez/VK_Battle/Records/LifeMarks.h"

namespace AI {

using namespace Varnok;
using Manager = EntityCommonManager;
using Engine::LocalTransform, Engine::Vector2, Engine::Vector3;

std::optional<float> DistanceBetween(Engine::Entity one, Engine::Entity other) {
    LocalTransform from, to;
    if (!Manager::QueryComponent(one, from) || !Manager::QueryComponent(other, to)) return std::nullopt;
    // Depth is left out: from (0, 0, 5) to (3, 4, 9) it is 5.
    return glm::distance(Vector2(from.Position), Vector2(to.Position));
}

Walker::Walker(Entity unit) : m_unit(unit) {
    SpeedComponent speed;
    LocalTransform place;
    if (!Manager::QueryComponent(unit, speed, place)) return;
    m_agent = OrcaUtils::FindAgent(unit);
    m_speed = speed.currentMove;
    m_place = place.Position;
}

void Walker::Stand() const {
    if (m_agent) m_agent->movable = false;
}

void Walker::Walk(Vector3 way) const {
    if (!m_agent) return;
    constexpr float Far = 100;  // the crowd doesn't carry who flies above it: he is sent somewhere
    // A flier at (2, 3) with the way (0.6, 0.8) is sent to (62, 83) at full speed; a way half as
    // long halves both the speed and the stretch. Anyone else keeps the extra speed that he had.
    if (m_agent->ignoreDynamic)
        m_agent->moveData = {EMoveState::eMoveToTarget, Vector2(m_place + way * Far), m_speed * glm::length(way)};
    else
        m_agent->moveData = {EMoveState::eNormal, {}, m_agent->moveData.extSpeed};
    m_agent->prefVelocity = Vector3(way.x, way.y, 0) * m_speed;
    m_agent->movable = true;
}

bool Walker::GoNear(Vector3 goal, float distance) const {
    // Counts as arrived, so that a mind doesn't wait forever for a unit that can't walk.
    if (!m_agent) return true;
    const Vector3 way(goal.x - m_place.x, goal.y - m_place.y, 0);
    // Compares squares, which saves the root. A way of length zero passes as there, so Normalize
    // isn't given one.
    const bool isThere = glm::dot(way, way) <= distance * distance;
    if (isThere)
        Stand();
    else
        Walk(Engine::Normalize(way));
    return isThere;
}

bool Walker::GoToTarget(float distance) const {
    TargetComponent target;
    LocalTransform place;
    // A target that is missing, dead, a ghost or about to be removed also counts as reached, and
    // the agent then gets no new order.
    const bool isAlive = Manager::QueryComponent(m_unit, target) && Manager::QueryComponent(target.entity, place)
                         && !Manager::HasTag<VK_Battle::HPZeroTag>(target.entity)
                         && !Manager::HasTag<GhostTag>(target.entity) && !Manager::HasTag<RemoveTag>(target.entity);
    return !isAlive || GoNear(place.Position, distance);
}

void Walker::HoldAt(Vector2 place) const {
    if (!m_agent) return;
    // Both are needed: he is no longer moved by the crowd, and the position is set outright.
    m_agent->movable = false;
    m_agent->moveData = {EMoveState::eSetPosition, place, 0};
}

}  // namespace AI
