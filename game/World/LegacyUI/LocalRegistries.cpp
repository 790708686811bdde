/*
 * Keeps two lookups by id, one for texts and one for scene objects. LocalLanguages fills its map
 * in Awake and answers through its instance, while LocationManager locks its entries on each use,
 * so an object that is gone is no longer found.
 */
#include "game/World/LegacyUI/LocalRegistries.h"

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(LocalLanguages, Engine::Component);
ENGINE_REGISTER(LocationRegister, Engine::Component);

void LocalLanguages::Awake() {
    ms_Instance = this;
    // The list is emptied as it is read. Of two entries with the same id the first stays.
    for (auto& [id, content] : std::exchange(m_Language, {}))
        if (!m_Datas.emplace(id, content).second)
            LogManager::FormatError("LocalLanguages duplicate add language data: {0}", id);
}

std::string LocalLanguages::GetContent(int32_t id) {
    const auto instance = Instance();
    if (!instance) return {};
    const auto found = instance->m_Datas.find(id);
    return found == instance->m_Datas.end() ? std::string() : found->second;
}

void LocationManager::RegisterGameObject(int32_t id, const Object& object) {
    if (!object) return;
    auto& known = ms_Objs[id];
    // An entry whose object is gone counts as free.
    if (const auto first = known.Lock())
        return LogManager::FormatError("LocationManager repeat to register gameobject: id={0} src={1} dest={2}", id,
                                       first->Name(), object->Name());
    known = object;
}

void LocationManager::UnregisterGameObject(int32_t id, const Object& object) {
    const auto found = ms_Objs.find(id);
    // Only the registered object can remove its entry, so a rejected duplicate leaves the first in
    // place.
    if (found != ms_Objs.end() && found->second.Lock() == object) ms_Objs.erase(found);
}

Engine::Ref<Engine::SceneObject> LocationManager::LocationGameObject(int32_t id) {
    const auto found = ms_Objs.find(id);
    if (found != ms_Objs.end())
        if (auto object = found->second.Lock()) return object;
    LogManager::FormatError("LocationManager location a nonexistent gameobject: {0}", id);
    return {};
}

}  // namespace Varnok
