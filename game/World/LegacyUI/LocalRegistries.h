#pragma once

#include <unordered_map>

#include "engine/Scene/SceneObject.h"

// What scenes offer by number.
namespace Varnok {

// Texts that are there before any table or language has been loaded. The component that came last counts.
class LocalLanguages final : public Engine::Component {
public:
    struct Data {
        int32_t id = 0;
        std::string content;
        ENGINE_RECORD(Data, id, content)
    };
    static Engine::Ref<LocalLanguages> Instance() { return ms_Instance.Lock(); }
    // Empty when there is no such text.
    static std::string GetContent(int32_t id);

    void Awake() override;

    std::vector<Data> m_Language;
    ENGINE_RECORD(LocalLanguages, m_Language)

private:
    static inline Engine::Weak<LocalLanguages> ms_Instance;
    std::unordered_map<int32_t, std::string> m_Datas;
};

// Objects at places that others look for.
class LocationManager {
    using Object = Engine::Ref<Engine::SceneObject>;

public:
    // The first one of an id stays.
    static void RegisterGameObject(int32_t id, const Object& object);
    static void UnregisterGameObject(int32_t id, const Object& object);
    static Object LocationGameObject(int32_t id);
    static void Exit() { ms_Objs.clear(); }

private:
    static inline std::unordered_map<int32_t, Engine::Weak<Engine::SceneObject>> ms_Objs;
};

class LocationRegister final : public Engine::Component {
public:
    void Awake() override {
        if (m_ID > 0) LocationManager::RegisterGameObject(m_ID, &Object());
    }
    void OnDestroy() override { LocationManager::UnregisterGameObject(m_ID, &Object()); }

    int32_t m_ID = -1;  // from 1
    ENGINE_RECORD(LocationRegister, m_ID)
};

}  // namespace Varnok
