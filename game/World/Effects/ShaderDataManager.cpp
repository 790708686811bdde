/*
 * Serves fresnel and emission rows by id from static tables, which Awake fills from the
 * component's lists and OnDestroy empties. Lookups go to the tables and need no instance.
 */
#include "game/World/Effects/ShaderDataManager.h"

#include "engine/Core/Class.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

ENGINE_REGISTER(ShaderDataManager, Engine::Component);

template <class T>
void Load(const char* kind, std::vector<T>& rows, std::unordered_map<int32_t, T>& table) {
    if (rows.empty()) return;
    // The first row of an id stays, and a later one is logged and dropped.
    for (const T& row : rows)
        if (!table.emplace(row.dataID, row).second)
            LogManager::FormatError("Duplicate {0} data id: {1}", kind, row.dataID);
    LogManager::FormatInfo("Initialize {0} data is complete: count={1} expect={2}", kind, table.size(), rows.size());
    rows.clear();
}

template <class T>
const T* Find(const char* kind, const std::unordered_map<int32_t, T>& table, int32_t id) {
    const auto found = table.find(id);
    // Points into the table itself. Adding rows doesn't move the entries, but OnDestroy ends them,
    // so don't keep the pointer beyond that.
    if (found != table.end()) return &found->second;
    LogManager::FormatError("ShaderDataManager get a nonexistent {0} data! id={1}", kind, id);
    return nullptr;
}

}  // namespace

void ShaderDataManager::Awake() {
    ms_Instance = this;
    Load("fresnel", m_FresnelDatas, ms_Fresnels);
    Load("emission", m_EmissionDatas, ms_Emissions);
}

void ShaderDataManager::OnDestroy() {
    ms_Fresnels.clear();
    ms_Emissions.clear();
    // A newer instance that has already registered itself stays.
    if (ms_Instance == this) ms_Instance = nullptr;
}

const ShaderDataManager::FresnelData* ShaderDataManager::GetFresnelData(int32_t dataID) {
    return Find("fresnel", ms_Fresnels, dataID);
}
const ShaderDataManager::EmissionData* ShaderDataManager::GetEmissionData(int32_t dataID) {
    return Find("emission", ms_Emissions, dataID);
}

}  // namespace Varnok
