/*
 * Turns requests for animations into parameters of an animator. AnimDataStorer moves its list into
 * a map by number at the start; each request then passes Startable, which refuses what is unknown
 * or current already, and ends in Write. AnimBaseAssistor forwards to such a storer, while
 * AnimTriggerAssistor works with hashes and takes back the trigger before the new one. Awake has
 * to run first, as it finds the animator and fills the map.
 */
#include "game/World/Animation/AnimDataStorer.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(AnimDataStorer, Engine::Component);
ENGINE_REGISTER(AnimBaseAssistor, Engine::Component);
ENGINE_REGISTER(AnimTriggerAssistor, Engine::Component)
    .Method("TriggerReset", &AnimTriggerAssistor::TriggerReset)
    .Method("TriggerIdle", &AnimTriggerAssistor::TriggerIdle);
ENGINE_REGISTER(AnimEventAdapter, Engine::Component).Method("EventFunction", &AnimEventAdapter::EventFunction);

void AnimatorUser::Awake() {
    if (!m_Animator) m_Animator = Object().GetComponentInChildren<Engine::Animator>(true);
    if (!m_Animator) return;
    // Kept once, so that ResetSpeed finds its way back however often the speed is changed later.
    m_AnimSpeed = m_Animator->Player.Speed;
    LogManager::FormatDebug("{0} Animator original speed: {1}", Name(), m_AnimSpeed);
}
void AnimatorUser::AnimSpeedChange(float speed) {
    if (m_Animator) m_Animator->Player.Speed = speed;
}
// It multiplies the present speed, so calls add up: from 1, two zooms by 2 give 4, and ResetSpeed
// returns to 1.
void AnimatorUser::AnimSpeedZoom(float multiplier) {
    if (m_Animator) m_Animator->Player.Speed *= multiplier;
}

void AnimDataStorer::Awake() {
    AnimatorUser::Awake();
    if (m_AnimDatas.empty()) return;
    // Numbers below 1 are left out. Of two entries with the same number the first stays, since
    // emplace doesn't replace.
    for (const AnimData& data : m_AnimDatas)
        if (data.animID >= 1 && !m_Anims.emplace(data.animID, data).second)
            LogManager::FormatError("Obj {0} duplicate anim id: {1}", Name(), data.animID);
    LogManager::FormatDebug("{0} fill anims data complete: count={1} expect={2}", Name(), m_Anims.size(),
                            m_AnimDatas.size());
    m_AnimDatas.clear();
}

// The pointer leads into m_Anims, so it mustn't be kept beyond OnDestroy, which empties the map.
const AnimDataStorer::AnimData* AnimDataStorer::Startable(int32_t animID) const {
    const auto found = m_Anims.find(animID);
    return animID == m_CurrentID || !m_Animator || found == m_Anims.end() ? nullptr : &found->second;
}

void AnimDataStorer::Apply(int32_t animID, ParameterMode mode, double value) {
    const AnimData* data = Startable(animID);
    if (!data) return;
    // A value of the wrong kind isn't written, yet a recorded animation still becomes the current
    // one. One that isn't recorded leaves m_CurrentID as it was.
    if (data->mode == mode) Write(data->name, mode, value);
    if (data->record) m_CurrentID = animID;
}

void AnimDataStorer::AutoTrigger(int32_t animID) {
    const AnimData* data = Startable(animID);
    if (!data) return;
    // The order has to match ParameterMode, as the mode is the index: Integer = 2 picks paramInt.
    const double values[] = {0, double(data->paramBool), double(data->paramInt), data->paramFloat};
    Apply(animID, data->mode, values[static_cast<size_t>(data->mode)]);
}

void AnimDataStorer::Write(const std::string& name, ParameterMode mode, double value) {
    if (name.empty() || !m_Animator) return;
    if (mode == ParameterMode::Trigger)
        m_Animator->Player.SetTrigger(name);
    else
        m_Animator->Player.SetValue(name, value);
}

void AnimDataStorer::ResetTrigger() {
    if (m_Reset.empty() || !m_Animator) return;
    DirectTrigger(m_Reset);
    // Without this, the animation that was current before the reset would be refused when asked
    // for again.
    ResetID();
}

void AnimBaseAssistor::Awake() {
    if (!m_Storer) m_Storer = Object().GetComponent<AnimDataStorer>();
}
void AnimBaseAssistor::AnimSpeedReset() {
    if (m_Storer) m_Storer->ResetSpeed();
}
void AnimBaseAssistor::AnimSpeedChange(float speed) {
    if (m_Storer) m_Storer->AnimSpeedChange(speed);
}
void AnimBaseAssistor::AnimSpeedZoom(float multiplier) {
    if (m_Storer) m_Storer->AnimSpeedZoom(multiplier);
}
void AnimBaseAssistor::AnimReset() {
    if (m_Storer) m_Storer->ResetTrigger();
}

const int32_t AnimParameters::Reset = Engine::AnimatorId("Reset").Hash;
const int32_t AnimParameters::Idle = Engine::AnimatorId("Idle").Hash;
const int32_t AnimParameters::Listen = Engine::AnimatorId("Listen").Hash;
const int32_t AnimParameters::Walk = Engine::AnimatorId("Walk").Hash;
const int32_t AnimParameters::Run = Engine::AnimatorId("Run").Hash;
const int32_t AnimParameters::Welcome = Engine::AnimatorId("Welcome").Hash;

void AnimTriggerAssistor::AnimTrigger(int32_t hash) {
    if (!m_Animator) return;
    // Takes back the earlier trigger before the new one is set, or both could wait in the
    // animator. The same hash again needs no such step.
    if (m_LastID != hash) ResetLastTrigger();
    m_Animator->Player.SetTrigger(hash);
    m_LastID = hash;
}
void AnimTriggerAssistor::ResetLastTrigger() {
    // The exchange hands over the old hash and leaves -1, so a second call does nothing.
    if (m_Animator && m_LastID != -1) m_Animator->Player.ResetTrigger(std::exchange(m_LastID, -1));
}

void AnimEventAdapter::Awake() {
    // Looked up once: a later change of m_Go doesn't change the receiver.
    if (m_Go) m_Event = m_Go->GetComponent<IAnimEvent>();
}
void AnimEventAdapter::OnDestroy() {
    m_Go = nullptr;
    m_Event = nullptr;
}
void AnimEventAdapter::EventFunction() {
    if (m_Go && m_Event) m_Event->EventFunction();
}

}  // namespace Varnok
