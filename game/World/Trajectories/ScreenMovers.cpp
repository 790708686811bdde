/*
 * Moves scene objects frame by frame while their ScreenMover base is switched on. A start method
 * (OnBorrow, RunFall or RunUp) works out the limits or the target from where the object is then,
 * and calls MoveOn. Move then takes one step per Update until time or place says it is done, and
 * switches itself off before it tells the pool or the callbacks.
 */
#include "game/World/Trajectories/ScreenMovers.h"

#include "engine/Core/Time.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Basics/Utilities/GeometryUtils.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Effects/EffectPoolManager.h"

namespace Varnok {

using Engine::Vector3, Engine::Vector4;

ENGINE_REGISTER(BounceMoveActuator, Engine::Component)
    .Method("OnBorrow", &BounceMoveActuator::OnBorrow)
    .Method("OnRevert", &BounceMoveActuator::OnRevert);
ENGINE_REGISTER(RandomFallMoveActuator, Engine::Component);
ENGINE_REGISTER(RandomUpMoveActuator, Engine::Component);

namespace {

constexpr float Near = 5;  // enough to have arrived

// The setters refuse speeds that aren't positive, but recorded fields don't pass through them.
// With 0 an object would never arrive.
float OrOne(float speed) {
    return speed > 0 ? speed : 1;
}

}  // namespace

// The edges are looked up only here, from the present position, so they don't follow a later
// SetOrigin.
void BounceMoveActuator::OnBorrow() {
    SetMoveSpeed(RandomUtils::GetRandomFloat(m_SpeedRange));
    const Vector4 seen = CameraCenterLocator::LocateBoundary(Object().Position(), 0, 0);
    m_BoundaryX = {seen.x, seen.y};
    m_BoundaryY = {seen.z, seen.w};
    m_RealOver = Engine::Time::Real() + m_LiveTime;
    MoveOn();
}

void BounceMoveActuator::Move() {
    if (Engine::Time::Real() >= m_RealOver) {
        MoveOff();
        if (const auto pool = EffectPoolManager::DefaultPool()) pool->Revert(&Object());
        return;
    }
    const float step = Engine::Time::Delta() * m_MoveSpeed;
    const Vector3 next =
        Object().Position() + Vector3(static_cast<float>(m_DirectionX), static_cast<float>(m_DirectionY), 0) * step;
    // The new direction counts from the next frame on. This step is still taken in full, so the
    // object can end slightly past the edge.
    m_DirectionX = GeometryUtils::BoundaryBounce(m_DirectionX, next.x, m_BoundaryX);
    m_DirectionY = GeometryUtils::BoundaryBounce(m_DirectionY, next.y, m_BoundaryY);
    Object().LookAt(next);
    Object().SetPosition(next);
}

void RandomFallMoveActuator::Awake() {
    m_DownSpeed = OrOne(m_DownSpeed);
}
void RandomFallMoveActuator::RunFall(Engine::Action<> arrived) {
    m_ArrivedFunc = std::move(arrived);
    const Vector3 here = Object().Position();
    // Left of the middle it drifts right, otherwise left. The side is chosen once per fall.
    m_DirectionX = here.x < CameraCenterLocator::LocateSymmetry(here, SymmetryMode::Horizontal).x ? 1.0f : -1.0f;
    m_DownY = CameraCenterLocator::LocateOffscreen(here, m_DownOffset, OffscreenDirection::Down);
    MoveOn();
}
void RandomFallMoveActuator::Move() {
    const Vector3 here = Object().Position();
    if (here.y <= m_DownY + Near) {
        // Stopping comes first, so a MoveOn from within the callback stays in force.
        MoveOff();
        if (m_ArrivedFunc) m_ArrivedFunc();
        return;
    }
    const float delta = Engine::Time::Delta();
    Object().SetPosition(here + Vector3(m_HorizontalSpeed * m_DirectionX, -m_DownSpeed, 0) * delta);
    m_DownSpeed += m_GravitySpeed;
    if (m_Rotate) Object().Turn({0, m_RotateSpeed * delta, 0});
}

void RandomUpMoveActuator::Awake() {
    m_MoveSpeed = OrOne(m_MoveSpeed);
    m_Origin = Object().Position();
}
void RandomUpMoveActuator::RunUp(Engine::Action<> arrived, Engine::Action<> returned) {
    m_ArrivedFunc = std::move(arrived);
    m_ReturnFunc = std::move(returned);
    m_Origin = Object().Position();
    m_UpTarget = CameraCenterLocator::RandomOffscreen(m_Origin, m_UpOffset, OffscreenDirection::Up, m_XRange);
    MoveOn();
}
void RandomUpMoveActuator::Move() {
    const Vector3 way = (m_Returning ? m_Origin : m_UpTarget) - Object().Position();
    // Compares squares, 25 here, to spare a root. It also keeps a zero vector away from
    // LookRotation below.
    if (glm::dot(way, way) <= Near * Near) return Arrived();
    const float step = m_MoveSpeed * Engine::Time::Delta();
    Object().SetRotation(Engine::Slerp(Object().Rotation(), Engine::LookRotation(way), step));
    // It flies where it faces, not straight at the target, so it makes a curve while the rotation
    // catches up.
    Object().SetPosition(Object().Position() + Object().Forward() * step);
}
// Runs twice in a round trip. Above the screen m_Returning becomes true, and a timer switches the
// movement on again after m_ReturnDelay. Back at the origin it becomes false, which leaves it
// ready for the next RunUp.
void RandomUpMoveActuator::Arrived() {
    MoveOff();
    m_Returning = !m_Returning;
    if (m_Returning) TimerManager::AddTimer(m_ReturnDelay, {static_cast<ScreenMover*>(this), &ScreenMover::MoveOn});
    if (const auto& told = m_Returning ? m_ArrivedFunc : m_ReturnFunc) told();
}

}  // namespace Varnok
