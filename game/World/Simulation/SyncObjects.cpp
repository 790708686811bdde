/*
 * Pairs entities with scene objects and copies transforms between them in each frame. The baker
 * tags the entity with the direction, then links a boss that already waits in the scene or
 * instantiates the template, which Show links once it arrives. From then on the tag decides which
 * of the two systems handles the pair. OnlyInstancingSyncObj uses the same authoring data but
 * makes no entity.
 */
#include "game/World/Simulation/SyncObjects.h"

#include "engine/Ecs/Transforms.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Basics/Utilities/NodeUtils.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/IdentifyStorer.h"
#include "game/World/Entities/MarkerAuthoring.h"

namespace Varnok {

using Engine::All, Engine::Entity, Engine::LocalTransform, Engine::Ref, Engine::SceneObject, Engine::Vector3,
    Engine::World;

// These are plain pointers that own nothing, so a boss has to be unregistered before it is
// destroyed.
std::unordered_map<std::string, IBossAwait*> SyncObjCacheManager::ms_Boss;
std::unordered_map<std::string, Ref<SceneObject>> SyncObjCacheManager::ms_Objs;

void SyncObjCacheManager::Exit() {
    ms_Boss.clear();
    ms_Objs.clear();
}

void SyncObjCacheManager::RegisterSyncObj(const std::string& name, const ObjectRef& obj) {
    if (name.empty() || !obj) return LogManager::Error("SyncObjCacheManager register sync obj is null!");
    if (!ms_Objs.emplace(name, obj).second)
        LogManager::Error("SyncObjCacheManager repeat registered sync obj: " + name);
}

Ref<SceneObject> SyncObjCacheManager::GetSyncObj(const std::string& name) {
    const auto found = ms_Objs.find(name);
    return found == ms_Objs.end() ? nullptr : found->second;
}

void SyncObjCacheManager::RegisterAwaitBoss(const std::string& name, IBossAwait* boss) {
    if (name.empty() || !boss) return LogManager::Error("SyncObjCacheManager register await boss is null!");
    if (!ms_Boss.emplace(name, boss).second)
        LogManager::Error("SyncObjCacheManager repeat registered await boss: " + name);
}

// Sets `boss` to null when the name is unknown, so no earlier value of the caller survives.
bool SyncObjCacheManager::FindAwaitBoss(const std::string& name, IBossAwait*& boss) {
    const auto found = ms_Boss.find(name);
    boss = found == ms_Boss.end() ? nullptr : found->second;
    return boss != nullptr;
}

namespace {

ENGINE_REGISTER(SyncObjAuthoring, Authoring);
ENGINE_REGISTER(OnlyInstancingSyncObj, Engine::Component);

// Where a scene object waits, out of sight, until its entity moves it.
constexpr Vector3 ms_InitPos{0, 0, -500};

// The field itself stays without the extension, because the baker also looks up waiting bosses by
// it.
std::string AddressOf(const SyncObjAuthoring& from) {
    return from.prefab + std::string(Engine::Assets::TemplateExtension);
}

// False when the id is taken, in which case the registry destroys the object.
bool Link(const SyncObjAuthoring& from, Entity entity, const Ref<SceneObject>& object) {
    const auto element = ElementCommonManager::RegisterLink(from.uniqueID, entity, object, true);
    // A taken id shows in an element that carries another object than the one just offered.
    if (!element || element->GetObj() != object) return false;
    // Zero and the default of -1 mean that there is nothing to verify.
    if (from.verifyID > 0) element->DataVerifyID(from.verifyID);
    return true;
}

void Show(const SyncObjAuthoring& from, Entity entity, const Ref<SceneObject>& object) {
    if (!object) {
        LogManager::Error("SyncObjBaker prefab( " + from.prefab + " ) loaded is not GameObject!");
        // Both sync systems leave out entities with RemoveTag, so one without an object is not
        // followed from here on.
        return EntityCommonManager::AddTagImmediate<RemoveTag>(entity);
    }
    // Stays inactive while it is linked, placed and triggered, so that it appears only when it is
    // ready. The steps below keep this order for that reason.
    object->SetActive(false);
    // Loading takes time, and the entity may have gone meanwhile. The object would then have
    // nothing to be linked to.
    if (!EntityCommonManager::ExistEntity(entity)) return object->Destroy();
    GameObjectExtension::TrimCloneNameSuffix(*object);
    if (!Link(from, entity, object)) return;
    if (from.syncDir == SyncDirection::EtoO) object->SetPosition(ms_InitPos);
    // Both event occasions are handled alike here; the other two only show the object. One without
    // an InstancedEventTrigger is shown as well.
    if (from.syncOccasion == SyncObjectOccasion::EventImmediate || from.syncOccasion == SyncObjectOccasion::EventDelay)
        if (const auto trigger = object->GetComponent<InstancedEventTrigger>())
            trigger->Trigger(from.curTime, from.syncDelay);
    object->SetActive(true);
}

const Engine::Baker<SyncObjAuthoring> SyncObjBaker([](const SyncObjAuthoring& from, World& world, Entity to) {
    // Without a template there is nothing to show, so the entity goes too.
    if (from.prefab.empty()) return EntityBakerManager::DestroyEntity(world, to);
    world.Add(to, UniqueIDComponent{from.uniqueID});
    world.Add(to, VerifyIDComponent{from.verifyID});
    world.Add(to, SyncObjComponent{from.syncType, from.syncMode});
    // The systems query one tag each, so an entity with one direction is never written from both
    // sides.
    if (from.syncDir == SyncDirection::OtoE) world.Add<SyncEntityTag>(to);
    if (from.syncDir == SyncDirection::EtoO) world.Add<SyncGameObjectTag>(to);

    if (from.syncType == SyncObjectType::Dynamic) {
        world.Add<SyncDynamicTag>(to);
        IBossAwait* boss = nullptr;
        // Bosses are registered under the same string that names the template. One that is found
        // replaces the instantiation: it leaves its waiting state, receives the times of its entry
        // and is linked at once, whatever the occasion says.
        if (SyncObjCacheManager::FindAwaitBoss(from.prefab, boss)) {
            boss->AwaitExit();
            boss->TriggerVariant(from.curTime, from.syncDelay);
            Link(from, to, boss->GetGameObject());
            return;
        }
    } else if (from.syncType != SyncObjectType::Unify) {
        return EntityBakerManager::DestroyEntity(world, to);
    }
    // The callback reads the authoring after this baker has returned, so it captures a Ref and not
    // the parameter.
    const Ref<const SyncObjAuthoring> kept = &from;
    AddressManager::InstantiateAsync(AddressOf(from),
                                     [kept, to](const Ref<SceneObject>& object) { Show(*kept, to, object); });
});

}  // namespace

void SyncEntitySystem::Update(World& world) {
    static const Engine::Query following = All<SyncObjComponent, LocalTransform, SyncEntityTag>().None<RemoveTag>();
    world.Each(following, [](Entity entity, const SyncObjComponent& sync, LocalTransform& place) {
        Vector3 position, scale;
        Engine::Quaternion rotation;
        // Without an answer the entity keeps its place, and the next frame asks again.
        if (!ElementCommonManager::QueryLinkTransform(entity, position, rotation, scale)) return;
        // PosAndScale, for example, sets Position and Scale but not Rotation, so the entity's own
        // rotation stays.
        const SyncParts parts(sync.syncMode);
        if (parts.Position) place.Position = position;
        if (parts.Rotation) place.Rotation = rotation;
        // An entity has a single scale for all axes, so only x counts: an object scaled by (2, 3,
        // 4) gives 2.
        if (parts.Scale) place.Scale = scale.x;
    });
}

void SyncGameObjectSystem::Update(World& world) {
    static const Engine::Query leading = All<SyncObjComponent, LocalTransform, SyncGameObjectTag>().None<RemoveTag>();
    world.Each(leading, [](Entity entity, const SyncObjComponent& sync, const LocalTransform& place) {
        const Vector3 scale(place.Scale);
        const SyncParts parts(sync.syncMode);
        // A null pointer stands for a part that the mode leaves out. `scale` is a local because
        // the entity stores one number and the call takes a vector.
        ElementCommonManager::SyncLink(entity, parts.Position ? &place.Position : nullptr,
                                       parts.Rotation ? &place.Rotation : nullptr, parts.Scale ? &scale : nullptr);
    });
}

void OnlyInstancingSyncObj::Awake() {
    const auto from = Object().GetComponentInChildren<SyncObjAuthoring>(true);
    if (!from)
        return LogManager::Error("InstancingSyncObj " + Name() + " or children: lack of components<SyncObjAuthoring>!");
    // Copies the fields into the callback instead of capturing `this`, because Start has this
    // component's object destroyed by a timer and the load may take longer. Values set after this
    // point don't reach the new object.
    AddressManager::InstantiateAsync(
        AddressOf(*from), [id = m_UniqueID, call = m_Instanced, prefab = from->prefab](const Ref<SceneObject>& object) {
            if (!object)
                return LogManager::Error("InstancingSyncObj prefab( " + prefab + " ) loaded is not GameObject!");
            object->SetActive(false);
            GameObjectExtension::TrimCloneNameSuffix(*object);
            // The id is set before the object is activated, and the receiver of the callback gets
            // an object that is already active.
            object->AddComponent<UniqueIDSynchronizer>()->SetIdentify(id);
            object->SetActive(true);
            if (call) call(object);
        });
}

void OnlyInstancingSyncObj::Start() {
    const Ref<SceneObject> object = &Object();
    // Destroys the object that carries this component, not the one it has made. Something else may
    // have destroyed it before the timer fires, so the Ref is tested.
    TimerManager::AddTimer(100, [object] {
        if (object) object->Destroy();
    });
}

}  // namespace Varnok
