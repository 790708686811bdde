#pragma once
// In reserve: for speech services: what the player says.

#include "engine/Core/Delegate.h"
#include "game/Basics/Net/Services/VoiceClip.h"

namespace Varnok {

// Records one piece of speech on request. It ends by itself when the speaker is silent for about two seconds; its owner
// calls Tick in every frame for that. Main thread only.
class VoiceInputManager {
public:
    using Ended = Engine::Delegate<void(const VoiceClipRef& clip)>;

    static void Initialize();
    static void Exit();
    static void Tick() { RecordAuto(); }

    static void RecordBegin();
    // Gives the clip to the callback instead of the registered one.
    static void RecordEnd(const Ended& callback);
    static void MuteEnd();
    static void RecordAuto();

    static void SetLength(int32_t seconds) { ms_Length = seconds; }
    static const VoiceClipRef& GetClip() { return ms_Clip; }
    static void RegisterEndFunc(const Ended& callback);
    static void UnregisterEndFunc(const Ended& callback);

private:
    static constexpr float mc_OffVolume = 3;
    static constexpr int32_t mc_OffLimit = 120;  // quiet frames

    static void Finish(const Ended& callback);

    static bool ms_Valid;
    static int32_t ms_Length, ms_OffNumber;
    static VoiceClipRef ms_Clip;
    static Ended ms_Ended;
    static std::string ms_Device;
};

}  // namespace Varnok
