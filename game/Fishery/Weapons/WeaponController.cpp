/*
 * Turns presses, fire events and player states into starting and stopping a weapon's attack units,
 * and turns the mounts of its turret towards a target. Signature gives the weapon its seat and
 * registers it; until it is enabled, input is only remembered. Update then follows one of two
 * ways: by hand, where pressing and releasing start and stop the attack, or with automatic attack,
 * where a press only chooses the target. Events about acceleration change the speed of the attack
 * and of the animation together. OnDestroy undoes the listeners, the start timer and the
 * registration.
 */
#include "game/Fishery/Weapons/WeaponController.h"

#include "engine/App/DebugLines.h"
#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Weapons/PriorityTargets.h"
#include "game/World/Audio/SceneAudio.h"
#include "game/World/Cameras/UIToucher.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

using Engine::Ref, Engine::SceneObject, Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(WeaponTurret, Engine::Component);
ENGINE_REGISTER(WeaponController, Engine::Component);

namespace {

// Of an angle from 0 to below 360.
float Limit(float angle, Vector2 limit) {
    // Angles from 180 up stand for negative ones. With a limit of {-30, 40}, 50 becomes 30, 300
    // becomes 320, and 350 stays as it is.
    return angle >= 180 ? std::max(angle, 360 - limit.y) : std::min(angle, -limit.x);
}

// Also false when there is no own player, in which case the weapon counts as neither automatic nor
// under control.
bool IsSelfState(PlayerPersonalData::WeaponState state) {
    const auto self = GlobalPlayerData::GetSelf();
    return self && self->IsWeaponState(state);
}

}  // namespace

// --- The turret

void WeaponTurret::Start() {
    // Until a target is set it looks at a point 100 units straight ahead, and so has no reason to
    // turn.
    if (m_HorizontalMount) m_TargetPos = m_HorizontalMount->Position() + m_HorizontalMount->Forward() * 100.0f;
}
// Turns in full at once, even when m_AutoTurn is off.
void WeaponTurret::SetMomentTarget(Vector3 target) {
    m_TargetPos = target;
    TurnImpl(false);
}
void WeaponTurret::Update() {
    if (m_AutoTurn) TurnImpl(true);
    if (!m_VerticalMount || !SystemSwitch::IsProgramMode()) return;
    const Vector3 from = m_VerticalMount->Position();
    Engine::DebugLines::Add(from, from + m_VerticalMount->Forward() * glm::distance(from, m_TargetPos), {1, 0, 1});
}
// Each part is first turned freely towards the target and then cut back to one axis: the vertical
// mount keeps only its x angle, held by m_HorizontalLimit, the horizontal one only its y angle,
// held by m_VerticalLimit unless it has full access. Without the horizontal mount nothing turns,
// as TurnPart takes its up direction from there.
void WeaponTurret::TurnImpl(bool smooth) {
    if (!m_HorizontalMount) return;
    if (m_VerticalTurn && m_VerticalMount) {
        TurnPart(*m_VerticalMount, m_VerticalSpeed, smooth);
        m_VerticalMount->SetLocalAngles({Limit(m_VerticalMount->LocalAngles().x, m_HorizontalLimit), 0, 0});
    }
    if (m_HorizontalTurn) {
        TurnPart(*m_HorizontalMount, m_HorizontalSpeed, smooth);
        const float angle = m_HorizontalMount->LocalAngles().y;
        m_HorizontalMount->SetLocalAngles({0, IsFullAccess() ? angle : Limit(angle, m_VerticalLimit), 0});
    }
}
// A smooth turn covers a share of the angle that is left, and so slows down near the target: a
// speed of 5 and a frame of 0.02 seconds give a tenth of it.
void WeaponTurret::TurnPart(SceneObject& part, float speed, bool smooth) const {
    const Engine::Quaternion wanted = Engine::LookRotation(m_TargetPos - part.Position(), m_HorizontalMount->Up());
    part.SetRotation(smooth ? Engine::Slerp(part.Rotation(), wanted, speed * Engine::Time::Delta()) : wanted);
}

// --- The weapon

