/*
 * Keeps one Bundle for each name and counts its users. The first user opens the bundles it needs
 * and the last one gives them back, so an open bundle counts as one user of each of these. Entries
 * stay in the map after the last unload, which keeps the plain pointers in m_Dependencies valid.
 */
#include "game/Basics/Assets/Bundles/Bundle.h"

#include "game/Basics/Assets/ResourceManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

// The path is looked up with m_Name, so that member must stay declared before m_Path.
Bundle::Bundle(std::string name) : m_Name(std::move(name)), m_Path(ResourceManager::FindBundleFilename(m_Name)) {
    if (m_Path.empty()) LogManager::FormatError("Bundle( {0} ) path not exist!!!", m_Name);
}

std::map<std::string, Engine::Ref<Bundle>>& BundleFactory::All() {
    static std::map<std::string, Engine::Ref<Bundle>> all;
    return all;
}

Engine::Ref<Bundle> BundleFactory::LoadBundle(const std::string& bundleName) {
    if (bundleName.empty()) {
        LogManager::Error("BundleFactory get bundle name is null!");
        return {};
    }
    Engine::Ref<Bundle>& bundle = All()[bundleName];
    if (!bundle) bundle = Engine::Make<Bundle>(bundleName);
    const Engine::Ref<Bundle> opened = bundle;
    // Counted first, so that bundles that need each other don't open each other for ever.
    if (opened->m_Users++ == 0)
        for (const std::string& name : ResourceManager::GetBundleDependencies(bundleName))
            if (name != bundleName) opened->m_Dependencies.push_back(LoadBundle(name).Get());
    return opened;
}

void BundleFactory::Unload(const Engine::Ref<Bundle>& bundle) {
    if (!bundle) return;
    if (bundle->m_Users == 0)
        return LogManager::FormatWarning("Bundle( {0} ) amounts of unload: refCount={1}", bundle->m_Name, 0);
    // The list is emptied as it is taken, so that the next opening fills it anew instead of adding
    // to it.
    if (--bundle->m_Users == 0)
        for (Bundle* needed : std::exchange(bundle->m_Dependencies, {})) Unload(needed);
}

void BundleFactory::Log() {
    LogManager::Debug("-----BundleFactory Log-----");
    for (const auto& [name, bundle] : All())
        LogManager::FormatDebug("----bundle: {0} refCount={1}", name, bundle->Users());
}

}  // namespace Varnok
