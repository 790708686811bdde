/*
 * Moves entities by velocities and works out speeds, times and pushes for them. A Rigidbody holds
 * the velocities and applies them at each fixed step; MovableEntity reads and changes them through
 * the one that Awake finds. The setters pass over a missing Rigidbody, while the readers of
 * velocity and mass need one.
 */
#include "game/World/Presentation/MovableEntity.h"

#include "engine/Core/Time.h"
#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Utilities/BaseEntityManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Presentation/SteeringManager.h"

namespace Varnok {

using Engine::Vector3;

namespace {
ENGINE_REGISTER(Rigidbody, Engine::Component);
}

void Rigidbody::FixedUpdate() {
    constexpr auto step = static_cast<float>(Engine::Time::FixedStep);
    // Velocities are per second, so each step adds its fraction; a body at rest isn't written to.
    if (Velocity != Vector3()) Object().SetPosition(Object().Position() + Velocity * step);
    if (AngularVelocity != Vector3()) Object().Turn(AngularVelocity * step);
}

// Defined here because the unique_ptr needs the whole type of SteeringManager, which the header
// only declares.
MovableEntity::MovableEntity() = default;
MovableEntity::~MovableEntity() = default;

void MovableEntity::Awake() {
    EntityBase::Awake();
    m_Rigidbody = Object().GetComponent<Varnok::Rigidbody>();
    if (!m_Rigidbody) LogManager::FormatError("MovableEntity {0} Rigidbody component is null!", Name());
}

void MovableEntity::Initialize() {
    m_FreezeVelocity = m_FreezeAngular = {};
    // A second call destroys the old steering, so pointers got from Steering() must not be kept
    // across it.
    m_Steering = std::make_unique<SteeringManager>(*this);
}

void MovableEntity::ReleaseReferences() {
    EntityBase::ReleaseReferences();
    m_Rigidbody = nullptr;
}

Vector3 MovableEntity::Destination() const {
    // Before Initialize it counts as having arrived.
    return m_Steering ? m_Steering->Destination() : PositionYZero();
}

void MovableEntity::SetVelocity(Vector3 velocity) {
    if (m_Rigidbody) m_Rigidbody->Velocity = velocity;
}
void MovableEntity::SetAngularVelocity(Vector3 velocity) {
    if (m_Rigidbody) m_Rigidbody->AngularVelocity = velocity;
}
void MovableEntity::MovePosition(Vector3 position) {
    if (m_Rigidbody) SetPosition(position);
}

void MovableEntity::AutoMaxSpeed(float time, Vector3 destination) {
    if (Utils::IsZero(time) || destination == PositionYZero()) return;
    // 10 units in 4 seconds give 2.5, plus autoSpeedFactor.
    if (const auto* data = Data::SpeedData::GetData())
        m_MaxSpeed = glm::distance(destination, PositionYZero()) / time + data->autoSpeedFactor;
}
void MovableEntity::ApplyDrag() {
    // Works per call and not per second: a factor of 0.9 applied twice leaves 0.81.
    if (const auto* data = Data::SteeringData::GetData()) SetVelocity(Velocity() * data->dragFactor);
}
void MovableEntity::TruncateToMaxSpeed() {
    if (Speed() > m_MaxSpeed) SetVelocity(Engine::Normalize(Velocity()) * m_MaxSpeed);
}

void MovableEntity::Freeze() {
    // A second Freeze would save the zeros of the sleeping body over the real velocities.
    if (std::exchange(m_Freeze, true)) return;
    m_FreezeVelocity = Velocity();
    m_FreezeAngular = AngularVelocity();
    m_Rigidbody->Sleep();
    FreezeImpl();
}
void MovableEntity::Unfreeze() {
    if (!std::exchange(m_Freeze, false)) return;
    SetVelocity(m_FreezeVelocity);
    SetAngularVelocity(m_FreezeAngular);
    UnfreezeImpl();
}

float MovableEntity::ArriveForecastTime(Vector3 position) const {
    // The check also keeps out 0 / 0 while no maximum speed is set.
    return position == PositionYZero() ? 0 : glm::distance(position, PositionYZero()) / m_MaxSpeed;
}
Vector3 MovableEntity::FuturePosition(float time) const {
    // Speed 4 with friction -1 covers 8 - 2 = 6 in 2 seconds.
    const Vector3 way = Velocity() * time + Engine::Normalize(Velocity()) * (0.5f * Friction() * time * time);
    return PositionYZero() + way * Vector3(1, 0, 1);
}
float MovableEntity::TimeToTarget(Vector3 origin, Vector3 target, float force) const {
    const float speed = force / Mass(), distance = glm::distance(origin, target);
    if (Friction() == 0) return speed > 0 ? distance / speed : -1;
    // Solves distance = speed * t + friction * t * t / 2 for the first arrival. Speed 4, friction
    // -2 and distance 3 give 16 - 12 = 4, then (2 - 4) / -2 = 1 second. At distance 5 it is 16 -
    // 20, below 0: it stops short.
    const float square = speed * speed + 2 * distance * Friction();
    return square < 0 ? -1 : (std::sqrt(square) - speed) / Friction();
}
float MovableEntity::ForceToTarget(Vector3 origin, Vector3 target, float time) const {
    if (time <= 0) {
        LogManager::FormatWarning("ForceToTarget time {0} is invalid.", time);
        time = 0.01f;
    }
    // The same equation solved for the push: with mass 1, distance 3, friction -2 and 1 second it
    // gives 3 + 1 = 4.
    return Mass() * (glm::distance(origin, target) - 0.5f * Friction() * time * time) / time;
}

void BaseEntityManager::EnforceNonPenetration(MovableEntity& entity) {
    for (const auto& [id, one] : ms_Entities) {
        const auto* other = dynamic_cast<const MovableEntity*>(one);
        if (!other || other == &entity || !other->IsValid()) continue;
        // Read anew for each neighbour, since the push from the last one may have moved it. Only
        // this entity gives way: radii of 1 and 1 at distance 1.5 push it 0.5 further off.
        const Vector3 place = entity.PositionYZero(), away = place - other->PositionYZero();
        const float distance = glm::length(away),
                    overlap = other->ColliderRadius() + entity.ColliderRadius() - distance;
        // Two in the same place part to the side.
        if (overlap >= 0) entity.SetPosition(place + (distance > 0 ? away / distance : Engine::Axis::Right) * overlap);
    }
}

}  // namespace Varnok