void WeaponController::Awake() {
    if (m_Parameters) m_Parameters->AttachController(this);
    if (const auto pool = EffectPoolManager::DefaultPool()) pool->LoadEffects(m_Effects);
    EventDispatcher::AddEventListener(FisheryEvents::WeaponState, {this, &WeaponController::WeaponStateChange});
    EventDispatcher::AddEventListener(Events::WeaponEvent::SelfManualOn, {this, &WeaponController::ManualOn});
    EventDispatcher::AddEventListener(Events::WeaponEvent::SelfManualOff, {this, &WeaponController::ManualOff});
}
// OffImpl removes the start timer, which would otherwise call On for a weapon that is gone.
// m_Clone must still be as Signature set it, since it decides which registration is undone.
void WeaponController::OnDestroy() {
    EventDispatcher::RemoveEventListener(FisheryEvents::WeaponState, {this, &WeaponController::WeaponStateChange});
    EventDispatcher::RemoveEventListener(Events::WeaponEvent::SelfManualOn, {this, &WeaponController::ManualOn});
    EventDispatcher::RemoveEventListener(Events::WeaponEvent::SelfManualOff, {this, &WeaponController::ManualOff});
    OffImpl();
    if (m_Parameters) m_Parameters->DetachController(this);
    if (m_Clone)
        WeaponManager::UnregisterCloneWeapon(m_Tag, this);
    else
        WeaponManager::UnregisterWeapon(m_Tag, this);
}

void WeaponController::Signature(SeatTag tag, bool initAnim, bool clone) {
    m_Tag = tag;
    m_Clone = clone;
    m_Switch = false;
    if (clone)
        WeaponManager::RegisterCloneWeapon(tag, this);
    else
        WeaponManager::RegisterWeapon(tag, this);
    // An acceleration that began before the weapon had its seat sent its event too early for it,
    // so it is applied here. m_Tag has to be set by then, because WeaponStateChange compares it.
    const auto player = GlobalPlayerData::GetPlayer(tag);
    if (player && player->IsWeaponState(WeaponState::Accelerate))
        WeaponStateChange(tag.Own(), WeaponState::Accelerate, true);
    // The weapon stays off during its start animation, and the timer turns it on afterwards: 1.5
    // seconds become 1500 milliseconds. OffImpl also removes an earlier start timer, so that two
    // never run at once.
    if (initAnim && m_StartAnimID > 0 && m_StartAnimTime > 0 && m_AnimStorer) {
        OffImpl();
        m_AnimStorer->AnimTrigger(m_StartAnimID);
        m_StartID =
            TimerManager::AddTimer(static_cast<uint32_t>(m_StartAnimTime * 1000), {this, &WeaponController::On});
    }
    if (IsAudioMute())
        AudioUtils::MuteOn(&Object(), true);
    else
        AudioUtils::MuteOff(&Object(), true);
}

// Beyond OffImpl, which only disables the weapon and its pending start, this also ends the running
// attack and announces it.
void WeaponController::Off() {
    OffImpl();
    ImmediateOffBehavior();
}
void WeaponController::OffImpl() {
    m_Enabled = false;
    TimerManager::RemoveTimer(std::exchange(m_StartID, 0));
}

// While the player moves all weapons, what they hit is his.
int32_t WeaponController::Tag() const {
    return IsSelfState(WeaponState::UnderControl) ? 0 : m_Tag.Wire();
}
// While the own player controls all weapons, those of other seats follow his input as well.
bool WeaponController::IsValid() const {
    return IsSelf() || IsSelfState(WeaponState::UnderControl);
}

bool WeaponController::FindPosition(Vector3& position) const {
    position = Object().Position();
    return true;
}
// A negative index, or a weapon without sockets, gives the place of the weapon itself, so this
// never meets the null that FindSocket can return.
bool WeaponController::FindSocketPos(int32_t index, Vector3& position) const {
    const Ref<SceneObject> socket = index < 0 || m_TurretSocket.empty() ? &Object() : FindSocket(index);
    position = socket->Position();
    return true;
}
// An index past the end falls back to the first socket: with 2 sockets, 5 gives the one at 0. Only
// a negative index or an empty list is logged and gives null.
Ref<SceneObject> WeaponController::FindSocket(int32_t index) const {
    if (index >= 0 && !m_TurretSocket.empty())
        return m_TurretSocket[static_cast<size_t>(index) < m_TurretSocket.size() ? static_cast<size_t>(index) : 0];
    LogManager::FormatError("WeaponController {0} can't find socket: {1}", Name(), index);
    return {};
}
void WeaponController::RotationSocket(Vector3 target, bool moment) {
    if (!m_Turret) return;
    if (moment)
        m_Turret->SetMomentTarget(target);
    else
        m_Turret->SetTarget(target);
}

void WeaponController::ResetShootSpeed() {
    m_Speed = 1;
    if (m_AnimStorer) m_AnimStorer->ResetSpeed();
}
// Multiplies the speed that is there: 1.5 with a multiplier of 2 becomes 3. ChangeShootSpeed
// replaces it instead, and ResetShootSpeed drops both back to 1.
void WeaponController::ZoomShootSpeed(float multiplier) {
    m_Speed *= multiplier;
    if (m_AnimStorer) m_AnimStorer->AnimSpeedZoom(multiplier);
}
void WeaponController::ChangeShootSpeed(float speed) {
    m_Speed = speed;
    if (m_AnimStorer) m_AnimStorer->AnimSpeedChange(speed);
}
void WeaponController::AnimReset() {
    if (m_AnimStorer) m_AnimStorer->ResetTrigger();
}
void WeaponController::AnimAutoPlay(int32_t animID) {
    if (m_AnimStorer) m_AnimStorer->AutoTrigger(animID);
}

