#pragma once

#include "engine/Core/Type.h"
#include "engine/Scene/Component.h"

namespace Engine {

// Stands in for a film that moves an object: it plays from its start to its end and moves nothing.
class TimelinePlayer final : public Component {
public:
    void Play() { m_playing = true; }
    void Pause() { m_playing = PlaysAtOnce = false; }
    void Stop() {
        Pause();
        Time = 0;
    }
    bool IsPlaying() const { return m_playing; }

    void Awake() override { m_playing = PlaysAtOnce; }
    void Update() override;

    double Time = 0, Length = 3;  // seconds
    bool PlaysAtOnce = true;
    bool InRealTime = false;  // also in a pause
    ENGINE_RECORD(TimelinePlayer, Length, PlaysAtOnce, InRealTime)

private:
    bool m_playing = false;
};

}  // namespace Engine
