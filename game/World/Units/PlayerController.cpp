/*
 * Moves a figure by a stick and runs one of its ways to shoot at a time. Awake attaches this
 * object to the states in m_Parameters as their shooter, and OnDestroy detaches it again. In
 * between, Update ticks the state at m_ShootIndex while the shooter is on, and ChangeParameter
 * swaps that state for another.
 */
#include "game/World/Units/PlayerController.h"

#include "engine/Core/Time.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Audio/SceneAudio.h"

namespace Varnok {

using Engine::Vector3;

ENGINE_REGISTER(PlayerController, Engine::Component);

void PlayerController::Awake() {
    ms_Instance = this;
    for (const auto& parameters : m_Parameters)
        if (parameters) parameters->Attach(this);
}
void PlayerController::Update() {
    if (m_Enabled && IsValidIndex()) m_Parameters[static_cast<size_t>(m_ShootIndex)]->Tick();
}
void PlayerController::OnDestroy() {
    for (const auto& parameters : m_Parameters)
        if (parameters) parameters->Detach(this);
}

// A negative index passes the first check: the current state is left and none takes its place, so
// Update ticks nothing until a valid index comes. Exit runs while m_ShootIndex still names the old
// state, Enter once it names the new one.
void PlayerController::ChangeParameter(int32_t index) {
    if (index >= ParameterCount() || index == m_ShootIndex) return;
    if (IsValidIndex()) m_Parameters[static_cast<size_t>(m_ShootIndex)]->Exit();
    m_ShootIndex = index;
    if (IsValidIndex()) m_Parameters[static_cast<size_t>(m_ShootIndex)]->Enter();
}

void PlayerController::Movement(Vector3 direction) {
    // Normalizing a zero vector would divide by zero. Beyond that the length doesn't count: (0,
    // 0.5, 0) and (0, 1, 0) give the same step.
    if (direction == Vector3()) return;
    Object().SetPosition(Object().Position() + Engine::Normalize(direction) * (m_MoveSpeed * Engine::Time::Delta()));
    AnimMovement(direction);
}
void PlayerController::AnimMovement(Vector3 direction) {
    if (!m_AnimStorer) return;
    // The stick's y becomes z, so for a figure that faces along z a stick of (0, 1, 0) gives 1
    // ahead and 0 sideways.
    const Vector3 way(direction.x, 0, direction.y);
    m_AnimStorer->AnimTrigger(m_MoveAnimID, glm::dot(way, Object().Forward()));
    m_AnimStorer->AnimTrigger(m_AttackAnimID, glm::dot(way, Object().Right()));
}

bool PlayerController::FindPosition(Vector3& position) const {
    position = Object().Position();
    return true;
}
bool PlayerController::FindSocketPos(int32_t, Vector3& position) const {
    position = (m_Sockets.empty() ? Object() : *m_Sockets.front()).Position();
    return true;
}
Engine::Ref<Engine::SceneObject> PlayerController::FindSocket(int32_t index) const {
    if (index >= 0 && static_cast<size_t>(index) < m_Sockets.size()) return m_Sockets[static_cast<size_t>(index)];
    LogManager::FormatError("PlayerController {0} can't find socket: {1}", Name(), index);
    return {};
}
void PlayerController::RotationSocket(Vector3 target, bool) {
    if (!m_Sockets.empty()) m_Sockets.front()->LookAt(target);
}

void PlayerController::AnimReset() {
    if (m_AnimStorer) m_AnimStorer->ResetTrigger();
}
void PlayerController::AnimAutoPlay(int32_t animID) {
    if (m_AnimStorer) m_AnimStorer->AutoTrigger(animID);
}
void PlayerController::AudioMuteOn() {
    AudioUtils::MuteOn(&Object(), false);
}
void PlayerController::AudioMuteOff() {
    AudioUtils::MuteOff(&Object(), false);
}

}  // namespace Varnok