// The event reaches weapons of all seats, hence the comparison. The end of either state sets the
// speed to 1, whatever it was before; a weapon without a row in the table keeps its speed when a
// state begins.
void WeaponController::WeaponStateChange(int32_t player, WeaponState state, bool on) {
    if (!(SeatTag(player) == m_Tag) || (state != WeaponState::Accelerate && state != WeaponState::Decelerate)) return;
    if (!on) return ResetShootSpeed();
    if (const WeaponParameter* weapon = WeaponParameterManager::Instance().GetData(m_WeaponID))
        ChangeShootSpeed(state == WeaponState::Accelerate ? weapon->acceleration : weapon->deceleration);
}

// --- Its attack

void WeaponController::OnBehaviorImpl() {
    m_Switch = false;
    if (m_Parameters) m_Parameters->On();
}
// The units go off before the event is sent. Without parameters there is no attack to end, and no
// event either.
void WeaponController::OffBehavior(bool immediate) {
    if (!m_Parameters) return;
    m_Parameters->Off(immediate);
    EventDispatcher::TriggerEvent(FisheryEvents::StopAttack, m_Tag);
}
void WeaponController::ImmediateOffBehavior() {
    OffBehavior(true);
}
// The held state is noted even when the weapon can't fire now, since UpdateManual needs it to tell
// whether a lifted pointer may stop the attack.
void WeaponController::ManualOn() {
    m_IsFireHeld = true;
    if (m_Enabled && !IsSelfState(WeaponState::AutoAttack) && IsValid()) OnBehaviorImpl();
}
// The counterpart of that rule: letting go of fire doesn't stop the attack while the pointer is
// still pressed.
void WeaponController::ManualOff() {
    m_IsFireHeld = false;
    if (!IsSelfState(WeaponState::AutoAttack) && IsValid() && !TouchManager::Press()) OffBehavior(false);
}
// While the own player controls all weapons, units sent for them are dropped, as his input drives
// them.
void WeaponController::SyncAttackUnit(const std::vector<AttackUnitElement>& units) {
    if (!m_Enabled || !m_Parameters || IsSelfState(WeaponState::UnderControl)) return;
    for (const AttackUnitElement& unit : units) m_Parameters->SynchronizationUnit(unit);
}

// The press is noted before the checks below. One that begins while the own weapon is still
// disabled therefore starts the attack once it is enabled, if it is still held.
void WeaponController::Update() {
    if (TouchManager::Down()) m_Switch = true;
    if (TouchManager::Up()) m_Switch = false;
    if (!m_Enabled || !m_Parameters || !IsValid()) return;
    if (!IsSelfState(WeaponState::AutoAttack))
        UpdateManual();
    else if (IsSelf() && TouchManager::Press())
        AimAtClick();
}

// The release is handled before the rocker is asked, so an attack can still end while the rocker
// is in use; only starting and aiming are left out then.
void WeaponController::UpdateManual() {
    if (TouchManager::Up() && !m_IsFireHeld) OffBehavior(false);
    if (MouseClickManager::IsRocker()) return;
    // Those of others wait for the press itself.
    if (m_Switch && (TouchManager::Down() || (TouchManager::Press() && IsSelf()))) OnBehaviorImpl();
    MouseClickManager::ClickData click;
    // Sent in each frame of a press, not just the first, so that the sight follows the pointer.
    // The first value tells whether a fish lies under it.
    if (TouchManager::Press() && IsSelf() && MouseClickManager::GetClickData(click))
        EventDispatcher::TriggerEvent(FisheryEvents::RefreshWeaponSight,
                                      {FishManager::IsFish(click.entity), click.entity, click.position});
}

// The player chooses what it shoots at by itself.
void WeaponController::AimAtClick() {
    MouseClickManager::ClickData click;
    if (!MouseClickManager::GetClickData(click) || !EntityCommonManager::IsClickEntity(click.entity)
        || !FishManager::IsFish(click.entity))
        return;
    // Out of range the target that was chosen before stays, and only the event tells of the click.
    if (m_Parameters->InAttackRange(click.position))
        CommonTargetManager::SetTarget({click.uniqueID, -1, click.position, click.entity});
    else
        EventDispatcher::TriggerEvent(FisheryEvents::OutsideRange, click.position);
}

}  // namespace Varnok
