#pragma once

#include "engine/Scene/Component.h"

namespace Engine {

// Runs through the seconds of a timeline and stays at its end. Nothing is attached to these seconds yet.
class TimelinePlayer : public Component {
public:
    void Play() { m_playing = true; }
    void Pause() { m_playing = false; }
    void Stop() {
        m_playing = false;
        Time = 0;
    }
    bool IsPlaying() const { return m_playing; }

    void Update() override;

    double Time = 0;
    double Length = 5;
    bool Unscaled = false;  // also runs in a pause
    ENGINE_RECORD(TimelinePlayer, Length, Unscaled)

private:
    bool m_playing = true;
};

}  // namespace Engine
