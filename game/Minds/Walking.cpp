/*
 * Steers units by writing to their agent in the crowd, and answers where they and their targets
 * are. A Walker reads place and speed once, when it is made, so a new one is needed whenever these
 * have changed. GoToTarget builds on LivingTarget and GoNear, which either stands or walks.
 */
#include "game/Minds/Walking.h"

#include "engine/Ecs/Transforms.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/UnitComponents.h"

namespace AI {

using namespace Varnok;
using Manager = EntityCommonManager;
using Engine::LocalTransform, Engine::Vector2, Engine::Vector3;

// Measured on the ground, without z. None when either has no place.
std::optional<float> DistanceBetween(Engine::Entity one, Engine::Entity other) {
    LocalTransform from, to;
    if (!Manager::QueryComponent(one, from) || !Manager::QueryComponent(other, to)) return std::nullopt;
    return glm::distance(Vector2(from.Position), Vector2(to.Position));
}

// A unit without a target component keeps the empty default, which doesn't exist and so gives
// null.
Engine::Entity LivingTarget(Engine::Entity unit) {
    TargetComponent target;
    Manager::QueryComponent(unit, target);
    const bool isDead = !Manager::ExistEntity(target.entity) || Manager::HasTag<VK_Battle::HPZeroTag>(target.entity)
                        || Manager::HasTag<GhostTag>(target.entity) || Manager::HasTag<RemoveTag>(target.entity);
    return isDead ? Engine::Entity() : target.entity;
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

// Unlike Stand, this also drops the goal in the agent; only the extra speed is kept.
void Walker::Release() const {
    if (!m_agent) return;
    m_agent->moveData = {EMoveState::eNormal, {}, m_agent->moveData.extSpeed};
    m_agent->movable = false;
}

// The length of the way scales the speed: 0.5 walks at half of it.
void Walker::Walk(Vector3 way) const {
    if (!m_agent) return;
    Release();
    constexpr float Far = 100;  // the crowd doesn't carry who flies above it, so he is sent somewhere
    // From x = 5 with a way of (1, 0) the goal lies at x = 105.
    if (m_agent->ignoreDynamic)
        m_agent->moveData = {EMoveState::eMoveToTarget, Vector2(m_place + way * Far), m_speed * glm::length(way)};
    m_agent->prefVelocity = Vector3(way.x, way.y, 0) * m_speed;
    m_agent->movable = true;
}

// Without an agent it says that it is there, so that nobody waits for a unit that can't walk.
bool Walker::GoNear(Vector3 goal, float distance) const {
    if (!m_agent) return true;
    const Vector3 way(goal.x - m_place.x, goal.y - m_place.y, 0);
    // On the very spot this holds even for a distance of 0, so a way without length is never
    // normalized.
    const bool isThere = glm::dot(way, way) <= distance * distance;
    if (isThere)
        Stand();
    else
        Walk(Engine::Normalize(way));
    return isThere;
}

// True as well when there is no living target to go to.
bool Walker::GoToTarget(float distance, Vector3 aside) const {
    LocalTransform place;
    return !Manager::QueryComponent(LivingTarget(m_unit), place) || GoNear(place.Position + aside, distance);
}

void Walker::HoldAt(Vector2 place) const {
    if (!m_agent) return;
    constexpr float Near = 0.5f, Haste = 2;
    // Uses the agent's present position and not the place read earlier. At 0.6 away the unit
    // hurries there at twice its speed; at 0.5 it is set on the place.
    const bool isFar = glm::distance(Vector2(m_agent->position), place) > Near;
    m_agent->movable = isFar;
    m_agent->moveData = {isFar ? EMoveState::eMoveToTarget : EMoveState::eSetPosition, place,
                         isFar ? Haste * m_speed : 0};
}

}  // namespace AI
