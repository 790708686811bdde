#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/Core/OrderedMap.h"

namespace Varnok {

// The names of the bundles that one needs, each with the number of times it was added.
class BundleDependencies {
public:
    using Counts = Engine::OrderedMap<std::string, int32_t>;

    BundleDependencies() = default;
    explicit BundleDependencies(const std::vector<std::string>& names) { AddDependencies(names); }
    void AddDependency(const std::string& name) { ++m_Dependencies[name]; }
    void AddDependencies(const std::vector<std::string>& names) {
        for (const auto& name : names) AddDependency(name);
    }
    const Counts& GetDependencies() const { return m_Dependencies; }
    std::vector<std::string> GetDependenciesList() const;

private:
    Counts m_Dependencies;
};

struct BundleInfo {
    std::string Name;
    std::string Hash;  // of its content
    BundleDependencies Dependencies;
    std::vector<std::string> Assets;  // their paths in the bundle
};

// Which bundle holds an asset, and what each bundle needs. An asset is asked for by its key: its file name, with
// extension, in lower case. Everything keeps the order in which it was added.
class BundleManifest {
public:
    // One of the same name is replaced.
    void AddBundle(BundleInfo bundle);
    void AddBundle(const std::string& name, const std::string& hash, const std::vector<std::string>& deps,
                   std::vector<std::string> assets) {
        AddBundle({name, hash, BundleDependencies(deps), std::move(assets)});
    }
    // Nothing happens with an empty text. The last asset of a key counts.
    void RegisterResource(const std::string& key, const std::string& resName, const std::string& bundleName);
    void AppendDependencies(const std::string& name, const std::vector<std::string>& deps);
    void AppendDependency(const std::string& name, const std::string& dep) { AppendDependencies(name, {dep}); }

    const Engine::OrderedMap<std::string, BundleInfo>& GetBundles() const { return m_InfoList; }
    const BundleDependencies* GetDependencies(const std::string& name) const;
    std::vector<std::string> GetDependenciesNames(const std::string& bundleName) const;
    // These are empty without an answer.
    std::string GetKeyResourceName(const std::string& key) const;
    std::string GetKeyBundleName(const std::string& key) const;
    std::string GetResourceBundleName(const std::string& resName) const;
    static std::string KeyOf(const std::string& resName);
    void Log() const;

private:
    using Names = Engine::OrderedMap<std::string, std::string>;
    Engine::OrderedMap<std::string, BundleInfo> m_InfoList;
    Names m_KeyToResource, m_KeyToBundle, m_ResourceToBundle;
};

// The file "abManifest.bytes". Counts and lengths are 16 bits wide; what doesn't fit is refused.
namespace BinaryParser {
std::shared_ptr<BundleManifest> LoadManifest(const std::string& filename);
std::shared_ptr<BundleManifest> LoadManifestByMemory(std::string_view bytes);
void SaveManifest(const BundleManifest* abManifest, const std::string& filename);
}  // namespace BinaryParser

// The file "abManifest.xml", in which the names of bundles are read, and those of assets written, in lower case.
namespace ManifestUtils {
std::shared_ptr<BundleManifest> LoadManifest(const std::string& filename);
std::shared_ptr<BundleManifest> LoadManifestByMemory(const std::string& content);
void SaveManifest(const BundleManifest* abManifest, const std::string& filename);
// From the text that lies beside each bundle, as NAME.manifest.
std::optional<std::string> FindAssetBundleHash(const std::string& bundleFile);
}  // namespace ManifestUtils

}  // namespace Varnok
