/*
 * Jitters a node around a rest position until a deadline in real time. ShakeOn notes the position
 * and sets the deadline, Update picks a new random offset each time, and ShakeOff puts the node
 * back.
 */
#include "game/World/Movement/ShakeActuator.h"

#include "engine/Core/Random.h"
#include "engine/Core/Time.h"

namespace Varnok {

ENGINE_REGISTER(ShakeActuator, Engine::Component);
ENGINE_REGISTER(ImpactActuator, Engine::Component);

void ShakeActuator::ShakeOn() {
    if (!m_ShakeNode) return;
    // Not taken again during a shake, when the node's current place is already displaced.
    if (!m_Shaking) m_OriginPos = m_Zero ? Engine::Vector3() : m_ShakeNode->LocalPosition();
    m_Shaking = true;
    RefreshTime();
}

void ShakeActuator::RefreshTime() {
    m_EndRealTime = Engine::Time::Real() + m_ShakeTime;
}

void ShakeActuator::ShakeOff() {
    if (!m_ShakeNode) return;
    m_Shaking = false;
    m_ShakeNode->SetLocalPosition(m_OriginPos);
}

void ShakeActuator::Update() {
    if (!m_Shaking || !m_ShakeNode) return;
    if (Engine::Time::Real() >= m_EndRealTime) return ShakeOff();
    m_ShakeNode->SetLocalPosition(m_OriginPos + Engine::SharedSphereRandom().InsideUnitSphere() * m_Offset);
}

}  // namespace Varnok
