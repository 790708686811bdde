#pragma once

#include "engine/Assets/Assets.h"
#include "game/Basics/Assets/Bundles/Bundle.h"
#include "game/Basics/Assets/ResourceManager.h"

// Any asset, by the extension of its address: a template, a picture or a text.
template <>
struct Engine::AssetLoader<const Engine::Counted> {
    static Ref<const Counted> Load(const std::string& address);
};

namespace Varnok {

// An asset of the older loader, or all assets at its path, with the number of those who use it. Whoever loads it gives
// it back once, by Unload or by AutoUnload; a while after the last one has, it is let go.
class Resource : public Engine::Counted {
public:
    using Asset = Engine::Ref<const Engine::Counted>;

    const std::string& Name() const { return m_Name; }
    const std::string& RelativePath() const { return m_RelativePath; }  // its address
    int32_t ReferenceCount() const { return m_ReferenceCount; }
    bool IsLoaded() const { return Progress() == 100; }
    bool IsLoading() const { return !m_Handles.empty() && !IsLoaded(); }
    int32_t Progress() const;  // in percent
    Asset Object() const { return m_Handles.empty() ? Asset() : m_Handles.front().Result(); }
    std::vector<Asset> ObjectAll() const;  // itself first; what couldn't be loaded is left out
    // None when it is of another class.
    template <class T>
    Engine::Ref<const T> As() const {
        return Engine::Cast<const T>(Object());
    }

    void Unload(int32_t count = 1);
    // Given back when the object is destroyed; at once without one.
    void AutoUnload(const Engine::Ref<Engine::SceneObject>& object);

private:
    friend class ResourceFactory;
    explicit Resource(std::string name) : m_Name(std::move(name)) {}
    void Locate(bool isBundle);
    void Release();

    const std::string m_Name;
    std::string m_RelativePath;
    int32_t m_ReferenceCount = 0;
    double m_LastUnloadTime = 0;
    std::vector<Engine::AssetHandle<const Engine::Counted>> m_Handles;
    Engine::Ref<Bundle> m_Bundle;  // taken while the asset is loaded
    template <class T, class... A>
    friend Engine::Ref<T> Engine::Make(A&&... arguments);
};

// Whatever the older loader has loaded. A scene that needs it holds one; without it, nothing loads. Main thread only.
class ResourceFactory : public Engine::Component {
public:
    static Engine::Ref<ResourceFactory> Instance() { return ms_Instance.Lock(); }

    // By file name. With autoBundle, and in release mode, the asset comes from a bundle; else from what comes with the
    // game. With all, everything else at its path comes along. None for an empty name.
    Engine::Ref<Resource> LoadSync(const std::string& name, bool autoBundle, bool all = false);
    // Calls back in a later frame, in the order of asking. Progress is told at once, and then every 0.1 seconds until
    // the asset is there.
    Engine::Ref<Resource> LoadAsync(const std::string& name, AssetLoaded loaded, bool autoBundle,
                                    LoadProgress progress = {});
    Engine::Ref<Resource> LoadAllAsync(const std::string& name, AssetAllLoaded loaded, bool autoBundle);
    void Unload(const std::string& name);
    void ImmediateRelease(const std::string& name);  // whoever waits for it isn't called
    // Lets go of everything that nobody uses.
    void ImmediateUpdate() { ReleaseUnused(0); }
    void Log() const;

    void Awake() override;
    void Update() override;
    void ReleaseReferences() override;

private:
    Engine::Ref<Resource> Take(const std::string& name, bool autoBundle, bool all);
    void ReleaseUnused(double delay);

    static inline Engine::Weak<ResourceFactory> ms_Instance;
    std::map<std::string, Engine::Ref<Resource>> m_Resources;
    std::vector<std::pair<Engine::Ref<Resource>, AssetLoaded>> m_Waiting;
    double m_NextTime = 0;
};

// Gives back what its object was made from.
class AutoUnloadByGameObject : public Engine::Component {
public:
    void Add(const Engine::Ref<Resource>& resource) { m_Resources.push_back(resource); }
    void ReleaseReferences() override;  // also when the object never was active

private:
    std::vector<Engine::Ref<Resource>> m_Resources;
};

}  // namespace Varnok
