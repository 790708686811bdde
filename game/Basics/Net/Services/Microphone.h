#pragma once
// In reserve: for speech services: the microphone, which somebody has yet to bring.

#include "game/Basics/Net/Services/VoiceClip.h"

namespace Varnok {

// Records on the devices of this machine. Whoever can do that takes the place of Current; as long as nobody does, there
// is no device. Main thread only.
class Microphone {
public:
    virtual ~Microphone() = default;
    virtual std::vector<std::string> Devices() { return {}; }
    // Fills the clip as time goes by, once or round and round.
    virtual VoiceClipRef Start(const std::string& /*device*/, bool /*loop*/, int32_t /*seconds*/,
                               int32_t /*frequency*/) {
        return {};
    }
    virtual void End(const std::string& /*device*/) {}
    virtual bool IsRecording(const std::string& /*device*/) { return false; }
    virtual int32_t GetPosition(const std::string& /*device*/) { return 0; }  // in the clip

    static Microphone& Current();
    static void Use(std::shared_ptr<Microphone> microphone);  // none ends it

    // How loud the last 128 samples were, up to 99. 0 when nothing is being recorded.
    static float GetVolume(const std::string& device, const VoiceClipRef& clip);
};

}  // namespace Varnok
