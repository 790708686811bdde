#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/Core/Ref.h"

namespace Engine {

struct SoundSamples {
    int Rate = 44100;  // frames per second
    int Channels = 1;
    std::vector<int16_t> Data;  // the channels of a frame lie side by side

    size_t Frames() const { return Data.size() / Channels; }
    double Length() const { return double(Frames()) / Rate; }
};

// A sound by its address. Where the content folder has no such file, a short one is made from the address, the same
// each time.
class AudioClip : public Counted {
public:
    // Loaded once and shared by all who hold it; main thread only. Empty for an empty address.
    static Ref<AudioClip> Load(const std::string& address);

    const std::string& Name() const { return m_name; }  // the address
    double Length() const { return m_length; }          // seconds
    std::shared_ptr<const SoundSamples> Samples();

private:
    explicit AudioClip(const std::string& address);
    std::string m_name;
    std::filesystem::path m_file;  // empty for a made sound
    double m_length = 0;
    // Only filled once somebody listens: silent runs need the length alone.
    std::shared_ptr<const SoundSamples> m_samples;
};

}  // namespace Engine
