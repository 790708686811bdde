#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/App/WorldView.h"
#include "engine/Contacts/SceneCollider.h"
#include "game/Basics/Utilities/EntityBase.h"

namespace Varnok::ExUtils {

using Engine::Vector2, Engine::Vector3, Engine::Vector4, Engine::Matrix4, Engine::Quaternion;

// --- What stands at a point of the screen. Without a camera or a hit, the results are zero and empty. `layerMask` has
// a bit for each layer.

bool IsCameraRaycast(const Engine::Ref<Engine::CameraView>& camera, Vector2 point, int32_t layerMask,
                     Vector3& worldPos);
bool IsGameObjectRaycast(const Engine::Ref<Engine::CameraView>& camera, Vector2 point, int32_t layerMask,
                         Vector3& worldPos, Engine::Ref<Engine::SceneObject>& go);
// False also when something else was hit; `worldPos` says where.
bool IsEntityRaycast(const Engine::Ref<Engine::CameraView>& camera, Vector2 point, int32_t layerMask, Vector3& worldPos,
                     Engine::Ref<EntityBase>& entity);

// --- What a ray or a moving sphere meets. The direction has length 1.

template <class T>
Engine::Ref<T> GetEntityByRay(Vector3 origin, Vector3 direction, float distance, int32_t layerMask) {
    const auto hits = Engine::FindInScene(origin, direction * distance, 0, layerMask);
    return hits.empty() ? Engine::Ref<T>() : hits.front().Object->template GetComponent<T>();
}
template <class T>
std::vector<Engine::Ref<T>> GetEntitiesBySphereRay(Vector3 origin, float radius, Vector3 direction, float distance,
                                                   int32_t layerMask) {
    std::vector<Engine::Ref<T>> entities;
    for (const auto& hit : Engine::FindInScene(origin, direction * distance, radius, layerMask))
        if (const auto entity = hit.Object->template GetComponent<T>()) entities.push_back(entity);
    return entities;
}
std::vector<uint32_t> GetUniqueIDsBySphereRay(Vector3 origin, float radius, Vector3 direction, float distance,
                                              int32_t layerMask);
bool IsEntityBySphereRay(Vector3 origin, float radius, Vector3 direction, float distance, int32_t layerMask);
bool IsEntityBySphere(Vector3 origin, float radius, int32_t layerMask);
// Rays up to 45 degrees to both sides, `accurate` on each.
bool IsEntityByFanShapedRay(Vector3 origin, Vector3 direction, float distance, int32_t layerMask, int32_t accurate = 1);

// --- Reflections. A plane is its normal and, as w, its offset.

// In the camera's own space. `sideSign` is -1 to turn the plane round.
Vector4 CalculatePlaneByCameraSpace(const Engine::Camera& camera, Vector3 pos, Vector3 normal, float sideSign,
                                    float clipPlaneOffset = 0.07f);
Matrix4 CalculateReflectionMatrix(Vector4 plane);

// --- Places

// The speed at which a thrown thing flies in an arc that rises to `height` above the target, and lands `offset` behind
// it. The way must lead up or down.
Vector3 CalculateArcForce(Vector3 origin, Vector3 target, float& time, float height = 0, float offset = 0.11f,
                          float gravity = -9.81f);
// A point that is given as seen from an object at `localOrigin`, which looks in a direction or, on its own level, at a
// place.
Vector3 TransformLocalToWorldByForward(Vector3 localScale, Vector3 localOrigin, Vector3 forward, Vector3 localPosition);
Vector3 TransformLocalToWorldByLookAt(Vector3 localScale, Vector3 localOrigin, Vector3 lookAtPos,
                                      Vector3 localPosition);
inline Matrix4 TransformToMatrix(Vector3 position, Quaternion rotation = {}, Vector3 scale = {1, 1, 1}) {
    return Engine::Compose({position, rotation, scale});
}

// --- Numbers

// Reports the progress of `index` out of `total`, as a part of the way from one number to another, on the main thread
// in the next frame. From any thread.
void RelativeProgress(int32_t minProgress, int32_t maxProgress, int32_t index, int32_t total,
                      Engine::Delegate<void(int32_t progress)> progress);
// Goes on to the next index, and from the last one to 0.
bool IndexLoop(int32_t& index, int32_t limit);
// Where a number lies between ascending bounds; each bound belongs to the range above it.
struct ContainRange {
    int32_t Index, Lower, Upper;
};
std::optional<ContainRange> FindContainRange(std::span<const int32_t> list, int32_t key);
// The rest of a way after whole rounds.
float FixedLineMoveDistance(float moveDistance, float lineLength);

}  // namespace Varnok::ExUtils
