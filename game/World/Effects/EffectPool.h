#pragma once

#include <functional>

#include "engine/Audio/AudioClip.h"
#include "engine/Core/Enum.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Core/Task.h"
#include "game/Basics/Assets/AddressManager.h"

// Visual effects that are used again and again. The asset "EffectPools" lists them; who needs one borrows a copy:
//     if (const auto pool = EffectPoolManager::DefaultPool())
//         pool->Borrow(1003, [at](const auto& effect) { effect->SetPosition(at); });
// and gives it back with Revert, unless one of the components in EffectReverts.h does so. Main thread only.
namespace Varnok {

ENGINE_ENUM(EffectCacheMode, int32_t,
            Forever = 0,  // loaded at the start, for good
            ByClear = 1,  // the same, but a clear destroys the copies
            ByLoad = 2,   // loaded by LoadEffect or the first Borrow, until the next clear
            Never = 3)    // loaded by the first Borrow, until the next clear

struct EffectPoolElement {
    int32_t id = -1;
    int32_t cacheBase = 0;  // copies made at the start
    EffectCacheMode cacheMode = EffectCacheMode::Forever;
    std::string prefab;  // address of the template
    ENGINE_RECORD(EffectPoolElement, id, cacheBase, cacheMode, prefab)
};

// The copies of one effect, idle and lent.
class EffectTemplate final : public Engine::Counted {
public:
    using Copy = Engine::Ref<Engine::SceneObject>;
    using Copies = std::vector<Copy>;

    EffectTemplate(Engine::SceneObject& pool, const EffectPoolElement& element, std::string name);

    void Initialize();  // before that it lends nothing
    void Exit();
    void Clear();  // as its mode says
    void ManualLoad(int32_t count);
    void ManualUnload();

    // Inactive copies, at once or when the template has been loaded.
    void Borrow(int32_t count, std::function<void(const Copies&)> func);
    void Revert(const Copy& copy);
    void RevertAll();
    void Forget(const Copy& copy);                                         // it has been destroyed
    int32_t Count() const { return static_cast<int32_t>(m_List.size()); }  // idle ones

private:
    void Load(int32_t count);
    void Loaded(const Engine::Ref<Engine::Template>& source);
    void Lend(int32_t count, const std::function<void(const Copies&)>& func);
    Copy Instantiate();
    void UnloadCache();

    const int32_t m_ID, m_Base;
    const EffectCacheMode m_Mode;
    const std::string m_Name;
    bool m_Init = false, m_Loading = false;
    int32_t m_Cache = 0;  // copies to make when the load ends
    Engine::Ref<Engine::Template> m_Obj;
    Copy m_Mount;                           // holds the idle copies
    std::vector<Engine::Action<>> m_Await;  // borrowers that came before the template
    Copies m_List, m_Occupied;              // idle, of which the last one is lent first; lent
};

// Tells where a copy belongs.
class EffectIdentify final : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    void OnDestroy() override;

    int32_t id = -1;
    Engine::Weak<EffectTemplate> Home;
    bool CanReturn = true;  // false while it is idle, on its way back or being destroyed
};

class EffectPool final : public Engine::Component {
public:
    using Copy = EffectTemplate::Copy;
    using Copies = EffectTemplate::Copies;
    using Template = EffectTemplate;
    // Sets the copy up before it becomes active and gets the message "OnBorrow".
    using PreActivated = std::function<void(const Copy& copy)>;
    using AllPreActivated = std::function<void(const Copies& copies)>;
    struct LoadParameter {
        int32_t identify = 0, count = 0;
    };

    // --- Before Initialize
    void DelayOn() { m_Delay = true; }
    void DelayOff() { m_Delay = false; }
    void SetDelayInstall(bool delay) { m_Delay = delay; }  // one effect in each frame
    void SetPoolName(const std::string& name) { m_PoolName = name; }
    void SetPoolElements(std::vector<EffectPoolElement> elements) { m_Elements = std::move(elements); }

    void Initialize();
    void Exit();
    void Clear();
    const std::string& PoolName() const { return m_PoolName; }

    // For effects of the mode ByLoad.
    void LoadEffect(LoadParameter parameter);
    void LoadEffects(const std::vector<LoadParameter>& parameters);
    void UnloadEffect(int32_t identify);
    void UnloadEffects(const std::vector<int32_t>& identifies);

    // By id, or by the address with or without its extension. An address that isn't in the pool works, too; its object
    // is destroyed when it comes back. A clip takes the place of that of the copy's own source.
    void Borrow(int32_t identify, const PreActivated& preActivated = {}) { Lend(identify, preActivated, {}); }
    void Borrow(const std::string& name, const PreActivated& preActivated = {}) { Lend(name, preActivated, {}); }
    void Borrow(int32_t identify, const Engine::Ref<Engine::AudioClip>& clip, const PreActivated& preActivated) {
        Lend(identify, preActivated, clip);
    }
    void Borrow(const std::string& name, const Engine::Ref<Engine::AudioClip>& clip, const PreActivated& preActivated) {
        Lend(name, preActivated, clip);
    }
    void Borrows(int32_t identify, int32_t count, const AllPreActivated& preActivated = {});
    void Borrows(const std::string& name, int32_t count, const AllPreActivated& preActivated = {});

    // Sends "OnRevert" first. Returning a copy again changes nothing.
    void Revert(const Copy& copy);
    void RevertAll();

    void OnDestroy() override { Exit(); }

private:
    using Sound = std::optional<Engine::Ref<Engine::AudioClip>>;
    void Lend(int32_t identify, const PreActivated& preActivated, const Sound& sound);
    void Lend(const std::string& name, const PreActivated& preActivated, const Sound& sound);
    static void Hand(const Copy& copy, const PreActivated& preActivated, const Sound& sound);
    void LendAll(const Engine::Ref<Template>& found, const std::string& name, int32_t count,
                 const AllPreActivated& preActivated);

    static bool CheckEffectName(const std::string& name, std::string& result);
    Engine::Ref<Template> FindTemplate(int32_t identify) const;
    Engine::Ref<Template> FindTemplate(const std::string& name) const;
    void ReportMissing(const std::string& name) const;
    void FillTemplates();
    Engine::Routine DelayInstall();

    bool m_Delay = true;
    std::string m_PoolName = "VarnokEffectPool";
    std::vector<EffectPoolElement> m_Elements;
    Engine::OrderedMap<int32_t, Engine::Ref<Template>> m_Templates;
    std::unordered_map<std::string, int32_t> m_Indexes;
};

}  // namespace Varnok
