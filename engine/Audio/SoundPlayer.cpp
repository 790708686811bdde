/*
 * Tracks a clip's playback by real time and passes the settings on to a voice if the sound output
 * is open. The clock fields answer where the sound is and whether it plays, and the voice only
 * makes it heard, so the two are never compared. Play creates the voice, Tune copies the current
 * settings to it, and Silence lets it go. A sound started while the output is closed has no voice
 * until the next Play.
 */
#include "engine/Audio/SoundPlayer.h"

#include "engine/Audio/SoundOutput.h"
#include "engine/Core/Random.h"
#include "engine/Core/Time.h"

namespace Engine {
namespace {

SoundRecorder* s_recorder = nullptr;

// Sums of frame times fall short of the full length by less than this, and still count as its end.
constexpr double Slack = 1e-5;

// A short sound comes again and again, and is never quite the same.
struct VariedVoice : Voice {
    VariedVoice(AudioClip& clip, bool loops) : Voice(clip.Samples()) {
        static XorShift32 variety(1);
        if (loops || clip.Length() > 0.6) return;
        Detune = variety.Float(0.94f, 1.06f);
        Share = variety.Float(0.75f, 1);
    }
    float Detune = 1, Share = 1;
};

}  // namespace

double SoundPlayer::Reached() const {
    return m_state == State::Playing ? m_position + (Time::Real() - m_since) * m_pitch : m_position;
}

bool SoundPlayer::IsPlaying() const {
    return m_state == State::Playing && (m_loop || Reached() + Slack < m_clip->Length());
}

double SoundPlayer::Position() const {
    if (m_state != State::Playing) return m_position;
    const double reached = Reached(), length = m_clip->Length();
    if (m_loop) return std::fmod(reached, length);
    return reached + Slack < length ? reached : length;
}

// Folds the time run so far into m_position, so a new pitch or loop setting counts only from now.
// With 3 seconds run from position 2 at pitch 1, a change to pitch 2 goes on from 5; unsettled, it
// would jump to 8.
void SoundPlayer::Settle() {
    const double position = Position();
    if (m_state == State::Playing && !IsPlaying()) {
        m_state = State::Stopped;
        m_voice = nullptr;  // it may have a few milliseconds to go, untouched by what is set next
    }
    m_position = position;
    m_since = Time::Real();
}

void SoundPlayer::SetClip(Ref<AudioClip> clip) {
    if (clip == m_clip) return;
    Stop();
    m_clip = std::move(clip);
}
void SoundPlayer::SetVolume(float volume) {
    m_volume = volume;
    Tune();
}
void SoundPlayer::SetPitch(float pitch) {
    Settle();
    m_pitch = std::max(pitch, 0.0f);
    Tune();
}
void SoundPlayer::SetMuted(bool muted) {
    m_muted = muted;
    Tune();
}
void SoundPlayer::SetLooping(bool loop) {
    Settle();
    m_loop = loop;
    Tune();
}

void SoundPlayer::Play() {
    Stop();
    if (!m_clip) return;
    m_state = State::Playing;
    m_since = Time::Real();
    // Noted before the check for a device, so recorders also hear sounds on machines without one.
    if (s_recorder) s_recorder->Started.push_back({m_clip->Name(), m_loop, m_volume});
    if (!SoundOutput::IsOpen()) return;
    m_voice = std::make_shared<VariedVoice>(*m_clip, m_loop);
    Tune();
    SoundOutput::Play(m_voice);
}

void SoundPlayer::Stop() {
    Silence();
    m_state = State::Stopped;
    m_position = 0;
}

void SoundPlayer::Pause() {
    Settle();
    if (m_state != State::Playing) return;
    m_state = State::Paused;
    Tune();
}

void SoundPlayer::Resume() {
    if (m_state != State::Paused) return;
    m_state = State::Playing;
    m_since = Time::Real();
    Tune();
}

void SoundPlayer::Silence() {
    if (m_voice) m_voice->Stopped = true;
    m_voice = nullptr;
}

void SoundPlayer::Tune() const {
    if (!m_voice) return;
    // The cast holds because Play is the only place that sets a voice, and it makes a VariedVoice.
    const auto& varied = static_cast<const VariedVoice&>(*m_voice);
    m_voice->Volume = m_muted ? 0 : std::clamp(m_volume, 0.0f, 1.0f) * varied.Share;
    m_voice->Pitch = m_pitch * varied.Detune;
    m_voice->Loop = m_loop;
    m_voice->Paused = m_state == State::Paused;
}

// Recorders nest: the innermost takes the notes, and must be the first to go.
SoundRecorder::SoundRecorder() : m_outer(std::exchange(s_recorder, this)) {}
SoundRecorder::~SoundRecorder() {
    s_recorder = m_outer;
}

}  // namespace Engine
