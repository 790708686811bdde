#include "game/Basics/Net/Services/VoiceRecognizer.h"

#include "engine/Core/Class.h"
#include "engine/Core/Numbers.h"
#include "game/Basics/Net/Services/VoiceInputManager.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(VoiceRecognizer, Engine::Component);

void VoiceRecognizer::HandleRecognized(const std::string& phrase) {
    if (m_VoiceSrc.Clip()) {
        m_VoiceSrc.SetLooping(false);
        m_VoiceSrc.Play();
        HandleTimer(static_cast<float>(m_VoiceSrc.Clip()->Length()));
    } else {
        VoiceInputManager::RecordBegin();
    }
    LogManager::FormatInfo("VoiceRecognizer phrase recognized: {0}", phrase);
}

void VoiceRecognizer::HandleTimer(float seconds) {
    TimerOff();
    m_TimerID =
        TimerManager::AddTimer(Engine::Truncate<uint32_t>(double(seconds) * 1000), {this, &VoiceRecognizer::Recording});
}

void VoiceRecognizer::Recording() {
    VoiceInputManager::RecordBegin();
    m_TimerID = 0;
}

void VoiceRecognizer::TimerOff() {
    TimerManager::RemoveTimer(std::exchange(m_TimerID, 0));
}

}  // namespace Varnok
