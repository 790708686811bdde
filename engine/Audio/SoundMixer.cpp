#include "engine/Audio/SoundMixer.h"

namespace Engine {
namespace {

// False when the voice has come to its end.
bool MixVoice(Voice& voice, std::span<float> sum, int rate) {
    const SoundSamples& samples = *voice.Samples;
    const size_t frames = samples.Frames();
    const int channels = samples.Channels;
    const bool stopped = voice.Stopped, silent = stopped || voice.Paused, loop = voice.Loop;
    if (frames == 0 || (silent && voice.Gain <= 0)) return !stopped && frames > 0;

    // The volume moves over the block, since a jump would be heard as a click.
    const float goal = silent ? 0 : voice.Volume * voice.Share / 32768;
    float gain = voice.Gain < 0 ? goal : voice.Gain;
    const float change = (goal - gain) / (sum.size() / 2);
    const double step = double(voice.Pitch) * samples.Rate / rate;
    double at = voice.Frame;
    for (size_t i = 0; i < sum.size(); i += 2, gain += change, at += step) {
        if (at >= frames) {
            if (!loop) return false;
            at = std::fmod(at, frames);
        }
        const size_t here = static_cast<size_t>(at), next = here + 1 < frames ? here + 1 : loop ? 0 : here;
        const float part = static_cast<float>(at - here);
        const int16_t *a = &samples.Data[here * channels], *b = &samples.Data[next * channels];
        const int right = channels > 1;
        sum[i] += (a[0] + (b[0] - a[0]) * part) * gain;
        sum[i + 1] += (a[right] + (b[right] - a[right]) * part) * gain;
    }
    voice.Gain = goal;
    // A pause fades out over one block and comes back from where that began.
    if (!silent) voice.Frame = at;
    return !stopped;
}

// Sounds are made with room for others above them; even the loudest moments of the game don't need that much.
constexpr float Loudness = 2;

// Many sounds at once get no harder than one: what is too loud together is bent, not cut off.
float Soften(float v) {
    constexpr float Free = 0.55f, Room = 0.4f;
    const float loud = std::abs(v);
    return loud <= Free ? v : std::copysign(Free + Room * std::tanh((loud - Free) / Room), v);
}

}  // namespace

void SoundMixer::Add(std::shared_ptr<Voice> voice) {
    std::lock_guard guard(m_lock);
    m_added.push_back(std::move(voice));
}

void SoundMixer::Mix(std::span<int16_t> stereo, int rate) {
    {
        std::lock_guard guard(m_lock);
        m_voices.insert(m_voices.end(), std::make_move_iterator(m_added.begin()),
                        std::make_move_iterator(m_added.end()));
        m_added.clear();
    }
    m_sum.assign(stereo.size(), 0);
    // The same sound many times over is no louder than once.
    for (const auto& voice : m_voices)
        voice->Share = 1 / std::sqrt(float(std::ranges::count(m_voices, voice->Samples, &Voice::Samples)));
    std::erase_if(m_voices, [&](const auto& voice) { return !MixVoice(*voice, m_sum, rate); });
    std::transform(m_sum.begin(), m_sum.end(), stereo.begin(),
                   [](float v) { return static_cast<int16_t>(Soften(v * Loudness) * 32767); });
}

}  // namespace Engine
