#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/Basics/Settings/SystemSwitch.h"

namespace Varnok {

// What a version file tells first. Lines that nobody knows are skipped:
//     Version:2023
//     -upgradeswitch:true
//     -clientversion:1.4.2
//     -serverip:game.example
//     -pack:com.example.game,http://patch.example/game.apk
//     -packdigest:com.example.game,900150983cd24fb0d6963f7d28e17f72,31457280
struct VersionHead {
    struct PackData {
        std::vector<std::string> urls;
        std::string digest;  // MD5; without it the package is never installed
        int64_t size = -1;
    };

    bool upgradeSwitch = false;  // whether clients shall take this version
    UpgradeMode upgradeMode = UpgradeMode::Program;
    std::string clientVersion, platform;
    std::vector<std::string> serverIPs, serverPorts;
    std::map<std::string, PackData> packMap;  // by the identifier of the application

    const PackData* FindPack(const std::string& identifier) const;  // null without an address
};

class VersionComparer {
public:
    struct FileData {
        bool isBundle = false;  // a second file lies beside it: NAME.manifest
        std::string name;
        std::string hash;  // of a bundle, the one that its manifest states; else the MD5 of the file
        int32_t configSize = 0, manifestSize = 0;  // bytes
        std::string digest = {};                   // of a bundle: the MD5 of the file, where the server says it
    };
    struct VersionData : VersionHead {
        int32_t resourceVersion = 0;
        std::string resourcePath;
        std::vector<std::string> resourceUrls;
        std::map<std::string, FileData> fileMap;

        // What the cache lacks or has otherwise, and what it has too much; see CompareData.
        std::vector<FileData> updateList;
        std::vector<std::string> deleteList;

        // Beyond the last address, the first one counts. Empty when there is none.
        std::string ConcatDownloadUrl(size_t urlIndex, const std::string& name) const;
    };

    // None for a text that isn't a version file. A name that would leave the cache folder, or meet what else is kept
    // there, makes it none, too.
    static std::shared_ptr<VersionData> CreateVersionData(std::string_view versionContent);
    // Whether a verify file, "MD5,SIZE", belongs to this version file.
    static bool IsFingerprintOf(std::string_view verify, std::string_view versionContent);
    // Whether the server wants a newer application than this one. The first two numbers count.
    static bool CompareApplicationVersion(const std::string& version);
    // By as many of the first two numbers as both have.
    static bool IsNewer(std::string_view version, std::string_view other);
    // Fills the two lists from what lies in the cache. False as long as that is being listed.
    static bool CompareData(VersionData& data);
    static std::string GetVersionIgnoreLast(const std::string& version);  // "1.4" of "1.4.2"
};

// The same for games whose assets have addresses of their own.
class VersionAddressComparer {
public:
    struct VersionData : VersionHead {
        std::string addressPath;
        std::vector<std::string> addressUrls;
        std::string ConcatDownloadUrl(size_t urlIndex) const;
    };
    static std::shared_ptr<VersionData> CreateVersionData(std::string_view versionContent);
};

}  // namespace Varnok
