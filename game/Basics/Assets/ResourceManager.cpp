#include "game/Basics/Assets/ResourceManager.h"

#include <malloc.h>

#include "engine/Assets/Content.h"
#include "engine/Core/Unicode.h"
#include "engine/Core/Xml.h"
#include "game/Basics/Assets/AssetTexts.h"
#include "game/Basics/Assets/Bundles/BundleManifest.h"
#include "game/Basics/Assets/Bundles/ResourceFactory.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

constexpr const char* PathFile = "ResourceInfo";

std::map<std::string, std::string> s_paths;  // the file name in lower case -> its address
std::shared_ptr<BundleManifest> s_manifest;

Engine::Ref<ResourceFactory> Factory() {
    const auto factory = ResourceFactory::Instance();
    if (!factory) LogManager::Error("ResourceManager: the scene has no ResourceFactory");
    return factory;
}

}  // namespace

std::string ResourceManager::FindResourcesConfigFile(const std::string& configFilename) {
    if (configFilename.empty()) return {};
    return FileUtils::LoadResourceText(SystemConfig::RESOURCES_CONFIG_FOLDER + configFilename);
}

std::string ResourceManager::FindCacheOrResourcesConfigFile(const std::string& filename) {
    if (filename.empty()) return {};
    const std::string cached = SystemConfig::CacheFolder() + filename;
    if (FileUtils::FileExists(cached)) return FileUtils::LoadFileText(cached);
    return FindResourcesConfigFile(FileUtils::GetFilePathWithoutExtension(filename));
}

void ResourceManager::ReleaseUnusedAssets() {
    malloc_trim(0);
}

void ResourceManager::LoadPathFile() {
    LogManager::Info("-----ResourceManager load path files-----");
    s_paths.clear();
    const std::string text = FindCacheOrResourcesConfigFile(PathFile + std::string(SystemConfig::DATA_XML_EXTENSION));
    if (text.empty()) return;
    try {
        // Pairs of a name and its place.
        const Engine::Xml root = Engine::Xml::Parse(text);
        for (size_t i = 0; i + 1 < root.Children.size(); i += 2)
            s_paths.emplace(root.Children[i].Text, root.Children[i + 1].Text);
    } catch (const std::exception& error) {
        LogManager::Except(error, PathFile);
    }
}

void ResourceManager::BuildPathFile() {
    s_paths.clear();
    Engine::Xml root;
    root.Name = "root";
    for (const std::string& address : Engine::Content::List("")) {
        const std::string key = BundleManifest::KeyOf(address);
        const auto [place, isNew] = s_paths.emplace(key, address);
        if (!isNew) {
            LogManager::FormatWarning("File info repeat to add: key={0} value={1} exist={2}", key, address,
                                      place->second);
            continue;
        }
        root.Children.push_back({.Name = "k", .Attributes = {}, .Text = key, .Children = {}});
        root.Children.push_back({.Name = "v", .Attributes = {}, .Text = address, .Children = {}});
    }
    FileUtils::SaveText(SystemConfig::InfoFolder() + SystemConfig::RESOURCES_CONFIG_FOLDER + PathFile
                            + SystemConfig::DATA_XML_EXTENSION,
                        root.Dump());
}

void ResourceManager::LoadManifest() {
    const std::string name = SystemConfig::MANIFEST_FILENAME + std::string(SystemConfig::DATA_BINARY_EXTENSION);
    s_manifest = BinaryParser::LoadManifestByMemory(Engine::Content::Read(name).value_or(""));
    if (!s_manifest) LogManager::FormatError("ResourceManager LoadManifest Failure: {0}", name);
}

std::string ResourceManager::GetRelativePath(const std::string& name, bool isBundle) {
    if (name.empty()) return {};
    const std::string key = Engine::ToLower(name);
    std::string path;
    if (isBundle)
        path = s_manifest ? s_manifest->GetKeyResourceName(key) : std::string();
    else if (const auto found = s_paths.find(key); found != s_paths.end())
        path = found->second;
    if (path.empty())
        LogManager::FormatWarning(isBundle ? "Bundle( {0} ) is no relative path information..."
                                           : "Resource( {0} ) is no relative path information...",
                                  key);
    return path;
}

std::string ResourceManager::GetBundlePath(const std::string& name) {
    return s_manifest ? s_manifest->GetKeyBundleName(name) : std::string();
}

std::string ResourceManager::FindBundleFilename(const std::string& name) {
    const BundleInfo* bundle = s_manifest ? s_manifest->GetBundles().Find(name) : nullptr;
    if (!bundle || bundle->Assets.empty() || !Engine::Content::Find(bundle->Assets.front())) return {};
    return bundle->Assets.front();
}

std::vector<std::string> ResourceManager::GetBundleDependencies(const std::string& bundleName) {
    return s_manifest ? s_manifest->GetDependenciesNames(bundleName) : std::vector<std::string>();
}

std::vector<std::string> ResourceManager::GetAddresses(const std::string& path) {
    if (path.empty()) return {};
    std::vector<std::string> addresses;
    for (const char* extension : {".xml", ".png", ".jpg", ".txt", ".json", ".bytes"})
        if (Engine::Content::Find(path + extension)) addresses.push_back(path + extension);
    for (std::string& address : Engine::Content::List(path)) addresses.push_back(std::move(address));
    return addresses;
}

Engine::Ref<Resource> ResourceManager::GetResourceSync(const std::string& name, bool autoBundle) {
    const auto factory = Factory();
    return factory ? factory->LoadSync(name, autoBundle) : Engine::Ref<Resource>();
}

Engine::Ref<Resource> ResourceManager::GetResourceAsync(const std::string& name, AssetLoaded loaded, bool autoBundle,
                                                        LoadProgress progress) {
    const auto factory = Factory();
    return factory ? factory->LoadAsync(name, std::move(loaded), autoBundle, std::move(progress))
                   : Engine::Ref<Resource>();
}

Engine::Ref<Resource> ResourceManager::GetResourceAllSync(const std::string& name, bool autoBundle) {
    const auto factory = Factory();
    return factory ? factory->LoadSync(name, autoBundle, true) : Engine::Ref<Resource>();
}

Engine::Ref<Resource> ResourceManager::GetResourceAllAsync(const std::string& name, AssetAllLoaded loaded,
                                                           bool autoBundle) {
    const auto factory = Factory();
    return factory ? factory->LoadAllAsync(name, std::move(loaded), autoBundle) : Engine::Ref<Resource>();
}

void ResourceManager::ReleaseAsset(const std::string& name, bool immediate) {
    const auto factory = name.empty() ? Engine::Ref<ResourceFactory>() : Factory();
    if (!factory) return;
    if (immediate)
        factory->ImmediateRelease(name);
    else
        factory->Unload(name);
}

}  // namespace Varnok
