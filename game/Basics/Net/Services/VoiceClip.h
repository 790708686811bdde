#pragma once
// In reserve: for speech services: what was recorded or is to be heard.

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Varnok {

// Speech: samples from -1 to 1, recorded or on their way from a server.
struct VoiceClip {
    std::string Name;
    int32_t Length = 0;  // samples, over all channels
    int32_t Channels = 1;
    int32_t Frequency = 16000;
    std::vector<float> Samples = {};
    // Of a clip that streams: fills the next block, from any thread.
    std::function<void(std::span<float> block)> Reader = {};

    // Goes on at the start where the clip ends, as the ring of a recording does.
    std::vector<float> GetData(int32_t begin, int32_t count) const {
        std::vector<float> data(static_cast<size_t>(std::max(count, 0)));
        for (size_t i = 0; i < data.size() && !Samples.empty(); ++i) data[i] = Samples[(begin + i) % Samples.size()];
        return data;
    }
};
using VoiceClipRef = std::shared_ptr<VoiceClip>;

}  // namespace Varnok
