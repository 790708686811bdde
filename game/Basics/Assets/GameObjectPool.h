#pragma once

#include <deque>

#include "engine/Assets/Assets.h"

namespace Varnok {

// Inactive copies of one template. Who borrows one places and activates it, and deactivates it before he gives it back.
// The template loads in the background; who borrows earlier has it loaded at once. Main thread only.
class GameObjectPool : public Engine::Counted {
public:
    GameObjectPool(std::string name, Engine::Ref<Engine::SceneObject> parent);  // the template's address

    // The copy that has been idle the longest, or a new one. None without a template.
    Engine::Ref<Engine::SceneObject> Borrow();
    std::vector<Engine::Ref<Engine::SceneObject>> Borrow(int32_t count);
    // What is idle already, or destroyed, is ignored.
    void Revert(const Engine::Ref<Engine::SceneObject>& object);
    void Revert(const std::vector<Engine::Ref<Engine::SceneObject>>& objects);
    // Makes idle copies, once the template is there.
    void Cache(int32_t count);
    // Destroys the idle copies and lets the template go; the next Borrow loads it again.
    void Clear();
    int32_t Count() const { return static_cast<int32_t>(m_Pool.size()); }

private:
    using Handle = Engine::AssetHandle<Engine::Template>;
    void InitObject();
    void Loaded(const Handle& handle);
    bool KeepTemplate();
    Engine::Ref<Engine::SceneObject> CopyObject();

    const std::string m_Name;
    const Engine::Ref<Engine::SceneObject> m_Parent;
    Handle m_Handle;                            // the load, also while it goes on
    Engine::Ref<Engine::SceneObject> m_Object;  // the template, inactive
    int32_t m_InitCache = 1;                    // copies to make when the first load ends
    bool m_Async = false;                       // that load goes on
    std::deque<Engine::Ref<Engine::SceneObject>> m_Pool;
};

// Keeps its object when scenes change.
class KeepObjectAssistor : public Engine::Component {
public:
    void Awake() override {
        Object().IsStatic = true;
        Object().SurviveSceneLoads();
    }
};

}  // namespace Varnok
