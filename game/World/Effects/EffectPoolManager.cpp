/*
 * Builds the effect pools that an asset lists and finds them by name. Initialize makes a child
 * object with an EffectPool for each entry of the asset and fills the list that DefaultPool,
 * GetPool, Clear and RevertAllPool work on. The static functions go through the one instance, so
 * DefaultPool gives an empty reference until that exists.
 */
#include "game/World/Effects/EffectPoolManager.h"

#include "engine/Core/Serial.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(EffectPoolManager, Engine::Component);

Engine::Ref<EffectPoolManagerSO> EffectPoolManagerSO::Load(const std::string& address) {
    const auto file = Engine::TextAsset::Load(address);
    if (!file) return {};
    const auto database = Engine::Make<EffectPoolManagerSO>();
    std::vector<std::string> problems;
    // Problems with fields are collected and logged, but the database is returned all the same.
    // Only a missing file gives an empty reference.
    Engine::ReadXmlFields(Engine::Xml::Parse(file->Text), Fields(), database.Get(), Engine::Reading::Into(problems));
    for (const std::string& problem : problems) LogManager::Error(address + ": " + problem);
    return database;
}

EffectPoolManager::Pool EffectPoolManager::DefaultPool() {
    const auto manager = Instance();
    return manager ? manager->GetPool(ms_DefaultPoolName) : Pool();
}
void EffectPoolManager::SetDefaultPoolName(const std::string& name) {
    if (!name.empty()) ms_DefaultPoolName = name;
}

void EffectPoolManager::Initialize() {
    if (const auto manager = Instance())
        manager->InitializeImpl();
    else
        LogManager::Error("EffectPoolManager initialize instance is null!!!");
}
void EffectPoolManager::Exit() {
    if (const auto manager = Instance())
        manager->m_CurrentPools.clear();
    else
        LogManager::Error("EffectPoolManager exit instance is null!!!");
}
void EffectPoolManager::Clear() {
    if (const auto manager = Instance())
        for (const Pool& pool : manager->m_CurrentPools) pool->Clear();
}

void EffectPoolManager::InitializeImpl() {
    m_CurrentPools.clear();
    Engine::AssetHandle<EffectPoolManagerSO> handle;
    const auto database =
        AddressManager::LoadAssetSync<EffectPoolManagerSO>(databaseName + SystemConfig::DATA_SO_EXTENSION, handle);
    if (!database) return;
    for (EffectPoolContainer& container : database->pools) {
        const auto pool = Engine::SceneObject::Create(container.poolName, &Object())->AddComponent<EffectPool>();
        // The settings must be in place before Initialize. The elements are moved out of the
        // container, not copied.
        pool->SetDelayInstall(container.delay);
        pool->SetPoolName(container.poolName);
        pool->SetPoolElements(std::move(container.elements));
        pool->Initialize();
        m_CurrentPools.push_back(pool);
    }
}

EffectPoolManager::Pool EffectPoolManager::GetPool(const std::string& name) const {
    // If two pools share a name, the first one made is found. An empty name finds nothing, even if
    // a pool bears it.
    const auto found =
        std::ranges::find_if(m_CurrentPools, [&](const Pool& pool) { return pool && pool->PoolName() == name; });
    return found == m_CurrentPools.end() || name.empty() ? Pool() : *found;
}

void EffectPoolManager::RevertAllPool() {
    // Walks a copy of the list, last pool first, so a change to m_CurrentPools during the loop
    // can't invalidate the iterators.
    const auto pools = m_CurrentPools;
    for (auto pool = pools.rbegin(); pool != pools.rend(); ++pool) (*pool)->RevertAll();
}

}  // namespace Varnok
