/*
 * Works out where the client asks for updates and under which names, and writes small text files
 * to the cache folder. The address lists come from ResourceManager, and Find picks the line that
 * fits the group of servers. The control address is looked up without regard to the upgrade mode,
 * the one for the verify and version files by the current mode.
 */
#include "game/Basics/Patch/UpgradeConfigUtils.h"

#include "engine/Core/Text.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Patch/VersionComparer.h"
#include "game/Basics/Settings/ChannelConfig.h"
#include "game/Basics/Settings/SystemConfig.h"

namespace Varnok {
namespace {

// The first line of a kind that says anything.
std::string Find(std::string_view content, std::string_view prefix, bool fixEnd) {
    for (const std::string_view line : Engine::Split(content, "\n")) {
        // The prefix has to stand at the very start and in the same letter case, so "-Android:"
        // doesn't match a "-TestAndroid:" line.
        if (!line.starts_with(prefix)) continue;
        std::string url(Engine::Trim(line.substr(prefix.size())));
        // A line with a prefix but no address is passed over, and a later one may still serve.
        if (url.empty()) continue;
        if (fixEnd && !url.ends_with('/')) url += '/';
        return url;
    }
    LogManager::Error(Engine::Format("UpgradeConfigUtils parse url is null: {0}", SystemSwitch::UpgradeMode()));
    return {};
}

std::string PrefixOf(UpgradeMode mode) {
    return mode == UpgradeMode::Online ? "-Android:" : "-" + Engine::ToText(mode) + "Android:";
}

}  // namespace

std::string UpgradeConfigUtils::ParseControlUrl(std::string_view content, bool fixEnd) {
    return Find(content, "-Android:", fixEnd);
}

std::string UpgradeConfigUtils::ParseUrl(std::string_view content, bool fixEnd) {
    return Find(content, PrefixOf(SystemSwitch::UpgradeMode()), fixEnd);
}

std::string UpgradeConfigUtils::GetControlUrl() {
    return ParseControlUrl(ResourceManager::FindResourcesConfigFile("UpgradeControlUrl"), true);
}

std::string UpgradeConfigUtils::GetVerifyUrl() {
    return ParseUrl(ResourceManager::FindResourcesConfigFile("UpgradeUrl"), true);
}

std::string UpgradeConfigUtils::GetControlFilename() {
    // The name has to match what CreateControlFile in UpgradeExportUtils writes, part for part:
    // platform, channel tag, mode, shortened version. It takes the original mode, while ParseUrl
    // follows the current one.
    return "Android_" + ChannelConfig::GetChannelControlTag()
           + ConvertUpgradeMode(SystemSwitch::GetOriginalUpgradeMode())
           + VersionComparer::GetVersionIgnoreLast(Engine::Platform::Program().Version);
}

std::string UpgradeConfigUtils::GetPackFolder() {
    return SystemConfig::CacheFolder() + "Pack/";
}

void UpgradeConfigUtils::SaveServerInfoFile(const std::vector<std::string>& ips,
                                            const std::vector<std::string>& ports) {
    std::string text;
    // Addresses and ports are numbered separately, both from 1. With two addresses and one port
    // the lines are IP1, IP2 and Port1. If both lists are empty, the file is left as it is.
    for (size_t i = 0; i < ips.size(); ++i) text += Engine::Format("IP{0}:{1}\n", i + 1, ips[i]);
    for (size_t i = 0; i < ports.size(); ++i) text += Engine::Format("Port{0}:{1}\n", i + 1, ports[i]);
    if (!text.empty()) FileUtils::SaveText(SystemConfig::ServerFile(), text);
}

void UpgradeConfigUtils::SaveClientVersionFile(const std::string& version) {
    if (!version.empty()) FileUtils::SaveText(SystemConfig::CacheFolder() + GetClientVersionFilename(), version);
}

void UpgradeConfigUtils::DeleteConfigFiles(const std::vector<std::string>& names) {
    // An empty name would stand for the cache folder itself.
    for (const std::string& name : names)
        if (!name.empty()) FileUtils::DeleteFile(SystemConfig::CacheFolder() + name);
}

}  // namespace Varnok
