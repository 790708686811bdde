/*
 * Turns numeric ids into template addresses, loads the templates asynchronously and bakes their
 * roots into entities. The controllers publish the addresses in Awake, and an id asked for earlier
 * than that counts as unknown. A load answers at once with an entity whose LoadedEntity buffer
 * fills on completion, and unloading that entity destroys what the buffer lists. SubScene needs
 * neither tables nor loading, since it bakes its own children directly.
 */
#include "game/World/Simulation/SubSceneManager.h"

#include "engine/Assets/Assets.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::Ref, Engine::SceneObject, Engine::Template;

ENGINE_REGISTER(SubSceneController, Engine::Component);
ENGINE_REGISTER(PrefabController, Engine::Component);
ENGINE_REGISTER(SubSceneLoader, Engine::Component);
ENGINE_REGISTER(SubScene, Engine::Component);

Entity Load(const std::string& address, bool arePrototypes) {
    // Exists before the load starts, so a caller can unload it while the template is still on its
    // way; the callback then bakes nothing.
    const Entity scene = EntityWorldManager::World().Create();
    EntityWorldManager::World().AddBuffer<LoadedEntity>(scene);
    Engine::Assets::Load<Template>(address).OnCompleted([scene, arePrototypes](const auto& handle) {
        // The world may have ended, or the scene been unloaded, meanwhile.
        if (!handle.Result() || !EntityCommonManager::ExistEntity(scene)) return;
        Engine::World& world = EntityWorldManager::World();
        for (const Ref<SceneObject>& root : handle.Result()->Roots()) {
            const Entity entity = Engine::Bake(world, *root, arePrototypes);
            // Looked up anew for each root, so that no reference to the buffer is held while Bake
            // changes the world.
            world.Buffer<LoadedEntity>(scene).Add({entity});
        }
    });
    return scene;
}

// What a scene component has published under that id.
template <class Record>
Entity Load(int32_t id, std::string Record::*address, const char* kind, bool arePrototypes) {
    bool exist;
    // An unknown id gives a default record with an empty address, so `exist` has to decide and not
    // the record.
    const Record record = PublishedRecords<Record>::Get(id, exist);
    if (!exist) {
        LogManager::FormatError("SubSceneManager can't find the {0}: {1}", kind, id);
        // UnloadScene ignores a null entity, so a caller may hand this answer back unchecked.
        return {};
    }
    LogManager::FormatInfo("SubSceneManager load {0}: {1}", kind, id);
    return Load(record.*address, arePrototypes);
}

}  // namespace

void SubSceneController::Awake() {
    // The exchange leaves the member empty, and the table holds the records from here on. Of two
    // scenes with subID 3 only the first is published and logged.
    for (const Scene& scene : std::exchange(m_SubScenes, {}))
        if (Publish(this, scene.subID, scene))
            LogManager::Info("SubSceneController add subScene: " + std::to_string(scene.subID));
}

void PrefabController::Awake() {
    for (const Prefab& prefab : std::exchange(m_Prefabs, {})) Publish(this, prefab.prefabID, prefab);
}

Entity SubSceneManager::LoadScene(int32_t sceneID) {
    return Load(sceneID, &SubSceneRecord::sceneRef, "scene", false);
}

void SubSceneManager::UnloadScene(Entity sceneEntity) {
    if (sceneEntity.IsNull()) return;
    LogManager::Info("SubSceneManager unload scene: " + std::to_string(sceneEntity.Index));
    if (!EntityCommonManager::ExistEntity(sceneEntity)) return;
    Engine::World& world = EntityWorldManager::World();
    // The entity that owns the list goes after the loop that reads it.
    for (const LoadedEntity& loaded : world.Buffer<LoadedEntity>(sceneEntity))
        Engine::DestroyBaked(world, loaded.Value);
    world.Destroy(sceneEntity);
}

Entity SubSceneManager::LoadPrefab(int32_t prefabID) {
    return Load(prefabID, &PrefabRecord::prefabRef, "prefab", true);
}

Entity SubSceneManager::LoadPrefab(const Ref<SceneObject>& prefab) {
    if (prefab)
        LogManager::Info("SubSceneManager load prefab: " + prefab->Name());
    else
        LogManager::Error("SubSceneManager can't load the null prefab!");
    return {};
}

void SubSceneLoader::Start() {
    // Zero is a valid id. With a negative one m_Scene stays null, and the unloading in OnDestroy
    // does nothing.
    if (m_SubID >= 0) m_Scene = SubSceneManager::LoadScene(m_SubID);
}

void SubScene::OnEnable() {
    for (const Ref<SceneObject>& child : Object().Children())
        m_entities.push_back(Engine::Bake(EntityWorldManager::World(), *child));
}

void SubScene::OnDisable() {
    // Emptying the list lets the next OnEnable start afresh. An entity may have been destroyed
    // during play, hence the test.
    for (const Entity entity : std::exchange(m_entities, {}))
        if (EntityCommonManager::ExistEntity(entity)) Engine::DestroyBaked(EntityWorldManager::World(), entity);
}

}  // namespace Varnok
