#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/Basics/Settings/SystemSwitch.h"

namespace Varnok {

// Names, addresses and places of the files that an update consists of. The game brings along lists of addresses, a line
// for each group of servers that a client may follow:
//     -TestAndroid:http://patch.example/test/
//     -Android:http://patch.example/
class UpgradeConfigUtils {
public:
    // --- Addresses; empty, with a line in the log, when there is none.
    static std::string ParseControlUrl(std::string_view content, bool fixEnd);
    static std::string ParseUrl(std::string_view content, bool fixEnd);  // of the current group
    static std::string GetControlUrl();
    static std::string GetVerifyUrl();
    static std::string GetControlUpgradeUrl() { return Below(GetControlUrl(), GetControlFilename()); }
    static std::string GetVerifyUpgradeUrl() { return Below(GetVerifyUrl(), GetVerifyFilename()); }
    static std::string GetVersionUpgradeUrl() { return Below(GetVerifyUrl(), GetVersionFilename()); }

    // --- File names
    static std::string GetClientVersionFilename() { return "ClientVersion.txt"; }
    static std::string GetControlUrlFilename() { return "UpgradeControlUrl.txt"; }
    static std::string GetVerifyUrlFilename() { return "UpgradeUrl.txt"; }
    static std::string GetControlFilename();
    static std::string GetVerifyFilename() { return "Android_Verify.bytes"; }
    static std::string GetVersionFilename() { return "Android_Version.txt"; }
    static std::string GetPackFilename(const std::string& version) { return "Android_Pack_" + version + ".apk"; }
    static std::string GetPackFolder();

    // --- What the cache folder keeps; empty texts aren't written.
    static void SaveServerInfoFile(const std::vector<std::string>& ips, const std::vector<std::string>& ports);
    static void SaveClientVersionFile(const std::string& version);
    static void DeleteConfigFiles(const std::vector<std::string>& names);

private:
    static std::string Below(const std::string& url, const std::string& file) { return url.empty() ? url : url + file; }
};

}  // namespace Varnok
