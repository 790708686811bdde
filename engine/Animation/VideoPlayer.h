#pragma once

#include <cstdint>
#include <vector>

#include "engine/Core/Task.h"

namespace Engine {

// Something that happens once. Who asks too late is called at once.
class Moment {
public:
    void Then(Action<> call);
    void Pass();
    bool HasPassed() const { return m_passed; }

private:
    bool m_passed = false;
    std::vector<Action<>> m_calls;
};

// Stands in for a film: it gets prepared, counts its frames and ends after a fixed time, and shows no picture of its
// own. It doesn't start by itself.
class VideoPlayer {
public:
    static constexpr int FramesPerSecond = 30;
    static constexpr double Length = 3;  // seconds

    Moment Prepared, Ended;

    void Play();  // from the start
    void Stop() { m_playing = false; }
    bool IsPlaying() const { return m_playing; }
    // Counts from 0; -1 before the first one is shown.
    int64_t Frame() const { return m_frame; }

    void Advance(float seconds);

private:
    bool m_playing = false;
    double m_time = 0;
    int64_t m_frame = -1;
};

}  // namespace Engine
