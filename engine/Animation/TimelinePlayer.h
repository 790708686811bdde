#pragma once

#include <string>
#include <vector>

#include "engine/Core/Type.h"
#include "engine/Scene/Component.h"

namespace Engine {

// Stands in for a film that moves an object: it plays from its start to its end and moves nothing. At the times of its
// signals it calls methods of the object by name.
class TimelinePlayer final : public Component {
public:
    struct Signal {
        double Time = 0;
        std::string Method;
        int32_t Argument = 0;
        ENGINE_RECORD(Signal, Time, Method, Argument)
    };
    struct Track {
        std::string Name;
        std::vector<Signal> Signals;  // in the order of their times
        ENGINE_RECORD(Track, Name, Signals)
    };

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
    std::vector<Track> Tracks;
    ENGINE_RECORD(TimelinePlayer, Length, PlaysAtOnce, InRealTime, Tracks)

private:
    bool m_playing = false;
};

}  // namespace Engine
