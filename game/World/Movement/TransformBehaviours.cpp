/*
 * Sets or drives the transform of the object that carries the component. The InitBase family
 * writes fixed values chosen by a bit mask, while ConstantRotate and CurveScale advance by the
 * frame time as long as their flag is set, which OnBorrow and OnRevert switch. ModelLookAtTarget
 * follows movement events from Awake until OnDestroy.
 */
#include "game/World/Movement/TransformBehaviours.h"

#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"

namespace Varnok {

using Engine::Component, Engine::Vector3;

ENGINE_REGISTER(InitBase, Component);
ENGINE_REGISTER(InitLocalScale, InitBase);
ENGINE_REGISTER(InitPosition, InitBase);
ENGINE_REGISTER(InitRotation, InitBase);
ENGINE_REGISTER(InitPositionRotation, InitBase);
ENGINE_REGISTER(InitPositionScale, InitBase);
ENGINE_REGISTER(InitRotationScale, InitBase);
ENGINE_REGISTER(InitTransform, InitBase);
ENGINE_REGISTER(InitPositionOrRotation, Component);
ENGINE_REGISTER(ConstantRotate, Component)
    .Method("OnBorrow", &ConstantRotate::OnBorrow)
    .Method("OnRevert", &ConstantRotate::OnRevert);
ENGINE_REGISTER(CurveScale, Component)
    .Method("OnBorrow", &CurveScale::OnBorrow)
    .Method("OnRevert", &CurveScale::OnRevert);
ENGINE_REGISTER(ModelLookAtTarget, Component);

void InitBase::Awake() {
    if (m_Awake) Apply();
}
void InitBase::Start() {
    if (!m_Awake) Apply();
}
// Each bit of the mask stands for one part: Position | Scale is 1 | 4 = 5, and 5 & 2 is 0, so the
// rotation stays as it was.
void InitBase::Apply() {
    if (m_parts & Position) Object().SetPosition(m_Location);
    if (m_parts & Rotation) Object().SetAngles(m_EulerAngles);
    if (m_parts & Scale) Object().SetLocalScale(m_Scale);
}

void InitPositionOrRotation::Awake() {
    Initialize(m_Location);
    if (m_InitRotation) Object().SetAngles(m_EulerAngles);
}
void InitPositionOrRotation::Initialize(Vector3 location, Engine::Quaternion rotation) {
    Initialize(location);
    Object().SetRotation(rotation);
}
void InitPositionOrRotation::Initialize(Vector3 location, Vector3 eulerAngles) {
    Initialize(location, Engine::FromEuler(eulerAngles));
}

void ConstantRotate::Update() {
    if (m_Rot) Object().Turn(m_RotSpeed * Engine::Time::Delta());
}

void CurveScale::Awake() {
    // This is the scale that Reset returns to. The check for an empty curve must come first,
    // because ScaleAt reads the first or last point without asking whether there is one.
    m_LocalScale = m_Curve.empty() ? Object().LocalScale() : Vector3(ScaleAt(0));
    Object().SetLocalScale(m_LocalScale);
}
void CurveScale::Update() {
    if (!m_Scale || m_Curve.empty()) return;
    m_Time += Engine::Time::Delta();
    Object().SetLocalScale(Vector3(ScaleAt(m_Time)));
}
void CurveScale::OnRevert() {
    m_Scale = false;
    Reset();
}
void CurveScale::Reset() {
    m_Time = 0;
    Object().SetLocalScale(m_LocalScale);
}
// Outside its points the curve holds the nearest end value. With points (0, 1) and (2, 3), time
// 0.5 is a quarter of the way and gives 1.5.
float CurveScale::ScaleAt(float time) const {
    size_t next = 0;
    while (next < m_Curve.size() && m_Curve[next].x <= time) ++next;
    if (next == 0) return m_Curve.front().y;
    if (next == m_Curve.size()) return m_Curve.back().y;
    // Here from.x <= time < to.x, so the divisor below is above zero even when two points share a
    // time.
    const Engine::Vector2 from = m_Curve[next - 1], to = m_Curve[next];
    return Engine::Lerp(from.y, to.y, (time - from.x) / (to.x - from.x));
}

void ModelLookAtTarget::Awake() {
    EventDispatcher::AddEventListener(Events::TargetEvent::Movement, {this, &ModelLookAtTarget::ModelRotation});
}
void ModelLookAtTarget::OnDestroy() {
    EventDispatcher::RemoveEventListener(Events::TargetEvent::Movement, {this, &ModelLookAtTarget::ModelRotation});
}
void ModelLookAtTarget::ModelRotation(Vector3 position) {
    if (!m_ModelParent || !m_ModelNode) return;
    m_ModelParent->LookAt(position);
    const Vector3 way = Engine::Normalize(position - m_LastPosition);
    if (glm::dot(way, way) > m_ModelThreshold) {
        // The angle is measured from straight down: 0 for a movement downwards, 90 sideways, 180
        // upwards, with the sign of way.x choosing the side. Rounding can push a component
        // slightly past 1, where acos would give NaN, hence the clamp.
        const float angle = std::acos(std::clamp(-way.y, -1.0f, 1.0f)) * Engine::RadiansToDegrees;
        m_ModelNode->SetLocalAngles({0, 0, way.x < 0 ? -angle : angle});
    }
    m_LastPosition = position;
}

}  // namespace Varnok
