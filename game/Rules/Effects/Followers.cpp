/*
 * Moves pooled effects along with entities: behind a target, straight ahead, where the joystick
 * points, or in circles. A user borrows one and calls InitReset or Init; Update then places it
 * each frame until its time is up, its entity is gone or becomes a ghost, or the world is cleared.
 * EntityFollower holds the common course, and its heirs replace IsThere or Follow to change when
 * it ends or how it moves. Listeners and timers belong to one use, so they are taken off on the
 * way back to the pool.
 */
#include "game/Rules/Effects/Followers.h"

#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Rules/Motion/Heading.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Effects/EffectReverts.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/WorldEvents.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

using namespace Varnok;
using AITIME::AITimer;
using Engine::Entity, Engine::Vector2, Engine::Vector3;
using VK_Battle::Facing, VK_Battle::Unit;
using Manager = EntityCommonManager;
namespace SoldierEvent = Events::SoldierEvent;

ENGINE_REGISTER(PooledEffect, Engine::Component)
    .Method("OnBorrow", &PooledEffect::OnBorrow)
    .Method("OnRevert", &PooledEffect::OnRevert);
ENGINE_REGISTER(FollowTargetEntity, PooledEffect);
ENGINE_REGISTER(TianmaFollowEntity, PooledEffect);
ENGINE_REGISTER(FlyEntity, PooledEffect);
ENGINE_REGISTER(GoldenCarFollow, PooledEffect);
ENGINE_REGISTER(FollowPlayerEntity, PooledEffect);
ENGINE_REGISTER(FollowTargetEntityByJoyStick, PooledEffect);
ENGINE_REGISTER(CircleMoveEffect, PooledEffect);

// --- From the pool, and back

void PooledEffect::Leave() {
    // The trigger goes first, so that an effect lying in the pool no longer hears of the world's
    // end. Without a pool the object simply stays.
    AI::TriggerBus::RemoveTrigger(std::exchange(mTrigger, {}));
    if (const auto pool = EffectPoolManager::DefaultPool()) pool->Revert(&Object());
}

void PooledEffect::ListenForWorldEnd() {
    // An effect that is set up twice must not listen twice; the old trigger gives way to the new
    // one.
    AI::TriggerBus::RemoveTrigger(mTrigger);
    mTrigger = AI::TriggerBus::AddTrigger(Varnok::WorldEvents::Cleared, [self = Engine::Weak(this)] {
        if (const auto effect = self.Lock()) effect->OnWorldEnd();
    });
}

void PooledEffect::OnDestroy() {
    AI::TriggerBus::RemoveTrigger(std::exchange(mTrigger, {}));
}

// --- Behind an entity

void EntityFollower::InitReset(Entity target, Vector3 shift, int32_t revertDelay) {
    // Update switches the component off once the entity is gone, so every new start has to switch
    // it on.
    SetEnabled(true);
    entity = target;
    offset = shift;
    mRevertDelay = revertDelay;
    ListenForWorldEnd();
    // A timer from an earlier start would otherwise send the effect back in the middle of the new
    // one.
    AITimer::Stop(mRevertTimer);
    // A negative delay means no time of its own, and the effect ends with its entity. Zero already
    // counts as a time.
    if (revertDelay >= 0)
        mRevertTimer = AITimer::WaitSecond(revertDelay, [self = Engine::Ref(this)] { self->Leave(); });
}

void EntityFollower::OnBorrow() {
    // OnRevert must name the same object and method, or the listener would stay.
    EventDispatcher::AddEventListener(SoldierEvent::Ghost, {this, &EntityFollower::RevertWhenGuardianGotGhosted});
}
void EntityFollower::OnRevert() {
    EventDispatcher::RemoveEventListener(SoldierEvent::Ghost, {this, &EntityFollower::RevertWhenGuardianGotGhosted});
    AITimer::Stop(mRevertTimer);
}
void EntityFollower::OnDestroy() {
    // An effect can be destroyed while it is in use, so listener and timer are dropped here as
    // well.
    OnRevert();
    PooledEffect::OnDestroy();
}
void EntityFollower::OnWorldEnd() {
    entity = {};
    // When the world ends the object is destroyed and doesn't return to the pool.
    Object().Destroy();
}

// Those with a time of their own stay for it.
void EntityFollower::RevertWhenGuardianGotGhosted(Entity ghost) {
    if (ghost == entity && mRevertDelay < 0) Leave();
}

bool EntityFollower::IsThere() const {
    return Manager::ExistEntity(entity);
}
void EntityFollower::Follow() {
    Vector3 place;
    if (Manager::QueryPosition(entity, place)) Object().SetPosition(place + offset);
}
void EntityFollower::Update() {
    if (IsThere()) return Follow();
    // An effect with a time of its own stays where it is, without further updates, until its timer
    // sends it back.
    SetEnabled(false);
    if (mRevertDelay < 0) Leave();
}

bool TianmaFollowEntity::IsThere() const {
    // Stricter than the base: a target without life, a ghost or one about to be removed counts as
    // gone, even while its entity still exists.
    return EntityFollower::IsThere() && !Manager::HasTag<VK_Battle::HPZeroTag>(entity)
           && !Manager::HasTag<GhostTag>(entity) && !Manager::HasTag<RemoveTag>(entity);
}

// They decide themselves when they end.
static void RemoveOtherEnd(Engine::SceneObject& object) {
    if (const auto revert = object.GetComponent<EffectRevert>()) Engine::SceneObject::Destroy(*revert);
}

