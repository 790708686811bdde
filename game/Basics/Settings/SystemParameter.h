#pragma once

#include <string>

namespace Varnok {

// Numbered switches that a server sends as one text, and the name of this device. Main thread only.
class SystemParameter {
public:
    static void Initialize() {}
    static void Exit();  // forgets the parameters

    // Each character sets the parameter of its place: off for "0", else on.
    static void SetParameter(std::string_view parameters);
    static void SetParameter(int32_t number, bool on);
    static bool GetParameter(int32_t number, bool defaultValue);
    static bool ConvertBool(char character) { return character != '0'; }

    // The device and the time of the first question, kept in the cache folder.
    static std::string Identification();
    static void Load();
    static void Save(const std::string& path);
    static std::string GetDeviceID();
    static std::string GetNetworkPhysicalAddress();  // of the first wired network; may be empty
    static void Log();
};

}  // namespace Varnok
