#pragma once
// In reserve: for speech services: who listens all the time.

#include "game/Basics/Net/Services/VoiceConnector.h"

namespace Varnok {

// Listens all the time. Speech that is loud enough is cut out; while asleep it is only searched for the keyword, while
// awake it goes to whoever wants it. After 5 s of silence it sleeps again. The events VoiceEvent tell what happens;
// whoever accepts AwakenOn calls Awakening. Its owner calls Initialize, Tick in every frame, and Exit. Main thread
// only.
class VoiceAlwaysManager {
public:
    using Ended = Engine::Delegate<void(const NetBytes& voice)>;

    static void Initialize();
    static void Exit();
    static void Tick();

    static void SetKeyword(std::string keyword) { ms_Keyword = std::move(keyword); }
    static void SetLength(int32_t seconds) { ms_Length = seconds; }  // of the ring, from the next Initialize on
    static const VoiceClipRef& GetClip() { return ms_Clip; }

    // Who turns speech into text.
    static void RegisterConnector(const Engine::Ref<VoiceConnector>& connector);
    static void UnregisterConnector(const Engine::Ref<VoiceConnector>& connector);
    static void RegisterEndFunc(const Ended& callback);
    static void UnregisterEndFunc(const Ended& callback);

    // While it ignores, nothing is heard.
    static void IgnoreOn();
    static void IgnoreOff() { ms_Ignore = false; }

    static void AwakenOn() { ms_Awaken = true; }
    static void Awakening();
    static void AwakenOff();
    static void HandleAwakenMessage(const std::string& text);

private:
    static constexpr float mc_AwakenLimit = 5;  // seconds
    static constexpr float mc_OnVolume = 8, mc_OffVolume = 3;
    static constexpr int32_t mc_OffLimit = 20;  // quiet frames

    static void Listen(float volume);
    static void Cut(float volume);
    static void EndVoice();

    static bool ms_Valid, ms_Ignore, ms_Awaken, ms_Recording;
    static int32_t ms_Length, ms_OffNumber, ms_IndexB, ms_IndexE;
    static float ms_AwakenTime;
    static Engine::Ref<VoiceConnector> ms_Connector;
    static VoiceClipRef ms_Clip;
    static Ended ms_Ended;
    static std::string ms_Device, ms_Keyword;
};

}  // namespace Varnok