void FlyEntity::Awake() {
    RemoveOtherEnd(Object());
}
void FlyEntity::OnBorrow() {
    EntityFollower::OnBorrow();
    // Otherwise the trail would draw a streak from where the object was last used to its new
    // place.
    if (const auto trail = Object().GetComponent<Engine::TrailRenderer>()) trail->Clear();
}
void FlyEntity::InitReset(Entity target, Vector3 shift, float pace, Vector3 way, int32_t revertDelay) {
    EntityFollower::InitReset(target, shift, revertDelay);
    speed = pace;
    dir = way;
}
void FlyEntity::Follow() {
    // The target only decides how long it flies; the path comes from dir alone. The direction is
    // brought to length 1, so (3, 4, 0) at speed 10 moves by (0.6, 0.8, 0) in a tenth of a second.
    // A direction of no length moves nothing and is never divided by.
    const float length = glm::length(dir);
    if (length > 0.00001f) Object().SetPosition(Object().Position() + dir / length * speed * Engine::Time::Delta());
}

void GoldenCarFollow::Awake() {
    RemoveOtherEnd(Object());
}
void GoldenCarFollow::Follow() {
    constexpr float Behind = 10;
    Vector3 place;
    Direction2DComponent look;
    // Without a place or a direction the car waits where it is.
    if (!Manager::QueryPosition(entity, place) || !Manager::QueryComponent(entity, look)) return;
    const bool flipped = look.direction.x > 0;
    for (const auto& part : flipTrans)
        if (part) part->SetLocalScale(Vector3(flipped ? -1.f : 1.f));
    // The parts are scaled every frame, but the sparks are turned and started anew only when the
    // side changes. Doing so each frame would never let them play.
    if (std::exchange(m_flipped, flipped) != flipped)
        for (const auto& sparks : flipParticleSystems) {
            if (!sparks) continue;
            sparks->Object().SetLocalAngles({0, 0, flipped ? 180.0f : 0});
            sparks->Clear();
            sparks->Play();
        }
    Object().SetPosition(place + offset + Vector3(0, 0, Behind));
}

// --- Where the joystick points

void JoyStickFollower::AddRequired(Engine::SceneObject& object) {
    object.GetOrAddComponent<EffectRevert>();
}
void JoyStickFollower::Update() {
    const Entity target = Target();
    // Without a target neither place nor rotation is touched.
    if (target.IsNull()) return;
    const Vector2 way = Unit(Vector2(PlayerSelfDatabase::joystickLast));
    // If the target has no position, the effect keeps its own x and y, and just depth and rotation
    // are renewed.
    Vector3 place = Object().Position();
    if (Vector3 centre; Manager::QueryPosition(target, centre)) place = centre + Vector3(way * radius, 0);
    place.z = Depth();
    Object().SetPosition(place);
    // A joystick at rest gives no direction, so the effect then faces right.
    Object().SetRotation(Facing(VK_Battle::IsZero(way) ? Vector2(1, 0) : way));
}

Entity FollowPlayerEntity::Target() const {
    return PlayerSelfDatabase::entity;
}

float FollowTargetEntityByJoyStick::Depth() const {
    const auto camera = CameraManager::MainCamera();
    // Ten in front of the camera's z: -50 gives -40. Without a camera it is 10.
    return (camera ? camera->Object().Position().z : 0) + 10;
}
void FollowTargetEntityByJoyStick::OnBorrow() {
    EventDispatcher::AddEventListener(SoldierEvent::Ghost,
                                      {this, &FollowTargetEntityByJoyStick::RevertWhenGuardianGotGhosted});
}
void FollowTargetEntityByJoyStick::OnRevert() {
    EventDispatcher::RemoveEventListener(SoldierEvent::Ghost,
                                         {this, &FollowTargetEntityByJoyStick::RevertWhenGuardianGotGhosted});
}
void FollowTargetEntityByJoyStick::RevertWhenGuardianGotGhosted(Entity ghost) {
    // There is no delay here to wait for, so a ghosted target ends it at once.
    if (ghost == targetEntity) Leave();
}

// --- In circles

void CircleMoveEffect::Init(const VK_Battle::VK2DMoveComponent& move, float revertTime) {
    ss2DMoveComponent = move;
    AITimer::Stop(mWaitRevertTimer);
    constexpr int32_t FadesOut = 2000;
    // The fraction is cut off before the multiplication: a revertTime of 1.5 gives 1 * 1000 + 2000
    // = 3000. The timer holds a strong reference, so the effect can't vanish before it runs.
    mWaitRevertTimer = AITimer::WaitSecond(Engine::Truncate<int32_t>(revertTime) * 1000 + FadesOut,
                                           [self = Engine::Ref(this)] { self->Leave(); });
}
void CircleMoveEffect::Update() {
    auto& move = ss2DMoveComponent;
    // Keeps the angle within one turn: 350 + 20 becomes 10. With a negative speed it stays between
    // -360 and 0, which cosine and sine take just as well.
    move.currentAngle = std::fmod(move.currentAngle + move.speed * Engine::Time::Delta(), 360.f);
    Vector3 centre;
    // The circle has no sense without its centre, so it ends before the timer does.
    if (!Manager::QueryPosition(move.parentEntity, centre)) return Leave();
    const float angle = glm::radians(move.currentAngle);
    const Vector2 way(std::cos(angle), std::sin(angle));
    // A radius of zero or less is raised to a tiny one, so the effect turns almost on the spot and
    // never on the opposite side.
    Object().SetPosition(centre + Vector3(way * std::max(move.radius, 0.001f), 0));
    Object().SetRotation(Facing(way));
}
