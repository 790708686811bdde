/*
 * Asks the scene what stands in a place and works out planes, arcs, positions and indices. The
 * entity and camera versions of the screen query build on IsGameObjectRaycast, which turns a
 * screen point into a ray. The sphere and fan queries hand FindInScene a start and a whole way,
 * direction times distance. Nothing here keeps state between calls.
 */
#include "game/Basics/Utilities/ExUtils.h"

#include "engine/Core/Numbers.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Engine::FindInScene, Engine::Matrix4, Engine::Ref, Engine::Vector2, Engine::Vector3, Engine::Vector4;

bool ExUtils::IsGameObjectRaycast(const Ref<Engine::CameraView>& camera, Vector2 point, int32_t layerMask,
                                  Vector3& worldPos, Ref<Engine::SceneObject>& go) {
    worldPos = {};
    go = {};
    if (!camera) return false;
    const Engine::Camera::Ray ray = camera->Current().ScreenRay(point);
    const auto hits = FindInScene(ray.Origin, ray.Direction * camera->Far, 0, layerMask);
    if (hits.empty()) return false;
    worldPos = hits.front().Position;
    go = hits.front().Object;
    return true;
}
bool ExUtils::IsCameraRaycast(const Ref<Engine::CameraView>& camera, Vector2 point, int32_t layerMask,
                              Vector3& worldPos) {
    Ref<Engine::SceneObject> object;
    return IsGameObjectRaycast(camera, point, layerMask, worldPos, object);
}
bool ExUtils::IsEntityRaycast(const Ref<Engine::CameraView>& camera, Vector2 point, int32_t layerMask,
                              Vector3& worldPos, Ref<EntityBase>& entity) {
    Ref<Engine::SceneObject> object;
    entity = {};
    if (IsGameObjectRaycast(camera, point, layerMask, worldPos, object)) entity = object->GetComponent<EntityBase>();
    return static_cast<bool>(entity);
}

std::vector<uint32_t> ExUtils::GetUniqueIDsBySphereRay(Vector3 origin, float radius, Vector3 direction, float distance,
                                                       int32_t layerMask) {
    std::vector<uint32_t> ids;
    for (const auto& entity : GetEntitiesBySphereRay<EntityBase>(origin, radius, direction, distance, layerMask))
        ids.push_back(entity->UniqueID());
    return ids;
}
bool ExUtils::IsEntityBySphereRay(Vector3 origin, float radius, Vector3 direction, float distance, int32_t layerMask) {
    return !FindInScene(origin, direction * distance, radius, layerMask).empty();
}
bool ExUtils::IsEntityBySphere(Vector3 origin, float radius, int32_t layerMask) {
    // A sphere with no way to go tests just the spot where it stands.
    return IsEntityBySphereRay(origin, radius, {}, 0, layerMask);
}
bool ExUtils::IsEntityByFanShapedRay(Vector3 origin, Vector3 direction, float distance, int32_t layerMask,
                                     int32_t accurate) {
    const auto meets = [&](float angle) {
        const Vector3 turned = Engine::AngleAxis(angle, Engine::Axis::Up) * direction;
        return !FindInScene(origin, turned * distance, 0, layerMask).empty();
    };
    if (meets(0)) return true;
    if (accurate == 0) accurate = 1;
    for (int32_t i = 1; i <= accurate; ++i) {
        // With accurate 3 the side rays stand at 15, 30 and 45 degrees, so up to seven rays are
        // cast; 0 counts as 1, and a negative number leaves the middle ray alone.
        const float angle = 45.0f * static_cast<float>(i) / static_cast<float>(accurate);
        if (meets(-angle) || meets(angle)) return true;
    }
    return false;
}

