#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Core/Ref.h"

namespace Varnok {

// A bundle of the older loader: a file with one asset, from the package or an update. It is open while somebody uses it
// or a bundle that needs it. Main thread only.
class Bundle : public Engine::Counted {
public:
    explicit Bundle(std::string name);

    const std::string& Name() const { return m_Name; }
    const std::string& Path() const { return m_Path; }  // the address of its asset; empty when there is no such bundle
    int32_t Users() const { return m_Users; }
    bool IsOpen() const { return m_Users > 0 && !m_Path.empty(); }

private:
    friend class BundleFactory;
    const std::string m_Name, m_Path;
    int32_t m_Users = 0;
    std::vector<Bundle*> m_Dependencies;  // while it is open; the factory keeps them
};

// Keeps all bundles, by name.
class BundleFactory {
public:
    // Opens it, after all that it needs. Each load has to be given back once.
    static Engine::Ref<Bundle> LoadBundle(const std::string& bundleName);
    static void Unload(const Engine::Ref<Bundle>& bundle);
    static void Log();

private:
    static std::map<std::string, Engine::Ref<Bundle>>& All();
};

}  // namespace Varnok
