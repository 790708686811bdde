/*
 * Works out the steering force of one entity from the behaviours that are switched on.
 * CalculateForce starts from zero, marks the neighbours and then asks the behaviours in a fixed
 * order until MaxForce is used up. A behaviour turns a target into a wished velocity, and Towards
 * makes a force of it; Separation instead pushes away from the marked neighbours. m_Destination is
 * shared: Pursuit overwrites it, and Interpose, later in the same pass, reads the new value.
 */
#include "game/World/Presentation/SteeringManager.h"

#include "game/Basics/Containers/GameRecords.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Engine::Normalize, Engine::Vector3;

namespace {

// The log has named a missing row; then nothing pulls.
const Data::SteeringData& Settings() {
    // Static, so that the reference returned stays valid after the call.
    static const Data::SteeringData none;
    const auto* data = Data::SteeringData::GetData();
    return data ? *data : none;
}

}  // namespace

void SteeringManager::SetDestination(Vector3 destination) {
    // Callers may repeat the same destination without filling the log.
    if (destination == m_Destination) return;
    m_Destination = destination;
    LogManager::FormatDebug("{0} Steering destination: {1}", m_Owner.Name(), destination);
}

void SteeringManager::FindNeighbors() {
    // The mark is written into the other entity's manager, which has just one for everybody who
    // looks. It therefore holds only until another owner does the same, and CalculateForce renews
    // it right before Separation reads it. The owner clears its own mark if it is in the list.
    for (const MovableEntity* other : m_Owner.Neighbors()) {
        if (SteeringManager* steering = other->Steering())
            steering->m_TagNeighbour =
                other != &m_Owner && m_Owner.GetDistanceToPositionSqr(other->Position()) < Settings().viewDistanceSqr;
    }
}

Vector3 SteeringManager::Towards(const char* name, Vector3 target, Vector3 desiredVelocity) const {
    LogManager::FormatDebug("{0} {1}: target={2} desiredVelocity={3}", m_Owner.Name(), name, target, desiredVelocity);
    // The force is the change of velocity still needed: wished (3,0,0) at a present (1,0,0) gives
    // (2,0,0).
    return desiredVelocity - m_Owner.Velocity();
}
Vector3 SteeringManager::Seek(Vector3 target) const {
    return Towards("Seek", target, Normalize(target - m_Owner.PositionYZero()) * m_Owner.MaxSpeed());
}
Vector3 SteeringManager::Flee(Vector3 target) const {
    return Towards("Flee", target, Normalize(m_Owner.PositionYZero() - target) * m_Owner.MaxSpeed());
}
Vector3 SteeringManager::Arrive(Vector3 target, DecelerationType deceleration) const {
    const Vector3 way = target - m_Owner.PositionYZero();
    const float distance = glm::length(way),
                slowness = Settings().decelerationFactor * static_cast<float>(deceleration);
    // At the target there is no direction, and the division by distance below would fail.
    if (distance <= 0) return {};
    // The speed falls with the distance. With a slowness of 2 and a MaxSpeed of 5, a distance of 6
    // gives speed 3, and one of 20 is held at 5. Dividing by distance once more makes a direction
    // of the way.
    return Towards("Arrive", target, way * (std::min(distance / slowness, m_Owner.MaxSpeed()) / distance));
}
Vector3 SteeringManager::Pursuit(const MovableEntity& entity) {
    const float distance = glm::distance(entity.PositionYZero(), m_Owner.PositionYZero());
    // Aims where the entity will be after the time its own speed needs for the gap: 10 away at
    // speed 5 looks 2 ahead. One that stands still is aimed at directly, which also avoids
    // dividing by zero.
    m_Destination = entity.FuturePosition(Utils::IsZero(entity.SpeedSqr()) ? 0 : distance / entity.Speed());
    return Arrive(m_Destination, Fast);
}
Vector3 SteeringManager::Evade(const MovableEntity& entity) const {
    const float square = m_Owner.GetDistanceToPositionYZeroSqr(entity.Position());
    // Both sides are squares, so the root is taken only for threats within range.
    if (square > Settings().threatRangeSqrFactor) return {};
    // Looks ahead by the distance over both speeds together: 12 away at 4 and 2 gives 2.
    return Flee(entity.FuturePosition(std::sqrt(square) / Utils::ZeroDivisor(m_Owner.MaxSpeed() + entity.Speed())));
}
Vector3 SteeringManager::Interpose(Vector3 target) const {
    if (const EntityBase* relative = m_Owner.RelativeEntity())
        target += Normalize(relative->PositionYZero() - target) * m_InterposeDist;
    return Arrive(target, Normal);
}
Vector3 SteeringManager::Separation() const {
    Vector3 sum;
    for (const MovableEntity* other : m_Owner.Neighbors()) {
        if (other == &m_Owner || !other->Steering() || !other->Steering()->IsNeighbour()) continue;
        const Vector3 away = m_Owner.PositionYZero() - other->PositionYZero();
        // The push has the length 1 / distance, so 2 away gives 0.5 and 4 away 0.25. Entities on
        // the same spot are left out, since no direction leads away.
        if (const float distance = glm::length(away); distance > 0.00001f) sum += away / (distance * distance);
    }
    LogManager::FormatDebug("{0} Separation: result={1}", m_Owner.Name(), sum);
    return sum * Settings().separationFactor;
}

// False when there is no force left.
bool SteeringManager::AccumulateForce(Vector3 add) {
    // With a MaxForce of 10 and a force of length 7, 3 remain, and an addition of length 5 is cut
    // to 3. That still returns true; the next call finds nothing left and ends the chain.
    const float remaining = m_Owner.MaxForce() - glm::length(m_SteeringForce);
    if (remaining <= 0) return false;
    m_SteeringForce += Normalize(add) * std::min(glm::length(add), remaining);
    return true;
}

Vector3 SteeringManager::CalculateForce() {
    m_SteeringForce = {};
    FindNeighbors();
    // What comes first counts again with each that follows.
    Vector3 sum;
    // A behaviour that is off returns true, so that the chain goes on. The force comes as a
    // function, so it is worked out only when its turn comes; the null checks on pursued and
    // evaded rely on that.
    const auto add = [&](bool isOn, auto&& force) {
        if (!isOn) return true;
        sum += force();
        return AccumulateForce(sum);
    };
    const MovableEntity *pursued = m_Owner.PursuitEntity(), *evaded = m_Owner.EvadeEntity();
    // The order is the priority. Once a step returns false the later ones don't run, so Pursuit
    // then leaves m_Destination as it was.
    add(IsSeparationOn(), [&] { return Separation(); }) && add(IsSeekOn(), [&] { return Seek(m_Destination); })
        && add(IsArriveOn(), [&] { return Arrive(m_Destination, Fast); })
        && add(IsPursuitOn() && pursued, [&] { return Pursuit(*pursued); })
        && add(IsEvadeOn() && evaded, [&] { return Evade(*evaded); })
        && add(IsInterposeOn(), [&] { return Interpose(m_Destination); });
    // Each addition was already cut to what remained, so this only catches rounding.
    if (glm::length(m_SteeringForce) > m_Owner.MaxForce())
        m_SteeringForce = Normalize(m_SteeringForce) * m_Owner.MaxForce();
    return m_SteeringForce;
}

}  // namespace Varnok
