#pragma once
// In reserve: for speech services: recordings as bytes and files.

#include "game/Basics/Net/NetDataUtils.h"
#include "game/Basics/Net/Services/VoiceClip.h"

namespace Varnok {

// Speech as bytes: one channel, 16-bit numbers with the lower byte first. What can't be turned is logged, and gives
// nothing.
class VoiceUtils {
public:
    static constexpr const char* WAV_EXTENSION = ".wav";
    static constexpr const char* RAW_EXTENSION = ".raw";
    static constexpr const char* RAW_CLIP = "RawClip";

    static float BytesToFloatImpl(uint8_t first, uint8_t second) {
        return static_cast<float>(static_cast<int16_t>(second << 8 | first)) * 0x1p-15f;
    }
    static std::vector<float> BytesToFloat(NetBytesView bytes);
    // From one place of a ring to another, over its end if need be.
    static NetBytes SubVoiceBytes(const VoiceClipRef& clip, int32_t begin, int32_t end);
    static NetBytes PackRaw(const VoiceClipRef& clip);
    static VoiceClipRef ParseRaw(NetBytesView bytes);
    static NetBytes PackWav(const VoiceClipRef& clip);
    // The extension is added.
    static void SaveRaw(const std::string& fileName, const VoiceClipRef& clip);
    static void SaveWav(const std::string& fileName, const VoiceClipRef& clip);
};

}  // namespace Varnok
