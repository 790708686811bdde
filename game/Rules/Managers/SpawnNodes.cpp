/*
 * Turns a spawn mode into a point in the world. Nodes placed in the scene register themselves by
 * direction when they awake, and FindSpawnPosition reads their present positions from that shared
 * map or computes a point from the player, the camera or the given parameter. An event about the
 * camera's size shifts the nodes, so later answers follow the view. Another component only
 * supplies the common depth.
 */
#include "game/Rules/Managers/SpawnNodes.h"

#include "engine/Core/Numbers.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitTables.h"

namespace Varnok {

using Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(SpawnNode, Engine::Component);
ENGINE_REGISTER(SpawnNodeZ, Engine::Component);

void SpawnNodeManager::RegisterNode(Direction direction, const Engine::Ref<Engine::SceneObject>& node) {
    if (!node) return;
    if (!ms_Nodes.Add(direction, node))
        return LogManager::FormatError("SpawnNodeManager repeat register node: {0}", direction);
    LogManager::FormatInfo("SpawnNodeManager register node: {0}", direction);
}
void SpawnNodeManager::UnregisterNode(Direction direction) {
    if (ms_Nodes.Remove(direction)) LogManager::FormatInfo("SpawnNodeManager unregister node: {0}", direction);
}

// The map holds weak references, so a node whose object is gone gives none, just like a direction
// that was never registered.
std::optional<Vector3> SpawnNodeManager::Node(Direction direction) {
    const auto* node = ms_Nodes.Find(direction);
    const auto object = node ? node->Lock() : nullptr;
    return object ? std::optional(object->Position()) : std::nullopt;
}
std::optional<Vector3> SpawnNodeManager::AnyNode() {
    if (ms_Nodes.empty()) return {};
    const auto directions = ms_Nodes.Keys();
    // The size itself is not a valid index, so this relies on GetRandomInt leaving out its upper
    // bound. There is one draw: if the drawn node is gone, the answer is none.
    return Node(directions[static_cast<size_t>(RandomUtils::GetRandomInt(0, static_cast<int32_t>(directions.size())))]);
}

std::optional<Vector3> SpawnNodeManager::FindSpawnPosition(SpawnMode mode, Direction direction, Vector3 paramPos) {
    constexpr int32_t RowHeight = 52;
    const auto onRow = [](std::optional<Vector3> place) {
        // Whole-number division snaps y to a multiple of 52 towards zero: 130 becomes 104, and -60
        // becomes -52. A missing node stays missing.
        if (place) place->y = static_cast<float>(Engine::Truncate(place->y) / RowHeight * RowHeight);
        return place;
    };
    // For the lanes paramPos.x is a step number, not a coordinate: 0 gives x = 60 and 2 gives 140.
    // Its y and z are ignored.
    const auto onLane = [&](float y) { return Vector3(paramPos.x * 40 + 60, y, 0); };
    const auto player = [] { return PlayerSelfDatabase::Position(); };
    switch (mode) {
        case SpawnMode::FullScreen: return AnyNode();
        case SpawnMode::LeftHalfScreen: return Node(Direction::Left);
        case SpawnMode::RightHalfScreen: return Node(Direction::Right);
        case SpawnMode::RelativeDirection: return Node(direction);
        // Gives only the centre of the ring; GetFillMode tells how units are spread around it.
        case SpawnMode::RelativeRing: return player();
        case SpawnMode::RelativePosition: return player() + paramPos;
        case SpawnMode::AbsolutePosition: return paramPos;
        case SpawnMode::LeftHalfMiddleScreen: return onRow(Node(Direction::Left));
        case SpawnMode::RightHalfMiddleScreen: return onRow(Node(Direction::Right));
        case SpawnMode::RunningTop: return onLane(3);
        case SpawnMode::RunningMid: return onLane(-5.75f);
        case SpawnMode::RunningDown: return onLane(-14.5f);
        case SpawnMode::UseYPlayerX: return Vector3(player().x, paramPos.y, 0);
        case SpawnMode::UseXOffsetCamera: {
            const auto camera = CameraManager::MainCamera();
            // Without a camera the centre is the origin, so paramPos is then taken as it is.
            const Vector2 centre = camera ? Vector2(camera->Object().Position()) : Vector2();
            return Vector3(Vector2(paramPos) + centre, 0);
        }
    }
    return {};
}

void SpawnNode::Awake() {
    // The origin must be kept before the first change of the camera's size, since the shifts are
    // measured from it.
    m_Origin = Object().LocalPosition();
    SpawnNodeManager::RegisterNode(m_Direction, &Object());
    EventDispatcher::AddEventListener(Events::CameraEvent::ChangeOSize, {this, &SpawnNode::ChangeLocalPosition});
}
void SpawnNode::OnDestroy() {
    EventDispatcher::RemoveEventListener(Events::CameraEvent::ChangeOSize, {this, &SpawnNode::ChangeLocalPosition});
    SpawnNodeManager::UnregisterNode(m_Direction);
}

void SpawnNode::ChangeLocalPosition(float oSize) {
    // The arrays are read with the number of the direction, so its values must run from 0 to 7 in
    // this order, counterclockwise from the right. Entry 3 is (-1, 1): an offset of (4, 2) moves
    // the node by -4 in x and +2 in y.
    static constexpr float X[] = {1, 1, 0, -1, -1, -1, 0, 1}, Y[] = {0, 1, 1, 1, 0, -1, -1, -1};  // by direction
    const Vector2 offset = SpawnDataManager::Instance().GetOffset(0, oSize);
    const auto side = static_cast<size_t>(m_Direction);
    // Starts from m_Origin and not from the present place, so repeated events do not add up.
    Object().SetLocalPosition(m_Origin + Vector3(X[side] * offset.x, Y[side] * offset.y, 0));
}

void SpawnNodeZ::Awake() {
    // RegisterZ overwrites the value, so with several such objects the last to awake decides.
    SpawnNodeManager::RegisterZ(Object().Position().z + m_OffsetZ);
}

}  // namespace Varnok
