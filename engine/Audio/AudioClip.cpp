/*
 * Shares clips by address through a table of weak references, so a clip ends with its last holder.
 * A new clip learns its length at once, from the decoded file or from Synth; samples dropped then
 * are made again on demand.
 */
#include "engine/Audio/AudioClip.h"

#include "engine/Assets/Content.h"
#include "engine/Audio/SoundOutput.h"
#include "engine/Audio/Synth.h"
#include "engine/Core/Log.h"

namespace Engine {

Ref<AudioClip> AudioClip::Load(const std::string& address) {
    static std::unordered_map<std::string, Weak<AudioClip>> loaded;
    if (address.empty()) return {};
    if (const auto it = loaded.find(address); it != loaded.end())
        if (auto clip = it->second.Lock()) return clip;
    // Only a miss sweeps out the entries of clips that have ended.
    std::erase_if(loaded, [](const auto& entry) { return !entry.second; });
    Ref<AudioClip> clip(new AudioClip(address));
    loaded[address] = clip;
    return clip;
}

AudioClip::AudioClip(const std::string& address)
    : m_name(address), m_file(Content::Find(address).value_or(std::filesystem::path())) {
    if (!m_file.empty()) {
        // If decoding fails, this gives the made sound, and the length is that of the replacement.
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
            // Forgetting the file keeps later calls from decoding it and warning again.
            m_file.clear();
        }
    }
    return m_samples = std::make_shared<SoundSamples>(Synth::Make(m_name));
}

}  // namespace Engine
