/*
 * Moves the small things that items send out and ends them at a hit or after their time. The
 * sender sets the ID, target, focus and velocity; OnBorrow starts the flight, and Update then runs
 * UpdateBegin, Movement and, when the time is up, Dead. The kinds replace single steps of this:
 * pursuit steers in UpdateBegin, the arc has its own Movement, and some show a blast in Dead.
 * RevertImpl gives the object back to the pool, so the steps after a possible hit first ask
 * whether it is still running.
 */
#include "game/Fishery/Items/ItemTinyElement.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Hits/PoolEffects.h"
#include "game/Fishery/Items/ItemManager.h"
#include "game/Fishery/Weapons/PriorityTargets.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

using Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(ItemTinyElement, Engine::Component)
    .Method("OnBorrow", &ItemTinyElement::OnBorrow)
    .Method("OnRevert", &ItemTinyElement::OnRevert);
ENGINE_REGISTER(ItemTinyCollisionAssistor, CollisionAssistorBase);
ENGINE_REGISTER(ItemTinyMoveElement, ItemTinyElement);
ENGINE_REGISTER(ItemTinyDeadImpactElement, ItemTinyMoveElement);
ENGINE_REGISTER(ItemTinyPredictElement, ItemTinyDeadImpactElement);
ENGINE_REGISTER(ItemTinyBomb, ItemTinyMoveElement);
ENGINE_REGISTER(ItemTinyProjectile, ItemTinyMoveElement);
ENGINE_REGISTER(ItemTinyStillProjectile, ItemTinyMoveElement);
ENGINE_REGISTER(ItemTinyMissile, ItemTinyPredictElement);
ENGINE_REGISTER(ItemTinyCurveProjectile, ItemTinyDeadImpactElement);

AttackKind ItemTinyElement::Kind() const {
    return {FisheryAttackInfoManager::InfoType::Item, &ItemManager::SendHit};
}
// Hits are reported under these IDs, so they have to be set before the first one.
void ItemTinyElement::SetID(SeatTag tag, int32_t itemID, int32_t verifyID) {
    m_Tag = tag;
    m_ItemID = itemID;
    m_VerifyID = verifyID;
}
void ItemTinyElement::HittingEntity(Engine::Entity entity) {
    EachAssistor([&](auto& assistor) { assistor.HittingEntity(entity); });
}
// The assistors end before the object goes back, so that it doesn't go on hitting from the pool.
void ItemTinyElement::RevertImpl() {
    EndAssistors();
    PoolEffects::Revert(Object());
}

void ItemTinyCollisionAssistor::InitStorer(CommonCollisionStorer& storer) {
    TinyCollisionAssistor::InitStorer(storer);
    // After the base, so that the items' own choice of targets holds.
    storer.SetQueryDesc(ItemManager::QueryDesc());
}

void ItemTinyMoveElement::OnBorrow() {
    RenderNodeOn();
    ClearTrails();
    // The object is used again and again; an old time would end the new flight early.
    m_Time = 0;
    BeginAssistors();
}
void ItemTinyMoveElement::OnRevert() {
    EndAssistors();
    RenderNodeOff();
}
void ItemTinyMoveElement::Update() {
    const float deltaTime = Engine::Time::Delta();
    UpdateBegin();
    if (!IsRunning()) return;  // it has hit
    m_Time += deltaTime;
    Movement(deltaTime);
    // Movement can end the flight itself, as the arc does, and Dead must not run a second time.
    if (IsRunning() && m_Time >= m_LiveTime) Dead();
}
void ItemTinyMoveElement::Movement(float deltaTime) {
    // Indexed by direction minus 2, as Up is 2 in the enum: Left is 4 and takes entry 2, which is
    // {-1, 0, 0}. The order has to follow the enum.
    static constexpr Vector3 world[] = {{0, 1, 0}, {0, -1, 0}, {-1, 0, 0}, {1, 0, 0}};  // from Up on
    const Vector3 way = m_Direction == Direction::Back ? -Object().Forward()
                        : m_Direction >= Direction::Up ? world[static_cast<int32_t>(m_Direction) - 2]
                                                       : Object().Forward();
    Object().SetPosition(Object().Position() + way * (m_Velocity * deltaTime));
}

