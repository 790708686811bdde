#pragma once

#include "game/World/Effects/EffectPool.h"

namespace Varnok {

struct EffectPoolContainer {
    bool delay = true;
    std::string poolName = "VarnokEffectPool";
    std::vector<EffectPoolElement> elements;
    ENGINE_RECORD(EffectPoolContainer, delay, poolName, elements)
};

// The asset that lists all pools.
class EffectPoolManagerSO final : public Engine::Counted {
public:
    static Engine::Ref<EffectPoolManagerSO> Load(const std::string& address);

    std::string managerName = "default";
    std::vector<std::string> poolsName;
    std::vector<EffectPoolContainer> pools;
    ENGINE_RECORD(EffectPoolManagerSO, managerName, poolsName, pools)
};

// Makes the pools, at the start of the game, and finds them by name. There is one, and it stays.
class EffectPoolManager final : public Engine::Component {
public:
    using Pool = Engine::Ref<EffectPool>;

    static Engine::Ref<EffectPoolManager> Instance() { return ms_Instance.Lock(); }
    static Pool DefaultPool();  // may be missing
    static void SetDefaultPoolName(const std::string& name);

    static void Initialize();
    static void Exit();
    // Lets go of what the modes of the effects allow; the scene has changed.
    static void Clear();

    Pool GetPool(const std::string& name) const;
    void RevertAllPool();
    int32_t GetPoolsCount() const { return static_cast<int32_t>(m_CurrentPools.size()); }

    void Awake() override { ms_Instance = this; }
    void ReleaseReferences() override { m_CurrentPools.clear(); }

    std::string databaseName;  // the asset, without its extension
    ENGINE_RECORD(EffectPoolManager, databaseName)

private:
    void InitializeImpl();

    static inline Engine::Weak<EffectPoolManager> ms_Instance;
    static inline std::string ms_DefaultPoolName = "VarnokEffectPool";
    std::vector<Pool> m_CurrentPools;
};

}  // namespace Varnok
