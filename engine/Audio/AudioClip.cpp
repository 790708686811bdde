#include "engine/Audio/AudioClip.h"

#include "engine/Audio/SoundOutput.h"
#include "engine/Audio/Synth.h"
#include "engine/Core/Log.h"

namespace Engine {
namespace {

std::filesystem::path s_folder = "content";

std::filesystem::path FindFile(const std::string& address) {
    std::error_code ignored;
    for (const char* extension : {"", ".ogg", ".wav", ".mp3", ".flac"}) {
        std::filesystem::path file = s_folder / (address + extension);
        if (std::filesystem::is_regular_file(file, ignored)) return file;
    }
    return {};
}

}  // namespace

void AudioClip::SetFolder(const std::filesystem::path& folder) {
    s_folder = folder;
}

Ref<AudioClip> AudioClip::Load(const std::string& address) {
    static std::unordered_map<std::string, Weak<AudioClip>> loaded;
    if (address.empty()) return {};
    if (const auto it = loaded.find(address); it != loaded.end())
        if (auto clip = it->second.Lock()) return clip;
    std::erase_if(loaded, [](const auto& entry) { return !entry.second; });
    Ref<AudioClip> clip(new AudioClip(address));
    loaded[address] = clip;
    return clip;
}

AudioClip::AudioClip(const std::string& address) : m_name(address), m_file(FindFile(address)) {
    if (!m_file.empty()) {
        const auto samples = Samples();
        m_length = samples->Length();
        if (!SoundOutput::IsOpen()) m_samples = nullptr;
    } else {
        m_length = Synth::Length(address);
    }
}

std::shared_ptr<const SoundSamples> AudioClip::Samples() {
    if (m_samples) return m_samples;
    if (!m_file.empty()) {
        try {
            return m_samples = std::make_shared<SoundSamples>(SoundOutput::Decode(m_file));
        } catch (const std::exception& error) {
            Log::Warning(m_file.string() + " can't be played (" + error.what() + "); a made sound takes its place.");
            m_file.clear();
        }
    }
    return m_samples = std::make_shared<SoundSamples>(Synth::Make(m_name));
}

}  // namespace Engine