void ItemTinyDeadImpactElement::Dead() {
    PoolEffects::Show(m_BlastEffect, Object().Position(), IsAudioMute());
    BeginAssistors();
    // Last, because the blast needs the position while the element is still in use.
    RevertImpl();
}

void ItemTinyPredictElement::OnBorrow() {
    ItemTinyDeadImpactElement::OnBorrow();
    m_TargetLastPos = {};
}
// Steers towards the target while it is a fish with a known position. Close enough counts as a
// hit, which can end the element; that's why Update asks IsRunning right after this.
void ItemTinyPredictElement::UpdateBegin() {
    Vector3 place;
    if (FishManager::IsFish(m_Target) && EntityCommonManager::QueryPosition(m_Target, place)) {
        if (IsNear(Object(), place)) return HittingEntity(m_Target);
        return TurnTowards(Object(), place, m_Velocity);
    }
    if (!m_AutoFindTarget) return;
    // The range is squared: 100 reaches 10 units. Steering towards the new target begins with the
    // next update.
    if (const auto found = CommonTargetManager::FindRandomTarget(Object().Position(), m_FindDistanceSq))
        m_Target = found->entity;
}

// The time is that of the straight way: a distance of 150 at a velocity of 100 takes 1.5 seconds.
// If either is zero, the former time stays, which also keeps the division valid.
void ItemTinyCurveProjectile::CalculateTotalTime() {
    if (m_DistanceRange != Vector2()) m_Distance = RandomUtils::GetRandomFloat(m_DistanceRange);
    if (m_Distance > 0 && m_Velocity > 0) m_TotalTime = m_Distance / m_Velocity;
}
void ItemTinyCurveProjectile::SetVelocity(float velocity) {
    ItemTinyDeadImpactElement::SetVelocity(velocity);
    // Draws a new distance too, if there is a range.
    CalculateTotalTime();
}
// Lays out the whole arc at once from the present position and the focus, so both have to be set
// before. A later SetFocusPos doesn't change a flight under way.
void ItemTinyCurveProjectile::OnBorrow() {
    const Vector3 begin = Object().Position();
    m_PosEnd = begin + Engine::Normalize(m_FocusPos - begin) * m_Distance
               + Engine::SharedSphereRandom().InsideUnitSphere() * m_EndOffset;
    // The centre lies below the middle of the way, and to one side: the arc bends to the other.
    const Vector3 way = m_PosEnd - begin;
    const auto side = Engine::AngleAxis(static_cast<float>(RandomUtils::GetRandomInt(0, 360)), Engine::Axis::Up);
    // With a curvature of 0.2 and a random part from 0.5 to 1, a way of 100 puts the centre 10 to
    // 20 below its middle.
    const float up = RandomUtils::GetRandomFloat(m_RandomV) * m_Curvature.y,
                sideways = RandomUtils::GetRandomFloat(m_RandomH) * m_Curvature.x;
    m_Center = begin + way * 0.5f - side * way * sideways - Engine::Axis::Up * (glm::length(way) * up);
    // Slerp turns one direction into another, so both ends are taken relative to the centre, and
    // Movement adds the centre again.
    m_CurveBegin = begin - m_Center;
    m_CurveEnd = m_PosEnd - m_Center;
    m_CurveTime = 0;
    ItemTinyDeadImpactElement::OnBorrow();
}
void ItemTinyCurveProjectile::Movement(float deltaTime) {
    // Looks at the time before adding to it. The end is thus set exactly, one call after the time
    // has run out, and the blast appears there.
    if (m_CurveTime >= m_TotalTime) {
        Object().SetPosition(m_PosEnd);
        return Dead();
    }
    m_CurveTime += deltaTime;
    const Vector3 from = Object().Position(),
                  to = m_Center + Engine::Slerp(m_CurveBegin, m_CurveEnd, m_CurveTime / m_TotalTime);
    Object().SetPosition(to);
    // Faces along the step just made, so the nose follows the arc.
    Object().SetForward(to - from);
}

}  // namespace Varnok
