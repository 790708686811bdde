/*
 * Keeps the number of the animation an entity plays together with a record of its callbacks, and
 * hands parameters and speeds to the animator's player. AddAnimation fills a record and Begin puts
 * it in the place of the one before, which LeaveData ends and, if it carries no arguments, returns
 * to a pool shared by the managers. AnimatorEvent and AnimatorEnded pass on to the current record.
 * The routines of MecanimEvent stand apart and watch the player's clips.
 */
#include "game/World/Presentation/AnimatorManager.h"

#include "engine/Core/Time.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Presentation/AnimatorEntity.h"

namespace Varnok {

using Engine::Vector3;

AnimatorDataManager::Data AnimatorDataManager::UseAnimatorData() {
    if (ms_Queue.empty()) return std::make_shared<AnimatorData<>>();
    // Taken out of the queue while in use, so that a second caller doesn't get the same record.
    const Data data = ms_Queue.front();
    ms_Queue.pop_front();
    return data;
}
void AnimatorDataManager::Clear() {
    ClearAnimatorData();
    ms_NoUpdateAnimID.clear();
}

AnimatorManager::AnimatorManager(const AnimatorEntity& entity, Engine::Ref<Engine::Animator> animator)
    : m_Entity(entity), m_Animator(std::move(animator)) {
    // No record exists yet, so all that reaches the animator from here is 0 for both of its
    // speeds.
    Release();
    RootMotionOff();
}

void AnimatorManager::LeaveData() {
    // Its callbacks may begin another one.
    while (const auto data = std::exchange(m_CurrentData, nullptr)) {
        // The member is already empty here, so a callback that adds an animation can't end this
        // record twice; the loop then ends the one it added. The record goes into the pool only
        // afterwards, or it could be handed out while its callbacks still run.
        data->Exit();
        if (const auto plain = std::dynamic_pointer_cast<AnimatorData<>>(data))
            AnimatorDataManager::NonuseAnimatorData(plain);
    }
}

void AnimatorManager::Begin(int32_t animID, std::shared_ptr<AnimatorDataBase> data) {
    LeaveData();
    // Set after the old callbacks have run, so that whatever they began gives way to this
    // animation.
    m_CurrentAnim = animID;
    m_CurrentData = std::move(data);
    LogManager::FormatDebug("{0} AnimatorMgr begin current animID: {1} success.", m_Entity.Name(), animID);
}

void AnimatorManager::AddAnimation(int32_t animID, const Callback& callEvent, const Callback& ended) {
    if (animID == m_CurrentAnim) {
        // Numbers in ms_NoUpdateAnimID keep their first callbacks, and the new ones are dropped.
        if (animID == 0 || !AnimatorDataManager::NeedUpdateAnimatorData(animID)) return;
        // InformAnimation sets the number without a record, so a repeat can come here with none.
        if (!m_CurrentData) return LogManager::FormatError("{0} AnimatorMgr update data is null!", m_Entity.Name());
        if (const auto plain = std::dynamic_pointer_cast<AnimatorData<>>(m_CurrentData)) {
            plain->UpdateCallback(callEvent, ended);
            return;
        }
        // The current record has arguments and can't take these callbacks. New ones replace it
        // with a plain record under the same number; without them it stays.
        if (!callEvent && !ended) return;
    }
    const auto data = AnimatorDataManager::UseAnimatorData();
    data->Enter(this, animID, callEvent, ended);
    Begin(animID, data);
}

void AnimatorManager::AnimatorEvent() {
    // The copy keeps the record alive when its callback begins another animation.
    if (const auto data = m_CurrentData) data->DoEvent();
}
void AnimatorManager::AnimatorEnded() {
    // Cleared before the callback, so that a trigger set in there still counts.
    m_Triggering = false;
    if (const auto data = m_CurrentData) data->DoEnded();
}

// Bool, float and integer all go on as double, true as 1; kind serves only the log.
void AnimatorManager::Set(const char* kind, const std::string& parameter, double value) {
    if (!m_Animator) return;
    m_Animator->Player.SetValue(parameter, value);
    LogManager::FormatDebug("{0} AnimatorSet{1}: {2}={3}", m_Entity.Name(), kind, parameter, value);
}
void AnimatorManager::SetTrigger(const std::string& parameter) {
    if (!m_Animator) return;
    m_Triggering = true;
    m_Animator->Player.SetTrigger(parameter);
    LogManager::FormatDebug("{0} AnimatorSetTrigger: {1}", m_Entity.Name(), parameter);
}

void AnimatorManager::Release() {
    // Comes first, so that a number, hold or trigger set by the callbacks is cleared below.
    LeaveData();
    m_Triggering = false;
    m_CurrentSpeedID = {};
    m_CurrentHold = {};
    m_CurrentAnim = 0;
    Stop();
}
void AnimatorManager::Reset() {
    Release();
    RootMotionOff();
    if (!m_Animator) return;
    // Goes past SetTrigger, so IsTriggering stays false.
    m_Animator->Player.SetTrigger(AnimatorParameters::Reset);
    LogManager::FormatDebug("{0} AnimatorReset.", m_Entity.Name());
}

void AnimatorManager::SetRootMotion(bool on) {
    if (m_Animator) m_Animator->MovesObject = on;
}
void AnimatorManager::Turn(bool left) {
    if (m_Animator) m_Animator->Player.SetValue(AnimatorParameters::Left, left);
}
// Resume passes 1 and not the speed before Pause: from 2 it goes to 0 and then to 1.
void AnimatorManager::ChangeAnimatorSpeed(float speed) {
    if (m_Animator) m_Animator->Player.Speed = speed;
}
void AnimatorManager::ImmediateSpeed(float speed) {
    if (!m_Animator) return;
    m_CurrentSpeedID = {};
    m_Animator->Player.SetValue(AnimatorParameters::LinearSpeed, speed);
    LogManager::FormatDebug("{0} ImmediateSpeed: {1}", m_Entity.Name(), speed);
}
void AnimatorManager::StopOnlyLinear() {
    if (m_Animator) m_Animator->Player.SetValue(AnimatorParameters::LinearSpeed, 0);
}
void AnimatorManager::Stop() {
    StopOnlyLinear();
    if (m_Animator) m_Animator->Player.SetValue(AnimatorParameters::TurnSpeed, 0);
}

void AnimatorManager::InformHold(AnimatorHoldType hold) {
    if (hold == m_CurrentHold && hold > AnimatorHoldType::Idle)
        LogManager::FormatDebug("{0} InformHold: {1} anim of the repeat...", m_Entity.Name(), hold);
    m_CurrentHold = hold;
}
void AnimatorManager::InformAnimation(int32_t animID) {
    if (animID == m_CurrentAnim && animID != 0)
        LogManager::FormatDebug("{0} InformAnimation: {1} anim of the repeat.", m_Entity.Name(), animID);
    // The record stays as it is, and a later AddAnimation with this number counts as a repeat.
    m_CurrentAnim = animID;
}

float AnimatorManager::CalculateTurnByPos(Vector3 position) {
    return CalculateTurnByDir(position - m_Entity.Position());
}
float AnimatorManager::CalculateTurnByDir(Vector3 direction) {
    const Vector3 way = Engine::Normalize(direction * Vector3(1, 0, 1)), face = m_Entity.Face();
    // Above 0 on the right: facing (0, 0, 1), a way of (1, 0, 0) gives 1 and 90 degrees, so the
    // turn is 1; (-1, 0, 0) gives a turn of -1.
    const float side = way.x * face.z - way.z * face.x;
    // Rounding can take the product of two unit vectors just past 1, where acos has no value.
    const float angle = std::acos(std::clamp(glm::dot(way, face), -1.0f, 1.0f)) * Engine::RadiansToDegrees;
    const float turn = side > 0 ? angle / 90 : side < 0 ? angle / -90 : 0;
    LogManager::FormatDebug("{0} CalculateTurn: {1}", m_Entity.Name(), turn);
    return turn;
}

void AnimatorManager::ShowAnimationDebug() const {
    if (!m_Animator) return;
    const auto& player = m_Animator->Player;
    LogManager::FormatDebug("{0} AnimatorDebug: length={1} normalizedTime={2} time={3}", m_Entity.Name(),
                            player.Clip().Length, player.NormalizedTime(),
                            player.Clip().Length * player.NormalizedTime());
}

Engine::Routine MecanimEvent::CheckAnimationChange(Engine::Delegate<void(std::string, bool)> changed) {
    std::string current;
    while (m_Animator) {
        const std::string& now = m_Animator->Player.Clip().Name;
        if (now != current) {
            // The first clip is only noted, as none was left for it. When b follows a, a is told;
            // the same name started again isn't noticed.
            const std::string left = std::exchange(current, now);
            if (!left.empty() && changed) changed(left, false);
            co_yield Engine::Wait::FixedStep();
        }
        co_yield Engine::Wait::FixedStep();
    }
}

Engine::Routine MecanimEvent::CheckAnimationChange(Engine::Delegate<void(int32_t, bool)> changed) {
    for (double time = 0; m_Animator;) {
        // Counts fixed steps itself, so the player's Speed has no part in it: with steps of 0.25,
        // a clip of length 1 is first told at the fourth.
        time += Engine::Time::FixedStep;
        if (const Engine::AnimatorClip& clip = m_Animator->Player.Clip(); time >= clip.Length) {
            time = 0;
            if (changed) changed(Engine::AnimatorId(clip.Name).Hash, clip.Loop);
            co_yield Engine::Wait::FixedStep();
        }
        co_yield Engine::Wait::FixedStep();
    }
}

}  // namespace Varnok
