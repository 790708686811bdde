#include "game/Basics/Net/Services/VoiceInputManager.h"

#include "game/Basics/Net/Services/Microphone.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

bool VoiceInputManager::ms_Valid = false;
int32_t VoiceInputManager::ms_Length = 30;
int32_t VoiceInputManager::ms_OffNumber = 0;
VoiceClipRef VoiceInputManager::ms_Clip;
VoiceInputManager::Ended VoiceInputManager::ms_Ended;
std::string VoiceInputManager::ms_Device;

void VoiceInputManager::Initialize() {
    const auto devices = Microphone::Current().Devices();
    if (devices.empty()) return LogManager::Info("VoiceInputManager devices length is 0");
    ms_Device = devices.front();
    ms_Valid = true;
    LogManager::FormatInfo("VoiceInputManager device initialize: {0} DL={1}", ms_Device, devices.size());
}

void VoiceInputManager::Exit() {
    ms_Valid = false;
    ms_Device.clear();
}

void VoiceInputManager::RecordBegin() {
    if (!ms_Valid) return;
    Microphone::Current().End(ms_Device);
    ms_OffNumber = 0;
    ms_Clip = Microphone::Current().Start(ms_Device, false, ms_Length, 16000);
    LogManager::Info("VoiceInputManager record begin");
}

void VoiceInputManager::RecordEnd(const Ended& callback) {
    if (!ms_Valid) return;
    Finish(callback);
    LogManager::Info("VoiceInputManager record end");
}

void VoiceInputManager::MuteEnd() {
    if (!ms_Valid) return;
    Finish(ms_Ended);
    LogManager::Info("VoiceInputManager mute end");
}

void VoiceInputManager::Finish(const Ended& callback) {
    if (!Microphone::Current().IsRecording(ms_Device)) return;
    Microphone::Current().End(ms_Device);
    if (callback) callback(ms_Clip);
}

void VoiceInputManager::RecordAuto() {
    if (!ms_Valid || !Microphone::Current().IsRecording(ms_Device)) return;
    if (Microphone::GetVolume(ms_Device, ms_Clip) > mc_OffVolume) {
        ms_OffNumber = 0;
    } else if (ms_OffNumber > mc_OffLimit) {
        ms_OffNumber = 0;
        MuteEnd();
    } else {
        ++ms_OffNumber;
    }
}

void VoiceInputManager::RegisterEndFunc(const Ended& callback) {
    if (callback) ms_Ended = callback;
}

void VoiceInputManager::UnregisterEndFunc(const Ended& callback) {
    if (ms_Ended == callback) ms_Ended = {};
}

}  // namespace Varnok
