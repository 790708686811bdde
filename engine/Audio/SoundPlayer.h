#pragma once

#include <string>
#include <vector>

#include "engine/Audio/AudioClip.h"

namespace Engine {

struct Voice;

// Plays one clip at a time on real time, so also in a pause of the game. What it answers comes from the clock alone and
// is the same with and without a loudspeaker. Main thread only.
class SoundPlayer {
public:
    SoundPlayer() = default;
    SoundPlayer(const SoundPlayer&) = delete;
    SoundPlayer& operator=(const SoundPlayer&) = delete;
    ~SoundPlayer() { Silence(); }

    const Ref<AudioClip>& Clip() const { return m_clip; }
    void SetClip(Ref<AudioClip> clip);  // another clip than before stops the sound
    float Volume() const { return m_volume; }
    void SetVolume(float volume);
    float Pitch() const { return m_pitch; }
    void SetPitch(float pitch);  // the speed as well; 0 holds the sound where it is
    bool IsMuted() const { return m_muted; }
    void SetMuted(bool muted);  // the sound runs on unheard
    bool IsLooping() const { return m_loop; }
    void SetLooping(bool loop);

    void Play();  // from the start, also when it is playing already
    void Stop();
    void Pause();
    void Resume();

    bool IsPlaying() const;
    // Seconds into the clip. Stays at the end when the sound came to it by itself.
    double Position() const;

private:
    enum class State { Stopped, Playing, Paused };
    double Reached() const;  // without regard to the clip's end
    void Settle();           // the same answers from here on, whatever is set next
    void Silence();
    void Tune() const;

    Ref<AudioClip> m_clip;
    float m_volume = 1, m_pitch = 1;
    bool m_muted = false, m_loop = false;
    State m_state = State::Stopped;
    double m_position = 0;  // at m_since
    double m_since = 0;     // real time
    std::shared_ptr<Voice> m_voice;
};

// Notes every sound that starts while it lives, for tests.
class SoundRecorder {
public:
    struct Sound {
        std::string Clip;
        bool Loop;
        float Volume;
        bool operator==(const Sound&) const = default;
    };
    SoundRecorder();
    ~SoundRecorder();
    SoundRecorder(const SoundRecorder&) = delete;
    SoundRecorder& operator=(const SoundRecorder&) = delete;

    std::vector<Sound> Started;

private:
    SoundRecorder* m_outer;
};

}  // namespace Engine