Vector4 ExUtils::CalculatePlaneByCameraSpace(const Engine::Camera& camera, Vector3 pos, Vector3 normal, float sideSign,
                                             float clipPlaneOffset) {
    const Matrix4 toCamera = glm::inverse(TransformToMatrix(camera.Position, camera.Rotation));
    // The 1 as fourth number lets the camera's position count for the point; the 0 below keeps it
    // out of the normal, which is only turned.
    const Vector3 point(toCamera * Vector4(pos + normal * clipPlaneOffset, 1));
    const Vector3 side = Engine::Normalize(Vector3(toCamera * Vector4(normal, 0))) * sideSign;
    return {side, -glm::dot(point, side)};
}
Matrix4 ExUtils::CalculateReflectionMatrix(Vector4 plane) {
    // Takes a point back by twice its distance along the normal, which must have length 1: with
    // the plane (0, 1, 0, -2), height 5 lies 3 above and ends at 5 - 6 = -1.
    return Matrix4(1) - 2.0f * glm::outerProduct(Vector4(Vector3(plane), 0), plane);
}

Vector3 ExUtils::CalculateArcForce(Vector3 origin, Vector3 target, float& time, float height, float offset,
                                   float gravity) {
    const Vector3 way(target.x - origin.x, 0, target.z - origin.z);
    // The flight is a rise to the apex and a fall from it, timed apart. With gravity -10, both
    // ends at 0 and height 5, each takes 1 second and the upward speed is 10; a way of 10 without
    // offset then needs a level speed of 5.
    const float apex = std::max(origin.y, target.y + height);
    const auto fallTime = [&](float from) { return std::sqrt(std::max(0.0f, -2 * (apex - from) / gravity)); };
    time = fallTime(origin.y) + fallTime(target.y);
    const Vector3 level = Engine::Normalize(way) * ((glm::length(way) + offset) / time);
    return {level.x, std::sqrt(std::max(0.0f, -2 * gravity * (apex - origin.y))), level.z};
}

Vector3 ExUtils::TransformLocalToWorldByForward(Vector3 localScale, Vector3 localOrigin, Vector3 forward,
                                                Vector3 localPosition) {
    return localOrigin + Engine::LookRotation(forward) * (localScale * localPosition);
}
Vector3 ExUtils::TransformLocalToWorldByLookAt(Vector3 localScale, Vector3 localOrigin, Vector3 lookAtPos,
                                               Vector3 localPosition) {
    lookAtPos.y = localOrigin.y;
    return TransformLocalToWorldByForward(localScale, localOrigin, lookAtPos - localOrigin, localPosition);
}

void ExUtils::RelativeProgress(int32_t minProgress, int32_t maxProgress, int32_t index, int32_t total,
                               Engine::Delegate<void(int32_t)> progress) {
    if (total == 0) return;
    // 64 bits keep the product from overflowing. From 20 to 60, index 3 of 8 gives 3 * 40 / 8 =
    // 15, so 35 is reported.
    const int64_t part = int64_t(index) * (int64_t(maxProgress) - minProgress) / total;
    TimerManager::AddTimer<int32_t>(0, std::move(progress), static_cast<int32_t>(minProgress + part));
}

bool ExUtils::IndexLoop(int32_t& index, int32_t limit) {
    if (limit == 0) {
        LogManager::Error("Index loop limit is zero!!!");
        return false;
    }
    index = index + 1 < limit ? index + 1 : 0;
    return true;
}

std::optional<ExUtils::ContainRange> ExUtils::FindContainRange(std::span<const int32_t> list, int32_t key) {
    // The first bound above the key ends its range. With 10, 20, 30, key 20 gives index 2 from 20
    // to 30, key 5 gives index 0 from 0 to 10, and key 30 gives nothing.
    for (size_t i = 0; i < list.size(); ++i)
        if (key < list[i]) return ContainRange{static_cast<int32_t>(i), i > 0 ? list[i - 1] : 0, list[i]};
    return std::nullopt;
}

float ExUtils::FixedLineMoveDistance(float moveDistance, float lineLength) {
    // Put this way round, the test also catches a length that is not a number.
    if (!(lineLength > 0)) return moveDistance;
    return moveDistance - static_cast<float>(Engine::Truncate(moveDistance / lineLength)) * lineLength;
}

}  // namespace Varnok
