#include "game/Basics/Assets/GameObjectPool.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(KeepObjectAssistor, Engine::Component);

GameObjectPool::GameObjectPool(std::string name, Engine::Ref<Engine::SceneObject> parent)
    : m_Name(std::move(name)), m_Parent(std::move(parent)) {
    InitObject();
}

void GameObjectPool::InitObject() {
    if (m_Name.empty()) return LogManager::Error("GameObjectPool object name is null!");
    m_Async = true;
    m_Handle = Engine::Assets::Load<Engine::Template>(m_Name);
    m_Handle.OnCompleted({this, &GameObjectPool::Loaded});
}

void GameObjectPool::Loaded(const Handle& handle) {
    m_Async = false;
    if (!handle.Result()) return LogManager::Error("Async loading pool object( " + m_Name + " ) failure!");
    Cache(std::exchange(m_InitCache, 0));
}

bool GameObjectPool::KeepTemplate() {
    if (m_Object || m_Name.empty()) return static_cast<bool>(m_Object);
    // Joins the first load when it goes on, and tries again after a failure.
    if (!m_Handle.IsValid() || m_Handle.HasFailed()) m_Handle = Engine::Assets::LoadNow<Engine::Template>(m_Name);
    const auto source = m_Handle.WaitNow();
    if (m_Object) return true;  // the end of the first load has seen to it
    if (!source || source->Roots().empty()) {
        LogManager::Error("Sync loading pool object( " + m_Name + " ) failure!");
        return false;
    }
    // A copy of its own: others use the template as it is.
    m_Object = source->Instantiate().front();
    m_Object->SetActive(false);
    return true;
}

Engine::Ref<Engine::SceneObject> GameObjectPool::CopyObject() {
    return KeepTemplate() ? Engine::Clone(*m_Object, m_Parent ? m_Parent.Get() : nullptr)
                          : Engine::Ref<Engine::SceneObject>();
}

void GameObjectPool::Cache(int32_t count) {
    if (count <= 0) return;
    if (m_Async) {
        m_InitCache += count;
        return;
    }
    for (; count > 0; --count)
        if (const auto copy = CopyObject()) m_Pool.push_back(copy);
}

Engine::Ref<Engine::SceneObject> GameObjectPool::Borrow() {
    while (!m_Pool.empty()) {
        const auto oldest = m_Pool.front();
        m_Pool.pop_front();
        // It may have gone with its scene.
        if (oldest) return oldest;
    }
    return CopyObject();
}

std::vector<Engine::Ref<Engine::SceneObject>> GameObjectPool::Borrow(int32_t count) {
    std::vector<Engine::Ref<Engine::SceneObject>> objects;
    for (; count > 0; --count) objects.push_back(Borrow());
    return objects;
}

void GameObjectPool::Revert(const Engine::Ref<Engine::SceneObject>& object) {
    if (object && !std::ranges::count(m_Pool, object)) m_Pool.push_back(object);
}
void GameObjectPool::Revert(const std::vector<Engine::Ref<Engine::SceneObject>>& objects) {
    for (const auto& object : objects) Revert(object);
}

void GameObjectPool::Clear() {
    for (const auto& object : std::exchange(m_Pool, {}))
        if (object) object->Destroy();
    m_Object = nullptr;
    m_Handle.Release();
}

}  // namespace Varnok
