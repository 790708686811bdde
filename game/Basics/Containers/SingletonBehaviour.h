#pragma once

#include "engine/Core/Type.h"
#include "engine/Scene/Scene.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

// Gives the deriving component its one instance: the one that a scene holds already, or one on an object of its own. It
// stays when scenes change, and when it is destroyed the game ends: no other is made. Main thread only.
//
// Who overrides Awake or OnDestroy calls the one of this class.
template <class T>
class SingletonBehaviour : public Engine::Component {
public:
    // None once the game has ended.
    static Engine::Ref<T> Instance() {
        if (ms_Singleton) return ms_Singleton;
        const std::string name = Engine::ShortName(typeid(T));
        if (ms_Quitting == Engine::Scenes::ResetCount()) {
            LogManager::Debug("[Singleton] Instance '" + name
                              + "' already destroyed on application quit. Won't create again - returning null.");
            return {};
        }
        const auto present = Engine::SceneObject::FindComponents<T>();
        if (present.size() > 1)
            LogManager::Error(
                "[Singleton] Something went really wrong - there should never be more than 1 singleton! Reopening the "
                "scene might fix it.");
        if (!present.empty()) return ms_Singleton = present.front();

        const auto object = Engine::SceneObject::Create("Singleton_" + name);
        ms_Singleton = object->AddComponent<T>();
        LogManager::Debug("[Singleton] An instance of " + name + " is needed in the scene, so '" + object->Name()
                          + "' was created with SurviveSceneLoads.");
        return ms_Singleton;
    }
    // The place for the set-up; runs once, on the instance that stays.
    virtual void InitInstance() {}
    // For callers that only want the instance to exist from now on.
    void Perch() {}

    void Awake() override {
        if (Instance().Get() != this) return Object().Destroy();
        Object().IsStatic = true;
        Object().SurviveSceneLoads();
        InitInstance();
    }
    void OnDestroy() override {
        if (ms_Singleton.Get() != this) return;
        ms_Singleton = nullptr;
        ms_Quitting = Engine::Scenes::ResetCount();
    }

protected:
    SingletonBehaviour() = default;

private:
    static inline Engine::Ref<T> ms_Singleton;
    static inline int32_t ms_Quitting = -1;  // the run of scenes in which it was destroyed
};

}  // namespace Varnok
