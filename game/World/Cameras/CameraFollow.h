#pragma once

#include "engine/Scene/SceneObject.h"

namespace Varnok {

// Keeps a camera at its distance from an object. A scene holds one.
class CameraFollow : public Engine::Component {
public:
    static Engine::Ref<CameraFollow> Instance() { return ms_Instance.Lock(); }
    // No target ends the following. Without `resetOffset` the old distance stays.
    void Follow(Engine::Ref<Engine::SceneObject> target, bool resetOffset);

    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void ReleaseReferences() override { m_Target = nullptr; }

    bool m_Smooth = true;  // gradually instead of at once
    float m_SmoothSpeed = 1;
    Engine::Ref<Engine::SceneObject> m_Target;
    ENGINE_RECORD(CameraFollow, m_Smooth, m_SmoothSpeed, m_Target)

private:
    static inline Engine::Weak<CameraFollow> ms_Instance;
    Engine::Vector3 m_Offset, m_LastPos, m_TargetPos;
};

// The same for an entity of the battle: the CameraFollowSystem says where it is. A scene holds one.
class CameraEntityFollow : public Engine::Component {
public:
    static Engine::Ref<CameraEntityFollow> Instance() { return ms_Instance.Lock(); }
    static void Synchronize(Engine::Vector3 position);
    void SyncPosition(Engine::Vector3 position);

    void Awake() override { ms_Instance = this; }
    void Update() override;
    void LateUpdate() override;

    // Of a ground that ends above and below: nothing beyond it comes into view. 0 for one without end.
    float GroundHeight = 0;
    bool m_Smooth = true;
    float m_SmoothSpeed = 1;
    Engine::Vector3 Offset{1, -2, 100};  // from the camera to the entity
    ENGINE_RECORD(CameraEntityFollow, m_Smooth, m_SmoothSpeed, Offset)
    bool mbNeedFollow = false;

private:
    static inline Engine::Weak<CameraEntityFollow> ms_Instance;
    Engine::Vector3 m_FollowPos;
};

// The camera follows the entity with this tag.
struct CameraFollowTag {};
struct CameraFollowComponent {
    Engine::Vector3 offset;  // beside the entity
};

}  // namespace Varnok
