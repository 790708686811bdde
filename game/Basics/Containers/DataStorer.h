#pragma once

#include <unordered_map>

#include "engine/Core/Type.h"
#include "engine/Scene/Component.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

// Named values that content gives to an object. Of two with the same name the first one counts.
template <class T>
class DataStorer : public Engine::Component {
public:
    struct Element {
        std::string name;
        T data{};
        ENGINE_RECORD(Element, name, data)
    };

    void Awake() override { Initialize(); }
    void OnDestroy() override { m_Elements.clear(); }

    // For those who need the values before the object is active.
    void Initialize() {
        for (const Element& element : std::exchange(m_Datas, {}))
            if (!m_Elements.emplace(element.name, element.data).second)
                LogManager::Error(Name() + " duplicate init data: " + element.name);
    }
    void AddData(const std::string& name, const T& data) {
        if (!name.empty()) m_Elements[name] = data;
    }
    // False, with a default, for an unknown name.
    bool FindData(const std::string& name, T& data) const {
        const auto found = m_Elements.find(name);
        const bool exists = !name.empty() && found != m_Elements.end();
        data = exists ? found->second : T{};
        return exists;
    }

    std::vector<Element> m_Datas;
    ENGINE_RECORD(DataStorer, m_Datas)

private:
    std::unordered_map<std::string, T> m_Elements;
};

}  // namespace Varnok
