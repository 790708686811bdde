/*
 * Passes each call on to the crowd controller of a side, friend or opponent, both of which are
 * single instances. Calls that concern one agent of one side go through Of, which yields null for
 * InfluenceMode::All, so they then do nothing or return an empty value. Calls that may concern
 * both sides go through ForEach, which visits the friends first and then the opponents. Nothing is
 * stored here: agents, obstacles and raycasts are handed to the controllers.
 */
#include "game/World/Avoidance/OrcaUtils.h"

#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Simulation/EntityWorldManager.h"

namespace Varnok {

// Null for All and for any other mode without a crowd; callers must check before they use it.
EntityOrcaController* OrcaUtils::Of(InfluenceMode influence) {
    if (influence == InfluenceMode::Friend) return &OrcaFriendController::Instance();
    return influence == InfluenceMode::Opponent ? &OrcaOpponentController::Instance() : nullptr;
}

// Private and used only in this file, so the template can be defined here. Of can't return null
// for the two sides in the list, which is why its result is used unchecked. A mode that is neither
// a side nor All calls nothing.
template <class F>
void OrcaUtils::ForEach(InfluenceMode influence, F&& call) {
    for (const InfluenceMode side : {InfluenceMode::Friend, InfluenceMode::Opponent})
        if (influence == side || influence == InfluenceMode::All) call(*Of(side));
}

bool OrcaUtils::IsWaiting(InfluenceMode influence) {
    const auto* side = Of(influence);
    // A mode without a crowd isn't waiting: false means either that there is no such side or that
    // it is enabled.
    return side && !side->IsEnabled();
}

bool OrcaUtils::RegisterAgent(const AgentParameter& parameter) {
    EntityOrcaController* side = Of(parameter.influence);
    // False also when the parameter names no single side, in which case no controller sees it.
    return side && side->RegisterAgent(parameter);
}

void OrcaUtils::UnregisterAgent(int32_t uniqueID, InfluenceMode influence) {
    if (auto* side = Of(influence)) side->UnregisterAgent(uniqueID);
}

OrcaUtils::Agent OrcaUtils::FindAgent(Engine::Entity entity) {
    // Checked first, as the lookups below need the world.
    if (!EntityWorldManager::Exists()) return nullptr;
    const auto* agent = EntityWorldManager::World().Find<OrcaAgentComponent>(entity);
    const auto* id = EntityWorldManager::World().Find<UniqueIDComponent>(entity);
    // The entity needs both components: one gives the side, the other the ID under which that side
    // knows the agent.
    return agent && id ? FindAgent(id->identify, agent->influence) : nullptr;
}

OrcaUtils::Agent OrcaUtils::FindAgent(int32_t uniqueID, InfluenceMode influence) {
    const auto* side = Of(influence);
    return side ? side->FindAgent(uniqueID) : nullptr;
}

Engine::Entity OrcaUtils::FindAgentEntity(int32_t uniqueID, InfluenceMode influence) {
    const auto* side = Of(influence);
    return side ? side->FindEntity(uniqueID) : Engine::Entity();
}
bool OrcaUtils::FindAgentPosition(int32_t uniqueID, InfluenceMode influence, Vector3& position) {
    const auto* side = Of(influence);
    // Reset before the search, so that without a side the caller gets the origin and not what the
    // variable held before.
    position = {};
    return side && side->FindPosition(uniqueID, position);
}
void OrcaUtils::ChangeData(int32_t uniqueID, InfluenceMode influence, const OrcaCrowd::SyncData& data) {
    // With All this changes neither side, unlike the setters further down that use ForEach.
    if (auto* side = Of(influence)) side->ChangeData(uniqueID, data);
}

void OrcaUtils::ChangePrefVelocity(int32_t uniqueID, InfluenceMode influence, Vector3 velocity) {
    if (auto* side = Of(influence)) side->ChangePrefVelocity(uniqueID, velocity);
}

void OrcaUtils::ChangeMovable(int32_t uniqueID, InfluenceMode influence, bool movable) {
    if (auto* side = Of(influence)) side->ChangeMovable(uniqueID, movable);
}

AgentMoveData OrcaUtils::GetMoveData(int32_t uniqueID, InfluenceMode influence) {
    // Two sides can't give one answer. The call still goes on and returns default data, as Of
    // yields null.
    if (influence == InfluenceMode::All) LogManager::Error("No get move data by InfluenceMode.All");
    const auto* side = Of(influence);
    return side ? side->GetMoveData(uniqueID) : AgentMoveData();
}

void OrcaUtils::SetMoveData(int32_t uniqueID, InfluenceMode influence, const AgentMoveData& moveData) {
    ForEach(influence, [&](auto& side) { side.SetMoveData(uniqueID, moveData); });
}

void OrcaUtils::SetMoveData(int32_t uniqueID, InfluenceMode influence, EMoveState state, Engine::Vector2 stateParam) {
    // The other overload replaces the whole record, so for a single side the present extSpeed is
    // read first and written back with the new state.
    SetMoveData(uniqueID, influence, {state, stateParam, GetMoveData(uniqueID, influence).extSpeed});
}

void OrcaUtils::ChangeSpeed(int32_t uniqueID, InfluenceMode influence, float speed) {
    ForEach(influence, [&](auto& side) { side.ChangeSpeed(uniqueID, speed); });
}

void OrcaUtils::ChangeExternalForce(int32_t uniqueID, InfluenceMode influence, Vector3 force) {
    ForEach(influence, [&](auto& side) { side.ChangeExternalForce(uniqueID, force); });
}

void OrcaUtils::SetIgnoreDynamic(int32_t uniqueID, InfluenceMode influence, bool ignore) {
    ForEach(influence, [&](auto& side) { side.SetIgnoreDynamic(uniqueID, ignore); });
}

void OrcaUtils::Clear() {
    ForEach(InfluenceMode::All, [](auto& side) { side.Clear(); });
}

void OrcaUtils::SetAxis(AxisPair plane) {
    ForEach(InfluenceMode::All, [&](auto& side) { side.SetAxis(plane); });
}

std::vector<std::shared_ptr<Obstacle>> OrcaUtils::AddStaticObstacle(const ObstacleGroup::Points& points,
                                                                    float thickness) {
    // Each side makes its own obstacle from the same points, so a wall yields two entries, the
    // friends' first. Fewer than two points make no side, and the list stays empty.
    std::vector<std::shared_ptr<Obstacle>> obstacles;
    if (points.size() > 1)
        ForEach(InfluenceMode::All,
                [&](auto& side) { obstacles.push_back(side.AddStaticObstacle(points, thickness)); });
    return obstacles;
}

void OrcaUtils::RemoveStaticObstacle(const std::shared_ptr<Obstacle>& obstacle) {
    // The pointer doesn't tell which side made it, so both are asked. To take a wall away, pass
    // each entry that AddStaticObstacle returned.
    ForEach(InfluenceMode::All, [&](auto& side) { side.RemoveStaticObstacle(obstacle); });
}

void OrcaUtils::AddObstacle(const ObstacleParameter& parameter) {
    // Both crowds get the same parameter, since each keeps its own obstacles.
    ForEach(InfluenceMode::All, [&](auto& side) { side.AddObstacle(parameter); });
}
void OrcaUtils::AddObstacles(const std::vector<ObstacleParameter>& parameters) {
    for (const ObstacleParameter& parameter : parameters) AddObstacle(parameter);
}

void OrcaUtils::AddRaycast(const RaycastParameter& parameter) {
    ForEach(InfluenceMode::All, [&](auto& side) { side.AddRaycast(parameter); });
}
void OrcaUtils::AddRaycasts(const std::vector<RaycastParameter>& parameters) {
    for (const RaycastParameter& parameter : parameters) AddRaycast(parameter);
}

}  // namespace Varnok
