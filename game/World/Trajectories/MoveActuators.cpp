/*
 * Moves a scene object straight from m_Origin to m_Terminal within m_TotalTime. The Run of a
 * derived class checks or prepares the journey and calls Begin; Update then hands each frame to
 * Moved for turning or scaling, sets the position, and calls Arrived at the end.
 */
#include "game/World/Trajectories/MoveActuators.h"

#include "engine/Core/Time.h"
#include "game/World/Effects/EffectPoolManager.h"

namespace Varnok {

using Engine::Vector3;

ENGINE_REGISTER(MoveActuator, Engine::Component);
ENGINE_REGISTER(MoveOnceActuator, MoveActuator);
ENGINE_REGISTER(MoveScaleActuator, MoveActuator).Method("OnRevert", &MoveScaleActuator::OnRevert);
ENGINE_REGISTER(OutsideMoveActuator, MoveActuator);

namespace {

// Nearer than 0.00001, as the limit is for the squared distance.
bool IsSame(Vector3 a, Vector3 b) {
    return glm::dot(a - b, a - b) < 1e-10f;
}

}  // namespace

void MoveActuator::SetOrigin(Vector3 origin) {
    m_Origin = origin;
    Object().SetPosition(origin);
}
void MoveActuator::Begin() {
    m_Time = 0;
    m_Moving = true;
}
void MoveActuator::Update() {
    if (!m_Moving) return;
    // Arrival waits for the Update after the last move: with a total of 1 and frames of 0.4, the
    // third reaches part 1 and the fourth calls Arrived. Nothing may follow that call, as it can
    // destroy the object.
    if (m_Time >= m_TotalTime) {
        m_Moving = false;
        return Arrived();
    }
    const float delta = Engine::Time::Delta();
    m_Time += delta;
    const float part = Engine::Clamp01(m_Time / m_TotalTime);
    // Moved comes before the new position, so TurnTowards still has a way to look along when the
    // last step lands on m_Terminal.
    Moved(delta, part);
    Object().SetPosition(Engine::Lerp(m_Origin, m_Terminal, part));
}
void MoveActuator::TurnTowards(Vector3 point, float part) {
    const Vector3 way = point - Object().Position();
    if (way != Vector3())
        Object().SetRotation(Engine::Slerp(Object().Rotation(), Engine::LookRotation(way), Engine::Clamp01(part)));
}

void MoveOnceActuator::Awake() {
    MoveActuator::Awake();
    Object().SetAngles(m_EulerAngles);
}
void MoveOnceActuator::SetEulerAngles(Vector3 degrees) {
    m_EulerAngles = degrees;
    Object().SetAngles(degrees);
}
void MoveOnceActuator::Run() {
    if (m_TurnSpeed <= 0) m_TurnSpeed = 1;
    if (!IsSame(m_Origin, m_Terminal)) Begin();
}
void MoveOnceActuator::Moved(float delta, float) {
    if (m_LocateRot)
        Object().SetRotation(Engine::Slerp(Object().Rotation(), m_TerminalRot, Engine::Clamp01(delta * m_TurnSpeed)));
    else
        TurnTowards(m_Terminal, delta * m_TurnSpeed);
}

void MoveScaleActuator::Awake() {
    MoveActuator::Awake();
    // OnRevert puts this scale back, and Moved starts from it.
    m_Scale = Object().LocalScale();
}
void MoveScaleActuator::OnRevert() {
    if (m_Scaling) Object().SetLocalScale(m_Scale);
}
void MoveScaleActuator::Run() {
    if (!IsSame(m_Origin, m_Terminal) || (m_Scaling && !IsSame(m_Scale, m_TerminalScale))) Begin();
}
void MoveScaleActuator::Moved(float, float part) {
    if (m_Scaling) Object().SetLocalScale(Engine::Lerp(m_Scale, m_TerminalScale, part));
}
void MoveScaleActuator::Arrived() {
    if (!m_Revert) return;
    if (const auto pool = EffectPoolManager::DefaultPool()) pool->Revert(&Object());
}

void OutsideMoveActuator::Run() {
    if (m_MoveSpeed <= 0) m_MoveSpeed = 1;
    if (m_TurnSpeed <= 0) m_TurnSpeed = 1;
    m_Origin = Object().Position();
    m_Terminal = CameraCenterLocator::LocatePosition(m_Origin, m_Distance, m_LocateMode);
    // 30 units at a speed of 6 take 5 seconds. The speed has to be above zero by now.
    m_TotalTime = glm::distance(m_Origin, m_Terminal) / m_MoveSpeed;
    // Unlike MoveOnceActuator, which does nothing without a distance, this one still arrives, so
    // m_ArrivedDestroy takes effect.
    if (IsSame(m_Origin, m_Terminal)) return Arrived();
    Begin();
}
void OutsideMoveActuator::Moved(float delta, float) {
    TurnTowards(m_Terminal, delta * m_TurnSpeed);
}
void OutsideMoveActuator::Arrived() {
    if (m_ArrivedDestroy) Object().Destroy();
}

}  // namespace Varnok
