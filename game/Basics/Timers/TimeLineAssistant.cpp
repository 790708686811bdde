/*
 * Pauses a timeline on Awake and later starts it from a given time; without a player, its methods
 * do nothing.
 */
#include "game/Basics/Timers/TimeLineAssistant.h"

namespace Varnok {

ENGINE_REGISTER(TimeLineAssistant, Engine::Component);

void TimeLineAssistant::Awake() {
    // A player that is already set wins over the object's own.
    if (!m_Director) m_Director = Object().GetComponent<Engine::TimelinePlayer>();
    if (!m_Director) return;
    m_Director->Pause();
    if (m_RealTime) m_Director->InRealTime = true;
}
void TimeLineAssistant::Play(float time) {
    if (!m_Director) return;
    m_Director->Time = time;
    m_Director->Play();
}
void TimeLineAssistant::Stop() {
    if (m_Director) m_Director->Stop();
}

}  // namespace Varnok
