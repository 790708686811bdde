#pragma once
// In reserve: for templates whose objects place, turn or scale themselves.

#include "engine/Scene/SceneObject.h"

// Small components that templates put on objects.
namespace Varnok {

// --- Places that an object takes by itself: in the world, and with a scale of its own. Before its first frame, or at
// once with m_Awake.

class InitBase : public Engine::Component {
public:
    void Awake() override;
    void Start() override;

    bool m_Awake = false;
    Engine::Vector3 m_EulerAngles, m_Location, m_Scale{1, 1, 1};

protected:
    enum Part { Position = 1, Rotation = 2, Scale = 4 };
    explicit InitBase(int parts) : m_parts(parts) {}

private:
    void Apply();
    const int m_parts;
};

struct InitLocalScale : InitBase {
    InitLocalScale() : InitBase(Scale) {}
    ENGINE_RECORD(InitLocalScale, m_Awake, m_Scale)
};
struct InitPosition : InitBase {
    InitPosition() : InitBase(Position) {}
    ENGINE_RECORD(InitPosition, m_Awake, m_Location)
};
struct InitRotation : InitBase {
    InitRotation() : InitBase(Rotation) {}
    ENGINE_RECORD(InitRotation, m_Awake, m_EulerAngles)
};
struct InitPositionRotation : InitBase {
    InitPositionRotation() : InitBase(Position | Rotation) {}
    ENGINE_RECORD(InitPositionRotation, m_Awake, m_EulerAngles, m_Location)
};
struct InitPositionScale : InitBase {
    InitPositionScale() : InitBase(Position | Scale) {}
    ENGINE_RECORD(InitPositionScale, m_Awake, m_Location, m_Scale)
};
struct InitRotationScale : InitBase {
    InitRotationScale() : InitBase(Rotation | Scale) {}
    ENGINE_RECORD(InitRotationScale, m_Awake, m_EulerAngles, m_Scale)
};
struct InitTransform : InitBase {
    InitTransform() : InitBase(Position | Rotation | Scale) {}
    ENGINE_RECORD(InitTransform, m_Awake, m_EulerAngles, m_Location, m_Scale)
};

// Always at once.
class InitPositionOrRotation : public Engine::Component {
public:
    void Awake() override;
    void Initialize(Engine::Vector3 location) { Object().SetPosition(location); }
    void Initialize(Engine::Vector3 location, Engine::Quaternion rotation);
    void Initialize(Engine::Vector3 location, Engine::Vector3 eulerAngles);

    bool m_InitRotation = false;
    Engine::Vector3 m_EulerAngles, m_Location;
    ENGINE_RECORD(InitPositionOrRotation, m_InitRotation, m_EulerAngles, m_Location)
};

// --- What moves as long as the effect pool has lent the object out.

class ConstantRotate : public Engine::Component {
public:
    void Update() override;
    void OnBorrow() { m_Rot = true; }
    void OnRevert() { m_Rot = false; }

    bool m_Rot = false;
    Engine::Vector3 m_RotSpeed;  // degrees a second about its own axes
    ENGINE_RECORD(ConstantRotate, m_Rot, m_RotSpeed)
};

// The scale follows a curve over the seconds.
class CurveScale : public Engine::Component {
public:
    void Awake() override;
    void Update() override;
    void OnBorrow() { m_Scale = true; }
    void OnRevert();
    void Reset();

    bool m_Scale = false;
    std::vector<Engine::Vector2> m_Curve;  // seconds and scale, in order; straight between them
    ENGINE_RECORD(CurveScale, m_Scale, m_Curve)

private:
    float ScaleAt(float time) const;
    float m_Time = 0;
    Engine::Vector3 m_LocalScale{1, 1, 1};
};

// --- A model that looks where a target is dragged, and leans in the direction of the movement.

class ModelLookAtTarget : public Engine::Component {
public:
    void Awake() override;
    void OnDestroy() override;
    void ModelRotation(Engine::Vector3 position);

    float m_ModelThreshold = 0.04f;
    Engine::Ref<Engine::SceneObject> m_ModelParent, m_ModelNode;  // looks; leans
    ENGINE_RECORD(ModelLookAtTarget, m_ModelThreshold, m_ModelParent, m_ModelNode)

private:
    Engine::Vector3 m_LastPosition;
};

}  // namespace Varnok
