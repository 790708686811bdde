#include "game/Basics/Net/Services/VoiceAlwaysManager.h"

#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/Services/Microphone.h"
#include "game/Basics/Net/Services/VoiceUtils.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

bool VoiceAlwaysManager::ms_Valid = false;
bool VoiceAlwaysManager::ms_Ignore = false;
bool VoiceAlwaysManager::ms_Awaken = false;
bool VoiceAlwaysManager::ms_Recording = false;
int32_t VoiceAlwaysManager::ms_Length = 300;
int32_t VoiceAlwaysManager::ms_OffNumber = 0;
int32_t VoiceAlwaysManager::ms_IndexB = 0;
int32_t VoiceAlwaysManager::ms_IndexE = 0;
float VoiceAlwaysManager::ms_AwakenTime = 0;
Engine::Ref<VoiceConnector> VoiceAlwaysManager::ms_Connector;
VoiceClipRef VoiceAlwaysManager::ms_Clip;
VoiceAlwaysManager::Ended VoiceAlwaysManager::ms_Ended;
std::string VoiceAlwaysManager::ms_Device;
std::string VoiceAlwaysManager::ms_Keyword = "Helper";

void VoiceAlwaysManager::Initialize() {
    const auto devices = Microphone::Current().Devices();
    if (devices.empty()) return LogManager::Info("VoiceAlwaysManager devices length is 0");
    ms_Device = devices.front();
    ms_Valid = true;
    ms_Ignore = false;
    ms_Clip = Microphone::Current().Start(ms_Device, true, ms_Length, 16000);
    LogManager::FormatInfo("VoiceAlwaysManager device initialize: {0} DL={1}", ms_Device, devices.size());
}

void VoiceAlwaysManager::Exit() {
    if (!ms_Valid) return;
    Microphone::Current().End(ms_Device);
    ms_Device.clear();
    ms_Clip = nullptr;
    ms_Valid = ms_Ignore = ms_Awaken = ms_Recording = false;
}

void VoiceAlwaysManager::RegisterConnector(const Engine::Ref<VoiceConnector>& connector) {
    if (connector) ms_Connector = connector;
}

void VoiceAlwaysManager::UnregisterConnector(const Engine::Ref<VoiceConnector>& connector) {
    if (ms_Connector.Get() == connector.Get()) ms_Connector = {};
}

void VoiceAlwaysManager::RegisterEndFunc(const Ended& callback) {
    if (callback) ms_Ended = callback;
}

void VoiceAlwaysManager::UnregisterEndFunc(const Ended& callback) {
    if (ms_Ended == callback) ms_Ended = {};
}

void VoiceAlwaysManager::IgnoreOn() {
    ms_Ignore = true;
    ms_Recording = false;
}

void VoiceAlwaysManager::Awakening() {
    ms_Awaken = true;
    ms_AwakenTime = 0;
}

void VoiceAlwaysManager::AwakenOff() {
    ms_Awaken = false;
    LogManager::FormatInfo("VoiceAlwaysManager awaken off: {0}", ms_AwakenTime);
    ms_AwakenTime = 0;
    EventDispatcher::TriggerEvent(Events::VoiceEvent::AwakenOff);
}

void VoiceAlwaysManager::Tick() {
    if (!ms_Valid || ms_Ignore) return;
    const float volume = Microphone::GetVolume(ms_Device, ms_Clip);
    ms_Recording ? Cut(volume) : Listen(volume);
    if (!ms_Awaken) return;
    ms_AwakenTime += Engine::Time::Delta();
    if (ms_AwakenTime >= mc_AwakenLimit) AwakenOff();
}

void VoiceAlwaysManager::Listen(float volume) {
    if (volume < mc_OnVolume) return;
    ms_Recording = true;
    ms_IndexB = Microphone::Current().GetPosition(ms_Device);
    EventDispatcher::TriggerEvent(Events::VoiceEvent::RecordOn);
    ms_OffNumber = 0;
    ms_AwakenTime = 0;
}

void VoiceAlwaysManager::Cut(float volume) {
    if (volume > mc_OffVolume) {
        ms_OffNumber = 0;
        ms_AwakenTime = 0;
    } else if (ms_OffNumber > mc_OffLimit) {
        ms_OffNumber = 0;
        ms_IndexE = Microphone::Current().GetPosition(ms_Device);
        EventDispatcher::TriggerEvent(Events::VoiceEvent::RecordOff);
        EndVoice();
    } else {
        ++ms_OffNumber;
    }
}

void VoiceAlwaysManager::EndVoice() {
    ms_Recording = false;
    const bool hasVoice = ms_IndexE > 0 && ms_IndexE != ms_IndexB;
    if (ms_Awaken) {
        if (hasVoice && ms_Ended) ms_Ended(VoiceUtils::SubVoiceBytes(ms_Clip, ms_IndexB, ms_IndexE));
        LogManager::FormatInfo("VoiceAlwaysManager record end: {0}--{1}", ms_IndexB, ms_IndexE);
    } else if (hasVoice && ms_Connector && !ms_Keyword.empty()) {
        ms_Connector->SendVoice(VoiceUtils::SubVoiceBytes(ms_Clip, ms_IndexB, ms_IndexE), HandleAwakenMessage);
        LogManager::FormatDebug("VoiceAlwaysManager try check awaken: {0}", ms_Keyword);
    }
}

void VoiceAlwaysManager::HandleAwakenMessage(const std::string& text) {
    if (text.empty() || ms_Keyword.empty() || ms_Awaken) return;
    const bool found = text.find(ms_Keyword) != std::string::npos;
    if (found) {
        LogManager::FormatInfo("VoiceAlwaysManager awaken on: {0}", text);
        EventDispatcher::TriggerEvent(Events::VoiceEvent::AwakenOn);
    }
    LogManager::FormatDebug("VoiceAlwaysManager handle awaken: {0} => {1}", text, found);
}

}  // namespace Varnok
