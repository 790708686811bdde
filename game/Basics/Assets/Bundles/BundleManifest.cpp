/*
 * Answers which bundle holds an asset and what a bundle needs, from one map of bundles and three
 * maps of names. AddBundle and RegisterResource fill them separately, so a name can be registered
 * before its bundle is added. Lookups by key and GetDependenciesNames put their argument in lower
 * case first, and find only what was stored that way; GetDependencies and GetResourceBundleName
 * take the text as it is.
 */
#include "game/Basics/Assets/Bundles/BundleManifest.h"

#include "engine/Core/Unicode.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

// An empty text can stand for a missing name because RegisterResource stores no empty ones.
std::string Look(const Engine::OrderedMap<std::string, std::string>& names, const std::string& key) {
    const std::string* found = names.Find(key);
    return found ? *found : std::string();
}

}  // namespace

std::vector<std::string> BundleDependencies::GetDependenciesList() const {
    std::vector<std::string> names;
    // The count is dropped: a name added twice is listed once, and so counts 1 after the manifest
    // was saved and read again.
    for (const auto& [name, count] : m_Dependencies) names.push_back(name);
    return names;
}

std::string BundleManifest::KeyOf(const std::string& resName) {
    // "UI/Hero.XML" gives "hero.xml", so assets of the same file name in different folders share a
    // key.
    return FileUtils::GetFilename(Engine::ToLower(resName));
}

void BundleManifest::AddBundle(BundleInfo bundle) {
    const std::string name = bundle.Name;
    m_InfoList[name] = std::move(bundle);
}

void BundleManifest::RegisterResource(const std::string& key, const std::string& resName,
                                      const std::string& bundleName) {
    if (key.empty() || resName.empty() || bundleName.empty()) return;
    // When a key comes again with another path, both key maps move on to the new asset, while the
    // earlier path keeps its entry in m_ResourceToBundle.
    m_KeyToResource[key] = resName;
    m_KeyToBundle[key] = bundleName;
    m_ResourceToBundle[resName] = bundleName;
}

void BundleManifest::AppendDependencies(const std::string& name, const std::vector<std::string>& deps) {
    if (BundleInfo* bundle = m_InfoList.Find(name))
        bundle->Dependencies.AddDependencies(deps);
    else
        LogManager::FormatError("Append dependencies exception: bundle {0} does not exist!", name);
}

const BundleDependencies* BundleManifest::GetDependencies(const std::string& name) const {
    const BundleInfo* bundle = m_InfoList.Find(name);
    return bundle ? &bundle->Dependencies : nullptr;
}

std::vector<std::string> BundleManifest::GetDependenciesNames(const std::string& bundleName) const {
    const BundleDependencies* found = GetDependencies(Engine::ToLower(bundleName));
    return found ? found->GetDependenciesList() : std::vector<std::string>();
}

std::string BundleManifest::GetKeyResourceName(const std::string& key) const {
    return Look(m_KeyToResource, Engine::ToLower(key));
}
std::string BundleManifest::GetKeyBundleName(const std::string& key) const {
    return Look(m_KeyToBundle, Engine::ToLower(key));
}
std::string BundleManifest::GetResourceBundleName(const std::string& resName) const {
    return Look(m_ResourceToBundle, resName);
}

void BundleManifest::Log() const {
    LogManager::Debug("-----BundleManifest Log-----");
    for (const auto& [name, bundle] : m_InfoList) {
        LogManager::Debug("Bundle: " + name);
        LogManager::Debug("Hash: " + bundle.Hash);
        LogManager::Debug("--Assets:");
        for (const auto& asset : bundle.Assets) LogManager::Debug("----asset: " + asset);
        LogManager::Debug("--Deps:");
        for (const auto& [dep, count] : bundle.Dependencies.GetDependencies())
            LogManager::FormatDebug("----dep: {0} count={1}", dep, count);
    }
}

}  // namespace Varnok
