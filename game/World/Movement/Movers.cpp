/*
 * Moves objects from where they stand to a destination within a span of real time. Destination
 * fixes both ends and the duration, Moving starts the clock, and Update turns the elapsed share
 * into a position through the subclass's PlaceAt until that share passes 1. Destination has to
 * come before Moving, which turns the object by the stored destination.
 */
#include "game/World/Movement/Movers.h"

#include "engine/Core/Time.h"
#include "game/World/Cameras/CameraCenterLocator.h"

namespace Varnok {

ENGINE_REGISTER(Mover, Engine::Component).Method("OnBorrow", &Mover::OnBorrow).Method("OnRevert", &Mover::OnRevert);
ENGINE_REGISTER(LinearMover, Mover);
ENGINE_REGISTER(ArcMover, Mover);
ENGINE_REGISTER(TimeMover, Mover);

using Engine::Vector3;

void Mover::Destination(Vector3 destination, float time, bool local) {
    m_Local = local;
    m_TotalTime = time > 0 ? time : 1;
    m_Destination = destination;
    m_Origin = local ? Object().LocalPosition() : Object().Position();
}
void Mover::Moving() {
    if (!m_Local) Object().LookAt(m_Destination);
    m_Moving = true;
    m_OriginTime = Engine::Time::Real();
}
void Mover::TriggerAnim(const std::string& triggerName) {
    if (m_Animator) m_Animator->Player.SetTrigger(triggerName);
}

void Mover::Update() {
    if (!m_Moving) return;
    const double t = (Engine::Time::Real() - m_OriginTime) / m_TotalTime;
    const Vector3 place = PlaceAt(Engine::Clamp01(static_cast<float>(t)));
    if (m_Local)
        Object().SetLocalPosition(place);
    else
        Object().SetPosition(place);
    // The place above was computed with t clamped to 1, so the last step still puts the object at
    // the end of the way before the movement stops.
    if (t > 1) m_Moving = false;
}

Vector3 Mover::ArcAt(float t, Vector3 below) const {
    // The centre is added back after the slerp, so t = 0 gives m_Origin again.
    const Vector3 centre = (m_Origin + m_Destination) * 0.5f - below;
    return centre + Engine::Slerp(m_Origin - centre, m_Destination - centre, t);
}

void ArcMover::LocateLeft() {
    m_Left = Object().Position().x < CameraCenterLocator::LocateCenter().x;
}
Vector3 ArcMover::PlaceAt(float t) const {
    const Vector3 way = m_Destination - m_Origin;
    const Vector3 side = Engine::AngleAxis(90, Engine::Axis::Up) * Engine::Normalize(way);
    const float aside = m_Left ? -std::abs(m_HVOffset.x) : std::abs(m_HVOffset.x);
    // The offset scales with the way: m_HVOffset.y = 0.5 over a distance of 10 puts the centre 5
    // below the middle.
    return ArcAt(t, (Engine::Axis::Up * m_HVOffset.y + side * aside) * glm::length(way));
}

void TimeMover::Awake() {
    if (!m_Animator) m_Animator = Object().GetComponentInChildren<Engine::Animator>();
}
Vector3 TimeMover::PlaceAt(float t) const {
    return m_Curve ? ArcAt(t, m_CurveOffset) : Engine::Lerp(m_Origin, m_Destination, t);
}

}  // namespace Varnok
