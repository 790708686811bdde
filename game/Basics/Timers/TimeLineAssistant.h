#pragma once
// In reserve: for actors who open a duel with a timeline (Fishery/Fights/).

#include "engine/Animation/TimelinePlayer.h"
#include "engine/Scene/SceneObject.h"

namespace Varnok {

// Plays the timeline of its object from any moment on.
class TimeLineAssistant : public Engine::Component {
public:
    void Awake() override;

    void Play(float time);  // seconds from the start
    void Stop();

    bool m_RealTime = true;  // also in a pause
    Engine::Ref<Engine::TimelinePlayer> m_Director;
    ENGINE_RECORD(TimeLineAssistant, m_RealTime, m_Director)
};

}  // namespace Varnok
