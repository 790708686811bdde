/*
 * Turns scene objects into fish. The two boss makers check their arguments, ask the address cache
 * for an instance of the kind and finish in its callback: the object is switched off, given the
 * component that carries on the work, and switched on again. PreFishConvert writes a fish's data
 * into the authoring components of an object, and FishConvertor bakes an object into the entity
 * world and destroys it, so the data must be written before the baking.
 */
#include "game/Basics/Assets/AddressCacheManager.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/Fish/Bosses.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Fish/FishTags.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Entities/IdentityAuthoring.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/AutoRemoval.h"
#include "game/World/Simulation/EntityConvertManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/TagEmendation.h"

// The fish that are made from scene objects.
namespace Varnok {

using Engine::Ref, Engine::SceneObject;

// On a scene object: makes them, where prototypes are cached.
class FishConvertor final : public EntityConvertor {
public:
    bool ConvertEntity(const Ref<SceneObject>& fish) override {
        if (!fish) return false;
        // Baking reads the object, so it has to come before Destroy; afterwards only the entity is
        // left.
        Engine::Bake(EntityWorldManager::World(), *fish);
        fish->Destroy();
        return true;
    }
    Engine::Entity GetEntity(int32_t id, bool& exist) override {
        return EntityConvertCacheManager::GetEntity(id, exist);
    }
};
ENGINE_REGISTER(FishConvertor, Engine::Component);

void FishManager::CreateBossObj(int32_t uniqueID, const BossParameter& parameter, const BossCreated& created) {
    if (ms_Ignore) return;
    const int32_t kind = parameter.classifyID;
    if (uniqueID <= 0 || kind <= 0 || parameter.liveTime <= 0)
        return LogManager::FormatError("Create boss obj parameter is invalid: uniqueID={0} classifyID={1} liveTime={2}",
                                       uniqueID, kind, parameter.liveTime);
    // The callback keeps copies of the ID, the kind and the function, so it doesn't matter whether
    // it runs now or after this call has returned.
    AddressCacheManager::InstantiateCache(kind, [=](const Ref<SceneObject>& object) {
        if (!object) return LogManager::FormatError("Create boss obj {0} is null!", kind);
        // Off while the maker is added, so that the maker has its ID and its callback by the time
        // the object is switched on.
        object->SetActive(false);
        EventDispatcher::TriggerEvent(Events::AudioEvent::PlayMusic, kind);
        const auto maker = object->AddComponent<OnlyInstancingSyncObj>();
        maker->SetUniqueID(uniqueID);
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
        object->SetPosition(position);
        object->AddComponent<AwaitBossSyncObj>();
        object->SetActive(true);
    });
}

Ref<SyncObjAuthoring> FishManager::PreFishConvert(const Ref<SceneObject>& object, int32_t uniqueID,
                                                  const FishData& fish) {
    if (!object) return {};
    object->GetOrAddComponent<FishAuthoring>()->fishType = fish.fishType;
    object->GetOrAddComponent<LiveTimeAuthoring>()->liveTime = fish.liveTime;
    object->GetOrAddComponent<OtherCellAuthoring>();
    const auto sync = object->GetComponent<SyncObjAuthoring>();
    // Without a SyncObjAuthoring the IDs go to an IdentifyAuthoring instead. The empty result
    // tells the caller so; the current time and the entry tags below don't apply to such a fish.
    if (!sync) {
        const auto identity = object->GetOrAddComponent<IdentifyAuthoring>();
        identity->uniqueID = uniqueID;
        identity->verifyID = fish.verifyID;
        return {};
    }
    sync->uniqueID = uniqueID;
    sync->verifyID = fish.verifyID;
    sync->curTime = fish.currentTime;
    // A fish still within its delay gets other tags for the rest of it. With a syncDelay of 3 and
    // a currentTime of 1 the duration is 2; from a currentTime of 3 on, nothing is added.
    if (const float entry = sync->syncDelay - fish.currentTime; entry > 0) {
        const auto untouched = object->GetOrAddComponent<TagEmendationAuthoring>();
        untouched->duration = entry;
        untouched->addTypes = Engine::TypesOf<IgnoreMoveTag, IgnoreHitTag, IgnoreFreezeTag, IgnorePoisoningTag>();
        untouched->removeTypes = Engine::TypesOf<ClickTag>();
    }
    return sync;
}

}  // namespace Varnok
