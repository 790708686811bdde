/*
 * Advances a clock up to Length and sends the owning object the signals whose times this frame has
 * crossed.
 */
#include "engine/Animation/TimelinePlayer.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

ENGINE_REGISTER(TimelinePlayer, Component);

void TimelinePlayer::Update() {
    if (!m_playing) return;
    const Ref<TimelinePlayer> keep(this);
    const double from = Time;
    Time += InRealTime ? Engine::Time::UnscaledDelta() : Engine::Time::Delta();
    if (Time >= Length) {
        Time = Length;
        m_playing = false;
    }
    const double to = Time;  // a signal may play something else
    // Goes through a copy, since a called method may change Tracks. A signal on the edge between
    // two frames goes out with the later one.
    for (const Track& track : std::vector(Tracks))
        for (const Signal& signal : track.Signals)
            if (from <= signal.Time && signal.Time < to && keep) Object().SendMessage(signal.Method, signal.Argument);
}

}  // namespace Engine
