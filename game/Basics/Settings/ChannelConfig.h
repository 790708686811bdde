#pragma once

#include <string>

namespace Varnok {

// The shop that this copy of the game was made for. The channel comes with the game, in "Config/ChannelConfig.txt"; the
// first question for it keeps a copy in the cache folder, which counts from then on. Main thread only.
class ChannelConfig {
public:
    static constexpr const char* WINDOWS = "Windows";
    static constexpr const char* APPLE = "Apple";
    static constexpr const char* NONE = "None";
    static constexpr const char* HUAWEI = "Huawei";
    static constexpr const char* MI = "Mi";
    static constexpr const char* VIVO = "Vivo";

    static void Initialize();
    static void Exit() { SaveCache(); }
    static bool Load();  // whether there was no copy yet
    static void SaveConfig(const std::string& path);
    static void SaveCache() { SaveConfig(GetCacheChannelFilename()); }
    static void SaveResources();  // for build tools

    static std::string GetCurrentName();
    static std::string GetCurrentChannel() { return GetCurrentName(); }
    static void SetCurrentChannel(const std::string& name);  // an empty one is ignored
    static bool IsNoneChannel() { return GetCurrentName() == NONE; }
    static void ResetNoneChannel() { SetCurrentChannel(NONE); }

    // The one that the game came with, and what its update files have in their names.
    static std::string GetOriginalChannel();
    static std::string GetChannelControlTag() { return ConvertControlTag(GetOriginalChannel()); }
    static std::string ConvertControlTag(std::string_view channel);

    static std::string GetConfigFilename() { return "ChannelConfig.txt"; }
    static std::string GetCacheChannelFilename();
};

}  // namespace Varnok
