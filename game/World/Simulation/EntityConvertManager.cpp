/*
 * Brings scene objects and templates into the battle world in two ways. An object goes through
 * EntityConvertManager to the one registered convertor, which hangs it below its own object and
 * activates it. Templates are baked into prototypes listed in a buffer on a holder entity;
 * EntityConvertCacheSystem moves that list into the table of EntityConvertCacheManager, where
 * callers get copies or the prototype by id. EntityConvertCacheController links the two by
 * answering the manager's GetEntity from that table.
 */
#include "game/World/Simulation/EntityConvertManager.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Serial.h"
#include "engine/Ecs/CommandBuffer.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/SubSceneManager.h"

namespace Varnok {

using Engine::Entity, Engine::Ref, Engine::SceneObject, Engine::World;

ENGINE_REGISTER(EntityConvertController, Engine::Component);
ENGINE_REGISTER(SubSceneConvertController, Engine::Component);
ENGINE_REGISTER(EntityConvertCacheController, Engine::Component);
ENGINE_REGISTER(EntityCacheController, Engine::Component);
ENGINE_REGISTER(EntityConvertAssistor, Engine::Component);

void EntityConvertManager::RegisterConvertor(IEntityConvertor* convertor) {
    if (!convertor || convertor == ms_Convertor) return;
    // One convertor at a time: the old one is told to step down before the new one is told that it
    // is in charge. Registering the current one again does nothing.
    if (ms_Convertor) ms_Convertor->UnregisterConvertor();
    ms_Convertor = convertor;
    convertor->RegisterConvertor();
}

void EntityConvertManager::UnregisterConvertor(IEntityConvertor* convertor) {
    // Only the current convertor can be taken out. When B has replaced A, a late call for A leaves
    // B in place.
    if (!convertor || convertor != ms_Convertor) return;
    convertor->UnregisterConvertor();
    ms_Convertor = nullptr;
}

bool EntityConvertManager::ConvertEntity(const Ref<SceneObject>& obj) {
    return obj && ms_Convertor && ms_Convertor->ConvertEntity(obj);
}

bool EntityConvertManager::AutoDestroyConvertEntity(const Ref<SceneObject>& obj) {
    if (ConvertEntity(obj)) return true;
    // After false the object has been destroyed, whether there was no convertor or it refused, so
    // the caller must not go on using it.
    if (obj) obj->Destroy();
    return false;
}

Entity EntityConvertManager::GetEntity(int32_t id, bool& exist) {
    // Set beforehand, because without a convertor nobody else would write it.
    exist = false;
    return ms_Convertor ? ms_Convertor->GetEntity(id, exist) : Entity();
}

// The default for convertors that cannot look entities up by id; EntityConvertCacheController
// overrides it.
Entity EntityConvertor::GetEntity(int32_t, bool& exist) {
    exist = false;
    return {};
}

bool EntityConvertController::ConvertEntity(const Ref<SceneObject>& obj) {
    if (!obj) return false;
    obj->SetParent(&Object());
    obj->SetActive(true);
    return true;
}

bool SubSceneConvertController::ConvertEntity(const Ref<SceneObject>& obj) {
    // A host without a SubScene refuses, which through AutoDestroyConvertEntity costs the object
    // its life.
    if (!obj || !Object().GetComponent<SubScene>()) return false;
    // The host is off while the object is attached and goes on last, so it becomes active with the
    // new child already in place. Its other children go off and on with it.
    Object().SetActive(false);
    obj->SetParent(&Object());
    obj->SetActive(true);
    Object().SetActive(true);
    return true;
}

void EntityConvertCacheController::Awake() {
    EntityConvertor::Awake();
    LogManager::Info("EntityConvertCacheController register self");
}

void EntityConvertCacheController::OnDestroy() {
    EntityConvertor::OnDestroy();
    LogManager::Info("EntityConvertCacheController unregister self");
}

Entity EntityConvertCacheController::GetEntity(int32_t id, bool& exist) {
    return EntityConvertCacheManager::GetEntity(id, exist);
}

namespace {

const Engine::Baker<EntityConvertCacheController> EntityConvertCacheBaker([](const EntityConvertCacheController& from,
                                                                             World& world, Entity to) {
    world.AddBuffer<EntityConvertCacheBufElement>(to);
    for (const auto& [id, key] : from.elements) {
        // Entries without a key, and those whose template is missing or empty, are passed over
        // without a log line; their id stays unknown to the cache.
        if (key.empty()) continue;
        const auto prototype = Engine::Assets::LoadNow<Engine::Template>(key).Result();
        if (!prototype || prototype->Roots().empty()) continue;
        // Only the first root is baked; further roots of the template get no entity here.
        const Entity origin = Engine::Bake(world, *prototype->Roots().front(), true);
        // The buffer is asked for again after Bake, which changes the world, instead of being held
        // from one entry to the next.
        world.Buffer<EntityConvertCacheBufElement>(to).Add({id, origin});
        LogManager::Info(Engine::Format("EntityConvertCacheBaker append buffer: {0} ---> {1}", id, key));
    }
});

}  // namespace

std::unordered_map<int32_t, Entity> EntityConvertCacheManager::ms_Caches;

void EntityConvertCacheManager::AddEntity(int32_t id, Entity entity) {
    bool exist;
    GetEntity(id, exist);
    // A living prototype keeps its id, so of two with the same id the first wins. An entry whose
    // entity is gone does not count and is overwritten, which is why the next line assigns and
    // does not insert.
    if (entity.IsNull() || exist) return;
    ms_Caches[id] = entity;
    LogManager::Info(Engine::Format("EntityConvertCacheManager add entity: {0} -> {1}", id, entity.Index));
}

void EntityConvertCacheManager::RemoveEntity(int32_t id) {
    if (ms_Caches.erase(id)) LogManager::Info("EntityConvertCacheManager remove entity: " + std::to_string(id));
}

Entity EntityConvertCacheManager::GetEntity(int32_t id, bool& exist) {
    const auto found = ms_Caches.find(id);
    // A prototype of an earlier world counts as none.
    exist = found != ms_Caches.end() && EntityCommonManager::ExistEntity(found->second);
    return exist ? found->second : Entity();
}

void EntityConvertCacheManager::InstantiateCache(int32_t id, const Callback& callback) {
    // Ids start at 1. A missing callback or a lower id returns silently, while an unknown id is
    // logged as an error; in neither case does the callback run.
    if (!callback || id <= 0) return;
    bool exist;
    const Entity prototype = GetEntity(id, exist);
    if (!exist) return LogManager::Error("EntityConvertCacheManager instantiate unadded cache: " + std::to_string(id));
    World& world = EntityWorldManager::World();
    callback(world, Engine::Instantiate(world, prototype));
}

void EntityConvertCacheManager::OriginCache(int32_t id, const Callback& callback) {
    if (!callback || id <= 0) return;
    bool exist;
    const Entity prototype = GetEntity(id, exist);
    if (!exist) return LogManager::Error("EntityConvertCacheManager get origin unadded cache: " + std::to_string(id));
    // Hands over the prototype itself, not a copy: what the callback changes shows in every copy
    // made afterwards.
    callback(EntityWorldManager::World(), prototype);
}

Entity EntityConvertCacheManager::DefaultEntity() {
    return EntityWorldManager::World().Create();
}
void EntityConvertCacheManager::DefaultEntity(const Callback& callback) {
    // Without a callback no entity is made, as nobody would hold it.
    if (callback) callback(EntityWorldManager::World(), DefaultEntity());
}

void EntityConvertCacheSystem::Update(World& world) {
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    for (const Entity holder : world.Entities(Engine::All<EntityConvertCacheBufElement>())) {
        for (const auto& [identify, origin] : world.Buffer<EntityConvertCacheBufElement>(holder)) {
            EntityConvertCacheManager::AddEntity(identify, origin);
            // Tagged even when AddEntity has turned it down because the id was taken.
            commands.Add<EntityOriginTag>(origin);
        }
        // The holder has done its work once its list is in the table; if it stayed, each update
        // would offer the same entries again.
        commands.Destroy(holder);
    }
}

void EntityCacheController::Awake() {
    LogManager::Info("-----EntityCacheController Call EntityConvertCacheManager.Initialize-----");
    EntityConvertCacheManager::Initialize();
}

void EntityCacheController::OnDestroy() {
    EntityConvertCacheManager::Exit();
    LogManager::Info("-----EntityCacheController Call EntityConvertCacheManager.Exit-----");
}

Ref<EntityConfigSO> EntityConfigSO::Load(const std::string& address) {
    const Ref<Engine::TextAsset> file = Engine::TextAsset::Load(address);
    if (!file) return {};
    const auto config = Engine::Make<EntityConfigSO>();
    std::vector<std::string> problems;
    Engine::ReadXmlFields(Engine::Xml::Parse(file->Text), Fields(), config.Get(), Engine::Reading::Into(problems));
    // Problems are logged but do not stop the load: a config that is returned may still lack
    // fields that could not be read. Only a missing file gives an empty reference.
    for (const std::string& problem : problems) LogManager::Error(address + ": " + problem);
    return config;
}

}  // namespace Varnok
