/*
 * Gives the item kinds what sets them apart from their shared bases: where a cluster missile
 * starts, how the beam ball flies, when the change of state strikes, how the creature is dragged.
 * OnBorrow prepares the state of one use, and the updates then work from it. The change of state
 * and the creature strike only where IsSelf holds, so other players' copies are there to be looked
 * at.
 */
#include "game/Fishery/Items/ItemKinds.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Items/ItemManager.h"
#include "game/Fishery/Weapons/WeaponController.h"
#include "game/World/Cameras/UIToucher.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {

using Engine::Vector3;

ENGINE_REGISTER(ItemCommon, ItemElement);
ENGINE_REGISTER(ItemDeepSeaBomb, ItemSpawnElement);
ENGINE_REGISTER(ItemArrowRain, ItemFocusElement);
ENGINE_REGISTER(ItemClusterMissile, ItemSpawnElement);
ENGINE_REGISTER(ItemBeamBall, ItemAccelerationElement);
ENGINE_REGISTER(ItemChangeState, ItemAnimElement);
ENGINE_REGISTER(ItemSummonLineation, ItemAppointLocationElement);

// Scatters in x and y only; the zero in z keeps the missiles at the depth of the weapon plus its
// offset. Without a weapon they start at the item itself.
Vector3 ItemClusterMissile::SpawnPosition() const {
    const auto weapon = WeaponManager::GetWeapon(m_Tag);
    if (!weapon) return Object().Position();
    return weapon->Object().Position() + m_SpawnOffset
           + Engine::SharedSphereRandom().InsideUnitSphere() * Vector3(m_SpawnRange, m_SpawnRange, 0);
}
Engine::Quaternion ItemClusterMissile::SpawnRotation() const {
    const auto weapon = WeaponManager::GetWeapon(m_Tag);
    return (weapon ? weapon->Object() : Object()).Rotation();
}

// --- The beam ball

void ItemBeamBall::OnBorrow() {
    ItemAccelerationElement::OnBorrow();
    ResetParameters();
}
void ItemBeamBall::OnRevert() {
    ItemAccelerationElement::OnRevert();
    // The flight moves this child node away from the item, so it has to go back before the next
    // use.
    if (m_BallNode) m_BallNode->SetLocalPosition({});
}
// Only the ball moves, not the item. The way is worked out anew on each call, so a focus that
// follows the finger bends the flight.
void ItemBeamBall::Movement(float deltaTime) {
    if (!m_BallNode) return;
    const Vector3 place = m_BallNode->Position(),
                  way = m_FocusNode ? Engine::Normalize(FocusPosition() - place) : m_BallNode->Forward();
    m_BallNode->SetPosition(place + way * (m_Velocity * deltaTime));
}
void ItemBeamBall::UpdateEnd() {
    if (IsStriking()) BeginAssistors();
}

// --- The change of state

void ItemChangeState::OnBorrow() {
    ItemAnimElement::OnBorrow();
    const float remaining = DynamicParameter().serverTime - SynchronizationTimeManager::GetServerTime();
    // With a delay of 0.5 and 0.3 seconds left it never strikes, since its time would be over
    // first.
    m_Delay = IsSelf() && remaining >= m_DelayTime;
    m_Time = 0;
}
void ItemChangeState::Update() {
    ItemAnimElement::Update();
    if (!m_Delay || !IsRunning()) return;
    m_Time += Engine::Time::Delta();
    if (m_Time < m_DelayTime) return;
    // Cleared before the strike, so that one use strikes once.
    m_Delay = false;
    BeginAssistors();
}
// Takes the first m_TenthsOfFew of every ten IDs. With 3 and twelve IDs, the indices 0, 1, 2, 10
// and 11 are sent.
void ItemChangeState::SendHit(const Ids& uniqueIDs) {
    Ids some;
    for (size_t i = 0; i < uniqueIDs.size(); ++i)
        if (static_cast<int32_t>(i % 10) < m_TenthsOfFew) some.push_back(uniqueIDs[i]);
    if (!some.empty()) NetworkMessageManager::SendStateHit(AttackID(), StaticParameter().impactState, m_VerifyID, some);
}

// --- The creature

void ItemSummonLineation::OnBorrow() {
    ItemAppointLocationElement::OnBorrow();
    RenderNodeOn();
    ClearTrails();
    if (IsSelf()) InitScreenParameter(Object());
}
void ItemSummonLineation::OnRevert() {
    RenderNodeOff();
}
void ItemSummonLineation::Update() {
    ItemAppointLocationElement::Update();
    if (!IsRunning() || !IsSelf()) return;
    if (TouchManager::Press()) {
        m_Attack = true;
        ModelAnim(CheckInputDrag(Object()));
        EventDispatcher::TriggerEvent(Events::TargetEvent::Movement, Object().Position());
    }
    const auto hit = m_Attack ? Strike(ItemManager::QueryDesc()) : std::nullopt;
    if (hit) {
        // The struck target has to be handed over before the assistors begin.
        PriorityAssistors(*hit);
        BeginAssistors();
    }
    // Comes after the strike, so the frame of the release can still hit.
    if (TouchManager::Up()) m_Attack = false;
}
void ItemSummonLineation::ModelAnim(Vector3 way) const {
    if (!m_ModelParent || !m_ModelNode) return;
    m_ModelParent->LookAt(Object().Position());
    const Vector3 direction = Engine::Normalize(way);
    if (glm::dot(direction, direction) <= m_ModelThreshold) return;
    // Measured from straight down: down gives 0, right 90, left -90. The clamp keeps a rounding
    // error from making acos return NaN.
    const float angle = std::acos(std::clamp(-direction.y, -1.0f, 1.0f)) * Engine::RadiansToDegrees;
    m_ModelNode->SetLocalAngles({0, 0, direction.x < 0 ? -angle : angle});
}

}  // namespace Varnok
