#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <mutex>

#include "engine/Core/OrderedMap.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Containers/Singleton.h"
#include "game/Framework/Log/LogManager.h"

// Holders of records that don't come from a JSON table.
namespace Varnok {

class EntityBase;

// Records that are added while the game runs. Main thread only.
template <class M, class D>
class NetDataManager : public Singleton<M> {
public:
    void Clear() { m_Datas.clear(); }
    void Exit() { Clear(); }

    bool ExistData(int32_t id) const { return m_Datas.contains(id); }
    void AddData(int32_t id, D data) {
        if (id < 0 || !m_Datas.Add(id, std::move(data)))
            LogManager::FormatError("NetDataManager repeat to add the data( {0} ) or invalid!", id);
    }
    // Null when there is no such record.
    const D* GetData(int32_t id) const { return m_Datas.Find(id); }
    D* GetData(int32_t id) { return m_Datas.Find(id); }
    const D* GetCommonData() const { return GetData(0); }
    // Calls func(int32_t id, const D& data). An error ends the walk and is logged.
    template <class F>
    void ForEach(F&& func) const {
        try {
            for (const auto& [id, data] : m_Datas) func(id, data);
        } catch (const std::exception& e) {
            LogManager::FormatError("NetDataManager for each data exception: {0}", e.what());
        }
    }

private:
    Engine::OrderedMap<int32_t, D> m_Datas;
};

class IEntityConfig {
public:
    virtual ~IEntityConfig() = default;
    virtual int32_t UniqueID() const = 0;
};

// Assets of class C, an IEntityConfig, by their unique id: one file, or all below an address. The first read of
// Instance loads them, and they stay.
template <class M, class C>
class EntityConfigManager : public Singleton<M> {
public:
    void InitInstance() override {
        if (IsSingle())
            LoadSingleConfig();
        else
            LoadMultiConfig();
    }
    std::string GetFilename() const {
        const std::string name = ConfigFilename();
        return name.empty() ? name : name + ".asset";
    }
    // None, after a line in the log, when there is no such config.
    Engine::Ref<C> GetConfig(int32_t uniqueID) const {
        if (const auto* config = m_Config.Find(uniqueID)) return *config;
        LogManager::FormatError("EntityConfigManager get entity config not found: {0}", uniqueID);
        return {};
    }

protected:
    virtual bool IsSingle() const { return true; }
    // Nothing is loaded for an empty name.
    virtual std::string ConfigFilename() const { return {}; }

private:
    void LoadSingleConfig() {
        const std::string file = GetFilename();
        if (file.empty()) return;
        LogManager::Info("EntityConfigManager load single config asset: " + file);
        Engine::AssetHandle<C> handle;
        Keep(AddressManager::LoadAssetSync<C>(file, handle), file, "single");
    }
    void LoadMultiConfig() {
        const std::string name = ConfigFilename();
        if (name.empty()) return;
        LogManager::Info("EntityConfigManager load multi config asset: " + name);
        Engine::AssetHandle<ResourceLocations> list;
        const auto locations = AddressManager::LoadAssetsSync(name, list);
        if (locations.empty()) LogManager::Error("EntityConfigManager load multi config count is zero: " + name);
        for (const ResourceLocation& location : locations) {
            Engine::AssetHandle<C> handle;
            Keep(AddressManager::LoadAssetLocationSync<C>(location, handle), location.InternalId, "location");
        }
    }
    void Keep(const Engine::Ref<C>& config, const std::string& place, const char* kind) {
        if (!config)
            LogManager::FormatError("EntityConfigManager load {0} config is null: {1}", kind, place);
        else if (!m_Config.Add(config->UniqueID(), config))
            LogManager::FormatError("EntityConfigManager repeat to add config: {0} => {1}", place, config->UniqueID());
        else
            LogManager::FormatInfo("EntityConfigManager load config: {0} <=> {1}", place, config->UniqueID());
    }

    Engine::OrderedMap<int32_t, Engine::Ref<C>> m_Config;
};

// What the two holders below ask of their records.
class ISelfData {
public:
    virtual ~ISelfData() = default;
    virtual void Affiliation(EntityBase& entity) = 0;
    virtual void Clear() = 0;
};
using IVariableData = ISelfData;

// Records that are lent out and come back as they are, the oldest first. Any thread.
template <std::derived_from<ISelfData> T>
class SelfDataManager {
public:
    using Data = std::shared_ptr<T>;

    static size_t Count() {
        const std::lock_guard lock(ms_Locker);
        return ms_DataPool.size();
    }
    static Data Borrow() {
        const std::lock_guard lock(ms_Locker);
        if (ms_DataPool.empty()) return std::make_shared<T>();
        Data data = std::move(ms_DataPool.front());
        ms_DataPool.pop_front();
        return data;
    }
    static void Revert(Data data) {
        const std::lock_guard lock(ms_Locker);
        if (data) ms_DataPool.push_back(std::move(data));
    }
    static void CacheOneData() { Revert(std::make_shared<T>()); }
    static void OnlyClearData() {
        const std::lock_guard lock(ms_Locker);
        for (const Data& data : ms_DataPool) data->Clear();
    }
    static void Clear() {
        const std::lock_guard lock(ms_Locker);
        ms_DataPool.clear();
    }

private:
    static inline std::mutex ms_Locker;
    static inline std::deque<Data> ms_DataPool;
};

// A record for each id on either side, made when it is first asked for. Main thread only.
template <std::derived_from<IVariableData> T>
class VariableDataManager {
public:
    static std::shared_ptr<T> GetVariableData(int32_t id, bool isFriend) {
        auto& data = ms_Data[isFriend][id];
        if (!data) data = std::make_shared<T>();
        return data;
    }
    static void OnlyClearData(bool isFriend) {
        for (const auto& [id, data] : ms_Data[isFriend]) data->Clear();
    }
    static void Clear(bool isFriend) { ms_Data[isFriend].clear(); }

private:
    static inline Engine::OrderedMap<int32_t, std::shared_ptr<T>> ms_Data[2];
};

}  // namespace Varnok
