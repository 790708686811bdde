#include "game/Basics/Net/Services/VoiceUtils.h"

#include "engine/Core/Numbers.h"
#include "engine/Files/Files.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

NetBytes Pack(std::span<const float> samples) {
    NetBytes bytes;
    bytes.reserve(samples.size() * 2);
    for (const float sample : samples) {
        const auto number = static_cast<uint16_t>(Engine::Truncate<int16_t>(sample * 32767));
        bytes.push_back(static_cast<uint8_t>(number));
        bytes.push_back(static_cast<uint8_t>(number >> 8));
    }
    return bytes;
}

void Save(const char* kind, const std::string& fileName, const char* extension, const VoiceClipRef& clip,
          NetBytes (*pack)(const VoiceClipRef&)) {
    if (fileName.empty() || !clip) return LogManager::FormatError("VoiceUtils save {0} parameter is invalid!", kind);
    const NetBytes bytes = pack(clip);
    if (bytes.empty()) return LogManager::FormatError("VoiceUtils save {0} bytes is null!", kind);
    try {
        Engine::Files::Save(fileName + extension, std::string(bytes.begin(), bytes.end()));
    } catch (const std::exception& e) {
        LogManager::FormatError("VoiceUtils save {0} exception: {1}", kind, e.what());
    }
}

}  // namespace

std::vector<float> VoiceUtils::BytesToFloat(NetBytesView bytes) {
    if (bytes.empty()) LogManager::Error("VoiceUtils bytes to float parameter is invalid!");
    std::vector<float> samples(bytes.size() / 2);
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = BytesToFloatImpl(bytes[2 * i], bytes[2 * i + 1]);
    return samples;
}

NetBytes VoiceUtils::SubVoiceBytes(const VoiceClipRef& clip, int32_t begin, int32_t end) {
    if (begin == end || !clip) {
        LogManager::Error("VoiceUtils sub voice parameter is invalid!");
        return {};
    }
    return Pack(clip->GetData(begin, begin < end ? end - begin : end + clip->Length - begin));
}

NetBytes VoiceUtils::PackRaw(const VoiceClipRef& clip) {
    if (clip) return Pack(clip->GetData(0, clip->Length));
    LogManager::Error("VoiceUtils pack raw parameter is invalid!");
    return {};
}

VoiceClipRef VoiceUtils::ParseRaw(NetBytesView bytes) {
    if (bytes.empty()) {
        LogManager::Error("VoiceUtils parse raw parameter is invalid!");
        return {};
    }
    auto clip = std::make_shared<VoiceClip>();
    clip->Name = RAW_CLIP;
    clip->Samples = BytesToFloat(bytes);
    // Written as 32767ths.
    for (float& sample : clip->Samples) sample *= 32768.0f / 32767;
    clip->Length = static_cast<int32_t>(clip->Samples.size());
    return clip;
}

NetBytes VoiceUtils::PackWav(const VoiceClipRef& clip) {
    if (!clip) {
        LogManager::Error("VoiceUtils pack wav parameter is invalid!");
        return {};
    }
    NetBytes wav;
    const auto text = [&](std::string_view mark) { wav.insert(wav.end(), mark.begin(), mark.end()); };
    const auto number = [&](int32_t value, int bytes) {
        for (int i = 0; i < bytes; ++i) wav.push_back(static_cast<uint8_t>(value >> (8 * i)));
    };
    const int32_t size = clip->Length * 2, frame = clip->Channels * 2;
    text("RIFF");
    number(size + 36, 4);
    text("WAVEfmt ");
    number(16, 4);
    number(1, 2);  // plain samples
    number(clip->Channels, 2);
    number(clip->Frequency, 4);
    number(clip->Frequency * frame, 4);
    number(frame, 2);
    number(16, 2);
    text("data");
    number(size, 4);
    const NetBytes samples = PackRaw(clip);
    wav.insert(wav.end(), samples.begin(), samples.end());
    return wav;
}

void VoiceUtils::SaveRaw(const std::string& fileName, const VoiceClipRef& clip) {
    Save("raw", fileName, RAW_EXTENSION, clip, PackRaw);
}

void VoiceUtils::SaveWav(const std::string& fileName, const VoiceClipRef& clip) {
    Save("wav", fileName, WAV_EXTENSION, clip, PackWav);
}

}  // namespace Varnok
