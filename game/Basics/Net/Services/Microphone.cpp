/*
 * Holds the one microphone in use, which Use can replace but never leaves null, and measures how
 * loud its latest samples are.
 */
#include "game/Basics/Net/Services/Microphone.h"

namespace Varnok {
namespace {
std::shared_ptr<Microphone> s_current = std::make_shared<Microphone>();
}

Microphone& Microphone::Current() {
    return *s_current;
}

void Microphone::Use(std::shared_ptr<Microphone> microphone) {
    s_current = microphone ? std::move(microphone) : std::make_shared<Microphone>();
}

float Microphone::GetVolume(const std::string& device, const VoiceClipRef& clip) {
    constexpr int32_t mc_VolLength = 128;
    if (!clip || !Current().IsRecording(device)) return 0;
    // At position 1000 the window starts at 871 and its 128 samples end at 998; below position 129
    // there are too few, and the volume is 0.
    const int32_t start = Current().GetPosition(device) - (mc_VolLength + 1);
    if (start < 0) return 0;
    float loudest = 0;
    // Negative samples never count, as the maximum starts at 0; a peak of 0.5 gives 49.5.
    for (const float sample : clip->GetData(start, mc_VolLength)) loudest = std::max(loudest, sample);
    return 99 * loudest;
}

}  // namespace Varnok
