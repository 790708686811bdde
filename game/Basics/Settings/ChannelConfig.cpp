/*
 * Keeps the name of the current channel in memory, read from lines that begin with
 * "CurrentChannel:". The cached copy is asked first, and the packaged text only when there is no
 * copy or it holds no such line; the first question for the name starts that load if nothing has
 * set it yet. A change stays in memory until a save writes it out as a single line. The original
 * channel bypasses all this and is read from the packaged text at every call.
 */
#include "game/Basics/Settings/ChannelConfig.h"

#include <optional>

#include "engine/Core/Text.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

constexpr std::string_view Key = "CurrentChannel:";
std::optional<std::string> s_current;

std::vector<std::string> ChannelsIn(const std::string& text) {
    std::vector<std::string> names;
    for (const std::string_view line : Engine::Split(text, "\n"))
        if (line.starts_with(Key)) names.emplace_back(Engine::Trim(line.substr(Key.size())));
    return names;
}

std::string Packaged() {
    return ResourceManager::FindResourcesConfigFile("ChannelConfig");
}

}  // namespace

void ChannelConfig::Initialize() {
    if (Load()) SaveCache();
}

bool ChannelConfig::Load() {
    LogManager::Debug("-----ChannelConfig load channel file-----");
    const std::string file = GetCacheChannelFilename();
    const bool cached = FileUtils::FileExists(file);
    auto names = ChannelsIn(cached ? FileUtils::LoadFileText(file) : Packaged());
    if (cached && names.empty()) {
        LogManager::Warning(file + " is damaged: the channel that the game came with counts");
        names = ChannelsIn(Packaged());
    }
    // The last line wins here, while GetOriginalChannel takes the first: of a packaged A and then
    // B, B is current and A is the original.
    s_current = names.empty() ? std::string() : names.back();
    if (cached)
        LogManager::FormatInfo("ChannelConfig load cache channel file( {0} )", file);
    else
        LogManager::Info("ChannelConfig load resources channel file.");
    return !cached;
}

void ChannelConfig::SaveConfig(const std::string& path) {
    FileUtils::SaveText(path, std::string(Key) + s_current.value_or(""));
    LogManager::Info("ChannelConfig save file: " + path);
}

void ChannelConfig::SaveResources() {
    SaveConfig(SystemConfig::InfoFolder() + SystemConfig::RESOURCES_CONFIG_FOLDER + GetConfigFilename());
}

std::string ChannelConfig::GetCurrentName() {
    // Load sets s_current even when no name was found, so there is a value to dereference, and an
    // empty name isn't looked up again.
    if (!s_current) Initialize();
    return *s_current;
}

void ChannelConfig::SetCurrentChannel(const std::string& name) {
    // A name set before the first question keeps GetCurrentName from reading the files.
    if (!name.empty()) s_current = name;
}

std::string ChannelConfig::GetOriginalChannel() {
    const auto names = ChannelsIn(Packaged());
    return names.empty() ? NONE : names.front();
}

std::string ChannelConfig::ConvertControlTag(std::string_view channel) {
    if (channel == HUAWEI) return "huawei_";
    if (channel == MI) return "mi_";
    if (channel == VIVO) return "vivo_";
    return {};
}

std::string ChannelConfig::GetCacheChannelFilename() {
    return SystemConfig::CacheFolder() + GetConfigFilename();
}

}  // namespace Varnok
