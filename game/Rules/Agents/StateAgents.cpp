/*
 * Connects agents with the components of their units. EntityStateAgent reads and writes these at
 * each call, whereas StateAgent works on its own position and preferred velocity and looks up only
 * where others are.
 */
#include "game/Rules/Agents/StateAgents.h"

#include "game/Rules/Motion/Stands.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Movement/TransformSyncSystem.h"

namespace Varnok {

using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

Vector3 EntityStateAgent::GetPosition() const {
    Vector3 position;
    EntityCommonManager::QueryPosition(entity, position);
    return position;
}
// Reads the whole transform and changes only the place, so that rotation and scale stay. A unit
// without a transform is left alone.
void EntityStateAgent::SetPosition(Vector3 position) const {
    LocalTransform place;
    if (!QueryComponent(place)) return;
    place.Position = position;
    SetComponent(place);
}
void EntityStateAgent::SetPositionZ(float z) const {
    SetPosition(Vector3(Engine::Vector2(GetPosition()), z));
}
void EntityStateAgent::Change(bool AgentTraits::*field, bool value) const {
    StandAgentComponent stand;
    if (!QueryComponent(stand)) return;
    stand.*field = value;
    SetComponent(stand);
}
Entity EntityStateAgent::GetTargetEntity() const {
    TargetComponent target;
    QueryComponent(target);
    return target.entity;
}
Vector3 EntityStateAgent::GetTargetPosition() const {
    Vector3 position;
    TransformSyncSystem::FindPosition(GetTargetEntity(), position);
    return position;
}

StateAgent::StateAgent() {
    movable = true;
    timeHorizon = 15;
}
void StateAgent::TryMovement(Vector3 targetPos) {
    // On the very spot there is no direction to normalize, so the preferred velocity stays as it
    // was.
    if (movable && targetPos != position) prefVelocity = Engine::Normalize(targetPos - position) * maxSpeed;
}
Vector3 StateAgent::GetTargetPosition() {
    // Each place found is kept, which is what answers once the target is gone.
    if (Vector3 found; TransformSyncSystem::FindPosition(target.entity, found)) target.position = found;
    return target.position;
}
bool StateAgent::IsTargetPosArrived(Vector3& targetPos) const {
    const bool isThere = TransformSyncSystem::FindPosition(target.entity, targetPos);
    const Vector3 way = targetPos - position;
    // Compares squares: an arriveDist of 2 allows 4. Without a target, targetPos is no place to
    // rely on, though the answer is true.
    return !isThere || glm::dot(way, way) <= GetArriveDistSq();
}
void StateAgent::ChangeAnim(int32_t animID, float time) const {
    AnimFrameManager::ChangeRow(entity, animID, time);
}

bool PrimaryStateAgent::FindPrimaryPosition(Vector3& position) const {
    return TransformSyncSystem::FindPosition(primary.entity, position);
}
Vector3 PrimaryStateAgent::GetPrimaryPosition() const {
    Vector3 position;
    if (ExistPrimary()) FindPrimaryPosition(position);
    return position;
}

}  // namespace Varnok
