/*
 * Advances a share of the way from 0 to 1 in every Update and places the object by it. SetLinear
 * has to come first, as it sets the ends, the speed and the callback. Update then asks the virtual
 * Next for a position, where the variants change the pace, and CheckArrived ends the flight.
 */
#include "game/World/Effects/LinearEffects.h"

#include "engine/Core/Time.h"
#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Utilities/Utils.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Engine::Vector3;

ENGINE_REGISTER(LinearConstantEffect, Engine::Component);
ENGINE_REGISTER(LinearAccelerateEffect, Engine::Component);
ENGINE_REGISTER(LinearDecelerateEffect, Engine::Component);
ENGINE_REGISTER(ArcMoveEffect, Engine::Component);

void LinearEffect::SetLinear(Vector3 origin, Vector3 target, float speed, Arrived arrived, float offset) {
    const float distance = glm::distance(origin, target);
    // A positive offset shifts the start toward the target: from 0 to 10 with offset 2, it begins
    // at 2. Ends that coincide would mean a division by 0.
    if (!Utils::IsEqual(offset, 0) && distance > 1e-5f) origin += offset / distance * (target - origin);
    Object().SetPosition(origin);
    m_Origin = origin;
    m_Target = target;
    m_Speed = speed;
    m_Arrived = std::move(arrived);
    m_Time = 0;
    if (speed <= 0) LogManager::FormatError("Linear speed must be greater than zero: {0}", speed);
}

void LinearEffect::Update() {
    Object().SetPosition(Next());
    CheckArrived();
}

Vector3 LinearEffect::Next() {
    // Capped at 1, so a long frame can't overshoot. At speed 0.5 the way takes two seconds.
    m_Time = std::min(m_Time + Engine::Time::Delta() * m_Speed, 1.0f);
    return glm::mix(m_Origin, m_Target, std::max(m_Time, 0.0f));
}

void LinearEffect::CheckArrived() {
    const Data::CalculatorData* data = Data::CalculatorData::GetData();
    const Vector3 left = m_Target - Object().Position();
    if (!data || glm::dot(left, left) > data->equalMoveSqr) return;
    // The callback may destroy this effect, so the reference is tested again before DestroyNow.
    const Engine::Ref<LinearEffect> self(this);
    // Emptied before the call, so that it can't run twice.
    if (const auto arrived = std::exchange(m_Arrived, nullptr)) arrived();
    if (self) Engine::SceneObject::DestroyNow(*this);
}

void LinearAccelerateEffect::SetLinear(Vector3 origin, Vector3 target, float speed, float accelerate, Arrived arrived,
                                       float offset) {
    LinearEffect::SetLinear(origin, target, speed, std::move(arrived), offset);
    m_Accelerate = accelerate;
}
Vector3 LinearAccelerateEffect::Next() {
    // Speed 0.5 with -0.2 goes to 0.3, then 0.1, and stays there.
    if (m_Speed + m_Accelerate > 0) m_Speed += m_Accelerate;
    return LinearEffect::Next();
}

Vector3 LinearDecelerateEffect::Next() {
    // Called just to advance m_Time. The step starts from the current position: with 10 left,
    // shares of 0.1 and 0.2 leave 9, then 7.2.
    LinearEffect::Next();
    return glm::mix(Object().Position(), m_Target, std::clamp(m_Time, 0.0f, 1.0f));
}

}  // namespace Varnok
