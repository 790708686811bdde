/*
 * Enters scene objects into the element registry under the id they carry, takes them out when they
 * are destroyed, and tells which id an object has. The registry decides who holds an id, so
 * leaving it depends on what it holds at that moment and not on what Awake did.
 */
#include "game/World/Entities/IdentifyStorer.h"

#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/ElementCommonManager.h"

namespace Varnok {

using Engine::Ref, Engine::SceneObject;

ENGINE_REGISTER(IdentifyStorer, Engine::Component);
ENGINE_REGISTER(UniqueIDSynchronizer, Engine::Component);

void UniqueIDSynchronizer::Awake() {
    // The id must be set before this runs: SetIdentify only stores the number.
    if (m_Identify <= 0) return;
    ElementCommonManager::RegisterGameObject(m_Identify, &Object(), true);
    LogManager::Debug("Synchronizer " + Name() + " register: " + std::to_string(m_Identify));
}

void UniqueIDSynchronizer::OnDestroy() {
    // An object that was refused as a repeat must not take the first one's element away.
    const Ref<ElementCommonManager::Element> element = ElementCommonManager::GetElement(m_Identify);
    if (!element || element->GetObj() != &Object()) return;
    ElementCommonManager::UnregisterElement(m_Identify, false, true);
    LogManager::Debug("Synchronizer " + Name() + " unregister: " + std::to_string(m_Identify));
}

bool GameObjectCommonManager::QueryUniqueID(const Ref<SceneObject>& obj, int32_t& uniqueID) {
    const auto synchronizer = obj ? obj->GetComponent<UniqueIDSynchronizer>() : nullptr;
    uniqueID = synchronizer ? synchronizer->GetIdentify() : -1;
    return static_cast<bool>(synchronizer);
}

bool GameObjectCommonManager::QueryUniqueID(const std::vector<Ref<SceneObject>>& objs,
                                            std::vector<int32_t>& uniqueIDs) {
    uniqueIDs.assign(objs.size(), -1);
    bool found = false;
    // The |= doesn't stop at the first hit, so the objects after it get their ids too.
    for (size_t i = 0; i < objs.size(); ++i) found |= QueryUniqueID(objs[i], uniqueIDs[i]);
    return found;
}

}  // namespace Varnok
