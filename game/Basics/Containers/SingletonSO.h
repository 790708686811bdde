#pragma once
// In reserve: for settings that are an asset.

#include "engine/Assets/Assets.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

// Gives the deriving class of assets its one instance, loaded from "DataAssets/" and the name of the class, or made
// empty when there is no such file. Main thread only.
template <class T>
class SingletonSO : public Engine::Counted {
public:
    static T& Instance() {
        static Engine::Ref<T> instance;
        if (instance) return *instance;
        const std::string name = Engine::ShortName(typeid(T));
        instance = Engine::Assets::LoadNow<T>("DataAssets/" + name).Result();
        if (!instance) {
            instance = Engine::Make<T>();
            LogManager::Debug("[SingletonSO] Instance '" + name
                              + "' can't find the asset file, create instance in the memory.");
        }
        instance->InitInstance();
        return *instance;
    }
    virtual void InitInstance() {}
    void Perch() {}

protected:
    SingletonSO() = default;
};

}  // namespace Varnok
