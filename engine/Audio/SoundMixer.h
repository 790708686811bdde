#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/Audio/AudioClip.h"

namespace Engine {

// A sound on its way to the loudspeaker. The main thread turns the knobs, the audio thread plays.
struct Voice {
    explicit Voice(std::shared_ptr<const SoundSamples> samples) : Samples(std::move(samples)) {}

    const std::shared_ptr<const SoundSamples> Samples;
    std::atomic<float> Volume = 1, Pitch = 1;
    std::atomic<bool> Loop = false, Paused = false, Stopped = false;

    // Of the audio thread.
    double Frame = 0;
    float Gain = -1;  // reached by the last block; below 0 before the first one
    float Share = 1;  // of the loudness that all voices with these samples have together
};

// Adds the voices up. Knows no device.
class SoundMixer {
public:
    void Add(std::shared_ptr<Voice> voice);
    // Fills a block of stereo frames; from one thread at a time.
    void Mix(std::span<int16_t> stereo, int rate);

private:
    std::mutex m_lock;  // for m_added alone, so that the main thread never waits for a block
    std::vector<std::shared_ptr<Voice>> m_added;
    std::vector<std::shared_ptr<Voice>> m_voices;
    std::vector<float> m_sum;
};

}  // namespace Engine
