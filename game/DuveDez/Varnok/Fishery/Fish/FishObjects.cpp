/*
 * Makes bosses as scene objects from the cached prototype of their kind. Both methods check their
 * input, ask AddressCacheManager for an instance and finish the work in its callback. There the
 * object is switched off, fitted with its component and switched on again, so it is active only
 * when set up.
 */
#include "game/DuveDez/Varnok/Assets/AddressCacheManager.h"
#include "game/DuveDez/Varnok/Events/EventDispatcher.h"
#include "game/DuveDez/Varnok/Fishery/Fish/Bosses.h"
#include "game/DuveDez/Varnok/Fishery/Fish/FishManager.h"

// The fish that are made from scene objects.
namespace Varnok {

using Engine::Ref, Engine::SceneObject;

void FishManager::CreateBossObj(int32_t uniqueID, const BossParameter& parameter, const BossCreated& created) {
    if (ms_Ignore) return;
    const int32_t kind = parameter.classifyID;
    // An id, a kind or a life of 0 is refused just like a negative one.
    if (uniqueID <= 0 || kind <= 0 || parameter.liveTime <= 0)
        return LogManager::FormatError("Create boss obj parameter is invalid: uniqueID={0} classifyID={1} liveTime={2}",
                                       uniqueID, kind, parameter.liveTime);
    // The callback holds copies of what it needs, so it doesn't depend on the caller's arguments
    // still being there when it runs.
    AddressCacheManager::InstantiateCache(kind, [=](const Ref<SceneObject>& object) {
        if (!object) return LogManager::FormatError("Create boss obj {0} is null!", kind);
        object->SetActive(false);
        EventDispatcher::TriggerEvent(Events::AudioEvent::PlayMusic, kind);
        const auto maker = object->AddComponent<OnlyInstancingSyncObj>();
        maker->SetUniqueID(uniqueID);
        // `created` is handed to the component and not called here; id and function must both be
        // set before the object goes active.
        maker->SetInstancedFunc(created);
        object->SetActive(true);
    });
}

void FishManager::CreateAwaitBoss(int32_t classifyID, Engine::Vector3 position) {
    if (ms_Ignore) return;
    if (classifyID <= 0)
        return LogManager::FormatError("Await boss parameter is invalid: classifyID={0} position={1}", classifyID,
                                       position);
    AddressCacheManager::InstantiateCache(classifyID, [=](const Ref<SceneObject>& object) {
        if (!object) return LogManager::FormatError("Await boss fish {0} failed: obj is null!", classifyID);
        object->SetActive(false);
        // Placed while it is switched off, so it doesn't show up elsewhere first.
        object->SetPosition(position);
        object->AddComponent<AwaitBossSyncObj>();
        object->SetActive(true);
    });
}

}  // namespace Varnok
