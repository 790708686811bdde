#pragma once
// In reserve: for scenes that answer a spoken phrase.

#include "engine/Audio/SoundPlayer.h"
#include "engine/Scene/Component.h"

namespace Varnok {

// Answers a phrase with a sound, and then records what the speaker has to say.
class VoiceRecognizer : public Engine::Component {
public:
    void Awake() override { m_VoiceSrc.SetClip(Engine::AudioClip::Load(m_Prompt)); }
    void OnDestroy() override { TimerOff(); }

    void HandleRecognized(const std::string& phrase);
    void HandleTimer(float seconds);
    void Recording();
    void TimerOff();

    // Stored settings.
    std::vector<std::string> m_Keywords = {"小助手"};
    std::string m_Prompt;  // the address of the sound
    ENGINE_RECORD(VoiceRecognizer, m_Keywords, m_Prompt)

private:
    uint32_t m_TimerID = 0;
    Engine::SoundPlayer m_VoiceSrc;
};

}  // namespace Varnok
