/*
 * Reads texts and bytes for FileUtils from the engine's content, the bundle folder and the bundles
 * of ResourceManager. The bytes forms give none for what is missing. The text forms that decode
 * those bytes give an empty string instead, so with them a missing file looks like an empty one.
 */
#include "game/Basics/Assets/AssetTexts.h"

#include "engine/Assets/Content.h"
#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "game/Basics/Assets/Bundles/ResourceFactory.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Settings/SystemSwitch.h"

namespace Varnok {
namespace {

std::string InBundleFolder(const std::string& name) {
    return FileUtils::PathCombine(SystemConfig::BundleResFolder(), Engine::Replace(name, "\\", "/"));
}

}  // namespace

std::optional<std::string> FileUtils::LoadResourceBytes(const std::string& path) {
    // The path comes without an extension, and the first match in this order wins: with both
    // "a.txt" and "a.json" there, "a" gives "a.txt".
    for (const char* extension : {".txt", ".xml", ".json", ".bytes"})
        if (auto bytes = Engine::Content::Read(path + extension)) return bytes;
    return {};
}

std::string FileUtils::LoadResourceText(const std::string& path) {
    return Engine::DecodeText(LoadResourceBytes(path).value_or(""));
}

std::optional<std::string> FileUtils::LoadAddressBytes(const std::string& address) {
    return Engine::Content::Read(address);
}
std::string FileUtils::LoadAddressText(const std::string& address) {
    return Engine::DecodeText(LoadAddressBytes(address).value_or(""));
}

std::string FileUtils::LoadText(const std::string& name) {
    return LoadFileText(InBundleFolder(name));
}
std::optional<std::string> FileUtils::LoadBytes(const std::string& name) {
    return LoadFileBytes(InBundleFolder(name));
}

std::string FileUtils::LoadModeText(const std::string& path) {
    std::string text = SystemSwitch::ReleaseMode() ? LoadText(path) : std::string();
    // Outside release mode, or when the bundle folder gives no text, the content is read. The
    // extension is dropped and searched anew, so "cfg/a.txt" may also be found as "cfg/a.xml".
    return text.empty() ? LoadResourceText(GetFilePathWithoutExtension(path)) : text;
}

std::optional<std::string> FileUtils::LoadBundleBytes(const std::string& name) {
    // Folders in the name don't count: "ui/a.txt" asks for "a.txt".
    const auto resource = ResourceManager::GetResourceSync(GetFilename(name), true);
    if (!resource) return {};
    const auto asset = resource->As<Engine::TextAsset>();
    // Comes before the test of the asset, so a resource that isn't a text is unloaded too.
    resource->Unload();
    return asset ? std::optional(asset->Text) : std::nullopt;
}
std::string FileUtils::LoadBundleText(const std::string& name) {
    return Engine::DecodeText(LoadBundleBytes(name).value_or(""));
}

std::string FileUtils::GetStreamPath(const std::string& name) {
    return SystemConfig::BUNDLE_HEAD + PathCombine(SystemConfig::StreamFolder(), name);
}

}  // namespace Varnok
