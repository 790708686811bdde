/*
 * Moves bullets through the air frame by frame, looks for their hits and sends them back to their
 * pool. Update is the shared path: it runs the clock, asks AssistCollision whether a hit is
 * wanted, looks for one by TargetAdvance or CollisionAdvance, moves the object, and calls Dead
 * when the time is over. The families change single steps by overriding these calls. Objects are
 * used again, so OnBorrow has to undo what the last flight left, and each override of it calls its
 * base first.
 */
#include "game/Fishery/Weapons/FlyingBullets.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Basics/Utilities/GeometryUtils.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Hits/PoolEffects.h"
#include "game/Fishery/Weapons/PriorityTargets.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"

namespace Varnok {

using Engine::SceneObject, Engine::Vector2, Engine::Vector3;

// The second name is the direct base from the header. A base stands above what derives from it.
ENGINE_REGISTER(BulletDelayElement, WeaponBulletElement);
ENGINE_REGISTER(BulletAccelerationElement, BulletDelayElement);
ENGINE_REGISTER(BulletDeadImpactElement, BulletDelayElement);
ENGINE_REGISTER(BulletPredictElement, BulletDeadImpactElement);
ENGINE_REGISTER(BulletPopupElement, BulletDelayElement);
ENGINE_REGISTER(WeaponBullet, BulletDelayElement);
ENGINE_REGISTER(WeaponAcceleratedBullet, BulletAccelerationElement);
ENGINE_REGISTER(WeaponPopupBullet, BulletPopupElement);
ENGINE_REGISTER(WeaponGuideBullet, BulletPredictElement);
ENGINE_REGISTER(WeaponProjectile, BulletDelayElement);
ENGINE_REGISTER(WeaponMissile, BulletPredictElement);
ENGINE_REGISTER(WeaponHoverMissile, BulletPredictElement);
ENGINE_REGISTER(WeaponPopupFrisbee, BulletPopupElement);
ENGINE_REGISTER(WeaponTrailing, BulletDeadImpactElement);
ENGINE_REGISTER(WeaponBeamBall, BulletAccelerationElement);
// These two override nothing, so they are registered by name; the strings are how they can be
// found.
ENGINE_REGISTER(WeaponRandomize, Engine::Component)
    .Method("OnBorrow", &WeaponRandomize::OnBorrow)
    .Method("OnRevert", &WeaponRandomize::OnRevert);

// --- Straight on

void BulletDelayElement::InitVelocity(float velocity) {
    // Zero or less keeps the velocity that is already set.
    if (velocity <= 0) return;
    m_Velocity = velocity;
    // The assistors work with GetRayParameter, which is made from m_Velocity, so they must hear of
    // each change.
    ChangeAssistorsRayParameter();
}

void BulletDelayElement::OnBorrow() {
    WeaponBulletElement::OnBorrow();
    RenderNodeOn();
    ClearTrails();
    m_Time = 0;
    m_Ended = false;
}

void BulletDelayElement::Update() {
    const float deltaTime = Engine::Time::Delta();
    // Comes before the hit check and the move, so that both use the same m_Velocity in this frame.
    UpdateBegin();
    m_Time += deltaTime;
    if (m_Ended) {
        // EndImpl has set m_Time back, so this counts from the end: with a delay of 2 and a live
        // time of 5 it goes back after 2 seconds.
        if (m_Time >= std::min(m_DelayRevertTime, m_LiveTime)) return RevertImpl();
    } else if (CollisionPossible() && AssistCollision(deltaTime)) {
        if (Locking())
            TargetAdvance(deltaTime);
        else
            CollisionAdvance(deltaTime);
    }
    // It may be back in its pool by now.
    if (!IsRunning()) return;
    // Also runs for a bullet that has ended and waits for its return; only the steps below are
    // left out for it.
    Movement(deltaTime);
    if (m_Ended) return;
    if (m_Time >= m_LiveTime) Dead();
    // Dead may have sent it back just now.
    if (IsRunning()) UpdateEnd();
}

void BulletDelayElement::Movement(float deltaTime) {
    Object().SetPosition(Object().Position() + Object().Forward() * (m_Velocity * deltaTime));
}

void BulletDelayElement::TargetAdvance(float deltaTime) {
    // Hits as soon as this frame's way reaches the target: at 100 units a second, 0.02 seconds and
    // an advance of 1, from 2 units on. If the target is gone, the lock is dropped and the next
    // frames use CollisionAdvance.
    if (!EntityCommonManager::QueryPosition(m_Target.entity, m_Target.position))
        m_Target.locking = false;
    else if (glm::distance(Object().Position(), m_Target.position) <= m_Velocity * deltaTime * m_RaycastAdvance)
        TargetHitted();
}
void BulletDelayElement::TargetHitted() {
    Hit({m_Target.entity, m_Target.position, m_Target.position, m_Target.position});
}

void BulletDelayElement::EndImpl() {
    // Both PiercingFailure and Dead can lead here for one flight. Only the first call does
    // anything; m_Ended stays set until the next OnBorrow.
    if (std::exchange(m_Ended, true)) return;
    RenderNodeOff();
    RenderEnd();
    if (!m_DelayRevert) return RevertImpl();
    // From here on m_Time measures the wait that Update compares with m_DelayRevertTime.
    m_Time = 0;
    FadeOut(Object(), !AssistDelay());
}

// --- Faster and faster

void BulletAccelerationElement::Awake() {
    BulletDelayElement::Awake();
    Acceleration::Begin(m_Velocity);
}
void BulletAccelerationElement::InitVelocity(float velocity) {
    if (velocity > 0) m_OriginVelocity = velocity;
    BulletDelayElement::InitVelocity(velocity);
}
void BulletAccelerationElement::OnBorrow() {
    BulletDelayElement::OnBorrow();
    // Accelerate has changed m_Velocity during the last flight; without this a used bullet would
    // start at its final speed.
    m_Velocity = m_OriginVelocity;
}
void BulletAccelerationElement::UpdateBegin() {
    if (Accelerate(m_Velocity)) ChangeAssistorsRayParameter();
}

// --- With a blast

void BulletDeadImpactElement::Dead() {
    PoolEffects::Show(m_BlastEffect, Object().Position(), IsAudioMute());
    // The last strike has to come before EndImpl, which may send the bullet back at once. Unlike
    // the base Dead, this way respects m_DelayRevert.
    BeginAssistors();
    EndImpl();
}

// --- After a fish

void BulletPredictElement::OnBorrow() {
    BulletDeadImpactElement::OnBorrow();
    m_TargetLastPos = {};
}

// True lets Update go on with its own hit check, also without a target, so that a missile on its
// way can still hit what it meets. False after a hit keeps the same frame from hitting twice.
bool BulletPredictElement::PursueTarget(float) {
    if (!ExistTargetEntity() || !EntityCommonManager::QueryPosition(m_Target.entity, m_Target.position)) {
        FindRandomTarget();
        return true;
    }
    if (IsNear(Object(), m_Target.position)) {
        TargetHitted();
        return false;
    }
    TurnTowards(Object(), m_Target.position, m_Velocity);
    return true;
}

void BulletPredictElement::FindRandomTarget() {
    if (!m_AutoFindTarget) return;
    // The search wants a squared distance: a reach of 30 is passed as 900. It leaves the target of
    // CommonTargetManager alone.
    const auto found =
        CommonTargetManager::FindRandomTarget(Object().Position(), m_Impact.distance * m_Impact.distance);
    // Found but not locked, so Update uses CollisionAdvance and not TargetAdvance.
    if (found) m_Target = {false, found->uniqueID, found->entity, found->position};
}

void WeaponHoverMissile::OnBorrow() {
    BulletPredictElement::OnBorrow();
    // AlignTo turns the object while it hovers, but the drift keeps this first direction. The
    // rotation must therefore be set before OnBorrow.
    m_OriginForward = Object().Forward();
    m_HoverElapse = 0;
}
bool WeaponHoverMissile::AssistCollision(float deltaTime) {
    // Counted before IsHovering is asked, so that Movement, which follows in the same frame, gets
    // the same answer.
    m_HoverElapse += deltaTime;
    if (!IsHovering()) return PursueTarget(deltaTime);
    if (ExistTargetEntity() && EntityCommonManager::QueryPosition(m_Target.entity, m_Target.position))
        AlignTo(Object(), m_Target.position, Engine::Curve(m_HoverTurnCurve).Evaluate(m_HoverElapse) * deltaTime);
    else
        FindRandomTarget();
    // No hits while it hovers, whatever is near.
    return false;
}
void WeaponHoverMissile::Movement(float deltaTime) {
    if (!IsHovering()) return BulletPredictElement::Movement(deltaTime);
    const float speed = Engine::Curve(m_HoverMoveCurve).Evaluate(m_HoverElapse);
    Object().SetPosition(Object().Position() + m_OriginForward * (speed * deltaTime));
}

// --- To and fro

void BulletPopupElement::OnBorrow() {
    BulletDelayElement::OnBorrow();
    m_Direction = {1, 1, 1};
}
void BulletPopupElement::Movement(float deltaTime) {
    if (!m_Boundary.rebound) return BulletDelayElement::Movement(deltaTime);
    Vector3 place = Object().Position();
    const Engine::Vector4 screen = CameraCenterLocator::LocateBoundary(place, 0, 0);
    const Vector2 bounds[] = {{screen.x, screen.y}, {screen.z, screen.w}, m_Boundary.boundaryZ};
    for (int axis = 0; axis < 3; ++axis) {
        // m_Direction holds a sign for each axis, and each axis moves by the whole step: at 100
        // units a second and 0.02 seconds, 2 units along x, y and z. A bounce changes the sign for
        // the next frame.
        place[axis] += static_cast<float>(m_Direction[axis]) * m_Velocity * deltaTime;
        m_Direction[axis] = GeometryUtils::BoundaryBounce(m_Direction[axis], place[axis], bounds[axis]);
    }
    // Must come before SetPosition, since the direction is taken from the old place to the new
    // one.
    Object().LookAt(place);
    Object().SetPosition(place);
}

void WeaponPopupFrisbee::PiercingSucceed(const HitParameter& hit) {
    static const Engine::Query others = Engine::All<ClickTag, FishTag>().None<DieTag, RemoveTag>();
    SceneObject& object = Object();
    const Vector3 place = object.Position(), forward = object.Forward(), normal = Engine::Normalize(hit.normal);
    // Start and end are the same place, so this asks what lies within m_Radius around the bullet.
    // With nobody there, the flight is mirrored at the surface: forward (0.6, 0, 0.8) at normal
    // (0, 0, -1) becomes (0.6, 0, -0.8).
    const HitResultData next =
        EntityCommonManager::SphereSingleQueryByDesc(hit.entity, place, place, m_Radius, others, true);
    if (!next.entity.IsNull())
        object.LookAt(next.position);
    else
        object.SetRotation(Engine::FromToRotation(forward, glm::reflect(forward, normal)) * object.Rotation());
}

// --- Others

void WeaponTrailing::OnBorrow() {
    BulletDeadImpactElement::OnBorrow();
    // RenderEnd switched it off at the end of the last flight.
    if (m_RendererGo) m_RendererGo->SetActive(true);
}
void WeaponTrailing::RenderEnd() {
    if (m_RendererGo) m_RendererGo->SetActive(false);
}

void WeaponBeamBall::OnBorrow() {
    BulletAccelerationElement::OnBorrow();
    ResetParameters();
}
void WeaponBeamBall::UpdateEnd() {
    if (IsStriking()) BeginAssistors();
}

void WeaponRandomize::Awake() {
    m_Scale = Object().LocalScale();
}
void WeaponRandomize::OnBorrow() {
    // Starts from the scale kept in Awake, not from the current one, so sizes don't multiply over
    // many uses: 2 with a factor of 0.9 gives 1.8.
    if (m_RandomScale) Object().SetLocalScale(m_Scale * RandomUtils::GetRandomFloat(m_MinScale, m_MaxScale));
    if (m_RandomRotation) Object().Turn({0, 0, RandomUtils::GetRandomFloat(m_MinRotation, m_MaxRotation)});
}
void WeaponRandomize::OnRevert() {
    Object().SetLocalScale(m_Scale);
}

}  // namespace Varnok
